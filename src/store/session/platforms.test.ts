/*
 * Checks what reaches the other platforms: the record in the opened address, which must carry no
 * password, and the token in the posted form.
 */
import { expect, it, vi } from 'vitest'
import { credentials } from '@/core/storage/credentials'
import { Storage } from '@/core/storage/storage'
import { useDemo } from '@/testing/demo'
import { dispatch } from '@/store/store'

useDemo()

/**
 * Undoes the encoding of the address. atob gives one character per byte, so the "ł" below survives
 * only if it was escaped to plain ASCII before.
 */
const openedRecord = (open: { mock: { calls: unknown[][] } }) =>
  JSON.parse(atob(String(open.mock.calls[0]![0]).split('?auth=')[1]!)) as unknown

it('hands the account to the analytics platform without its password, whatever script its names are in', async () => {
  await credentials.keep('łucja@example.com', 'secret')
  await Storage.setMobileUser({ email: 'łucja@example.com', id: 7 })
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  // The two stores differ on purpose: the one in params must win, while the route is passed on
  // unchanged.
  await dispatch('openFranchisePlatform', { name: 'GrvReports', params: { StoreDB: 'a' }, storeDB: 'b' })
  expect(openedRecord(open)).toEqual({
    route: { name: 'GrvReports', params: { StoreDB: 'a' }, storeDB: 'b' },
    storeDB: 'a',
    auth: { email: 'łucja@example.com', id: 7 },
  })
})

it('posts a short-lived token to the online store', async () => {
  const submit = vi.spyOn(HTMLFormElement.prototype, 'submit').mockImplementation(function (this: HTMLFormElement) {
    // The pattern wants exactly one slash before the path, and the path only at the end.
    expect([this.method, this.target, this.action]).toEqual([
      'post',
      '_blank',
      expect.stringMatching(/[^/]\/qorv-store\/v1\/admin\/auth\/handoff$/),
    ])
  })
  expect(await dispatch('openOnlineStoreAdmin')).toEqual({ token: 'token-of-Chanda', expiresIn: 300 })
  expect(submit).toHaveBeenCalledOnce()
  await Storage.setCurrentStore(null)
  await expect(dispatch('openOnlineStoreAdmin')).rejects.toThrow('Select a store first')
})
