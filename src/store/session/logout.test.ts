/*
 * Runs the two ways of leaving, the account and the store, against the demo server and checks both
 * what is gone afterwards and what must survive. The cases cover a failing server, cached replies,
 * unfinished work, printers, and requests still under way. The last one covers support staff who
 * have no employee signed in yet.
 */
import { expect, it, vi } from 'vitest'
import { backOffice, getList } from '@/core/requests/http'
import { Storage } from '@/core/storage/storage'
import { stored } from '@/core/storage/stored'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { clearForLogout, logout } from './logout'

const demo = useDemo()

it('leaves the account though the server fails, and keeps the device id', async () => {
  const id = await Storage.getDeviceID()
  // The refusal hits the first step of clearForLogout; the account and the store must be gone all
  // the same.
  demo.controls.behave({ path: 'device-login/logout', status: 500 })
  await clearForLogout()
  expect(await Storage.getMobileUser()).toBeNull()
  expect(await Storage.getCurrentStore()).toBeNull()
  expect(await Storage.getDeviceID()).toBe(id)
})

it('takes along what the services have answered, also in pictures', async () => {
  // The fake cache storage deletes from this set, so it ends up empty only if both names were
  // asked for.
  const kept = new Set(['service-replies', 'images'])
  vi.stubGlobal('caches', { delete: async (name: string) => kept.delete(name) })
  await clearForLogout()
  vi.unstubAllGlobals()
  expect([...kept]).toEqual([])
})

it('keeps the unfinished work of a store', async () => {
  const count = stored.unfinished('stockTake', 'mulonga_cairo')
  count.set('12 items')
  await clearForLogout()
  expect(count.get()).toBe('12 items')
})

it.each([
  ['the account', clearForLogout],
  ['the store', () => dispatch('clearStoreState')],
])('keeps the printers of the workstation when somebody leaves %s', async (_, leave) => {
  const profile = { mode: 'custom', paperWidthMm: 38 }
  await Storage.setLabelPrinterProfile('Label printer', profile)
  stored.defaultPrinter.set('Label printer')
  await leave()
  expect(await Storage.getLabelPrinterProfile('Label printer')).toEqual(profile)
  expect(stored.defaultPrinter.get()).toBe('Label printer')
})

it('takes no answer any more that comes after the account was left', async () => {
  // The delay keeps the request open until clearForLogout refuses late answers; without it the
  // list could arrive first.
  demo.controls.behave({ path: 'users/mulonga_cairo/getAll', delay: 50 })
  const late = getList(backOffice`users/mulonga_cairo/getAll`)
  await clearForLogout()
  await expect(late).rejects.toMatchObject({ code: 'ERR_CANCELED' })
})

it('records no logout, and keeps the support name, while support staff still wait for their code', async () => {
  // With no current employee, logout returns at its first check, before it records anything or
  // removes the support name.
  await Storage.setCurrentUser(null)
  localStorage.setItem('Supportlogged in user', 'Mutale (Support)')
  await logout()
  expect(demo.controls.requests('recordLogout')).toEqual([])
  expect(localStorage.getItem('Supportlogged in user')).toBe('Mutale (Support)')
})
