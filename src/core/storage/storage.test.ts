import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { Storage } from './storage'

const demo = useDemo()

it('keeps no password or PIN in any form', async () => {
  await Storage.setMobileUser({ email: 'łucja@example.com', password: 'secret-word' } as never)
  await Storage.setAllUsers([{ id: 1, Username: 'Chanda', password: '1234', Password: '1234' }])
  await Storage.setCurrentUser({ id: 1, Username: 'Chanda', password: '1234' })
  const kept = Object.values(localStorage)
    .map((text) => `${text}${decoded(text)}`)
    .join()
  expect(kept).not.toContain('secret-word')
  expect(kept).not.toContain('1234')
  expect(await Storage.getMobileUser()).toEqual({ email: 'łucja@example.com' })
})

it.each(['{"email":"a@b.c"}', btoa('{"email":"a@b.c"}'), `"${btoa('{"email":"a@b.c"}')}"`])(
  'reads the account in every form it was ever kept in: %s',
  async (text) => {
    localStorage.setItem('preferences.mobileUser', text)
    expect(await Storage.getMobileUser()).toEqual({ email: 'a@b.c' })
  },
)

it('leaves the account though the server fails, and keeps the device id', async () => {
  const id = await Storage.getDeviceID()
  demo.controls.behave({ path: 'device-login/logout', status: 500 })
  await Storage.clearForLogout()
  expect(await Storage.getMobileUser()).toBeNull()
  expect(await Storage.getCurrentStore()).toBeNull()
  expect(await Storage.getDeviceID()).toBe(id)
})

function decoded(text: string): string {
  try {
    return atob(text.replaceAll('"', ''))
  } catch {
    return ''
  }
}

it('records no logout, and keeps the support name, while support staff still wait for their code', async () => {
  await Storage.setCurrentUser(null)
  localStorage.setItem('Supportlogged in user', 'Mutale (Support)')
  await Storage.logout()
  expect(demo.controls.requests('recordLogout')).toEqual([])
  expect(localStorage.getItem('Supportlogged in user')).toBe('Mutale (Support)')
})
