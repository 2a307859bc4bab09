/*
 * Checks that the account and employee records reach local storage without their passwords and
 * PINs, and that the account is read back from each form listed here.
 */
import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { Storage } from './storage'

useDemo()

it('keeps no password or PIN in any form', async () => {
  await Storage.setMobileUser({ email: 'łucja@example.com', password: 'secret-word' } as never)
  await Storage.setAllUsers([{ id: 1, Username: 'Chanda', password: '1234', Password: '1234' }])
  await Storage.setCurrentUser({ id: 1, Username: 'Chanda', password: '1234' })
  // The account is kept as Base64, where a plain search would miss a password, so each text is
  // searched both raw and decoded.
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

function decoded(text: string): string {
  try {
    return atob(text.replaceAll('"', ''))
  } catch {
    // Plain JSON isn't Base64, and `atob` throws on it.
    return ''
  }
}
