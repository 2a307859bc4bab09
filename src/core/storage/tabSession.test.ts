/*
 * Plays a second tab by writing to local storage directly, and checks what this tab then sends,
 * reads and keeps. The outcome depends on the open screen: a store screen is held to its store and
 * employee, a head-office screen to its account, and the login to neither. Putting the old texts
 * back lets the tab go on.
 */
import { afterEach, expect, it } from 'vitest'
import type { Router } from 'vue-router'
import { useDemo } from '@/testing/demo'
import { backOffice, getList } from '@/core/requests/http'
import { actingUser, storeDB } from './currentSession'
import { Storage } from './storage'
import { clearTexts, followScreens, isSessionReplaced } from './tabSession'

const { controls, world } = useDemo()

let opened: (screen: { meta: object }) => void
followScreens({ afterEach: (hook: typeof opened) => (opened = hook) } as unknown as Router)
afterEach(() => opened({ meta: {} }))

/** Other tabs write past this one's modules. */
const keep = (key: string, value: unknown) => localStorage.setItem(`preferences.${key}`, JSON.stringify(value))
const keepAccount = (account: object | null) => keep('mobileUser', account && btoa(JSON.stringify(account)))
const kabwata = () => world.storeOf('mulonga_kabwata')

/** Whether a request for the own store reaches its service. */
async function asks(): Promise<boolean> {
  // The count of requests shows whether one went out; a refusal alone wouldn't prove that nothing
  // was sent.
  const before = controls.requests('getAll').length
  await getList(backOffice`users/${await storeDB()}/getAll`).catch((refusal: Error) => {
    expect(refusal.message).toContain('another tab')
  })
  return controls.requests('getAll').length > before
}

/**
 * Without `access` or `worksFor` a route counts as a store screen. On the login route `worksFor`
 * is given and decides.
 */
const atStore = {}
const atHeadOffice = { access: 'account' }
const atLogin = { access: 'open', worksFor: 'nobody' }

// The last value says whether the request still goes out. Employees are compared by id, so Chanda
// B with id 102 is still the same one, while Mutinta with 103 isn't.
it.each<[string, () => void, object, boolean]>([
  ['entered another store', () => keep('currentStore', kabwata().info), atStore, false],
  ['signed in another employee', () => keep('currentUser', { id: 103, Username: 'Mutinta' }), atStore, false],
  ['signed the employee out', () => keep('currentUser', null), atStore, false],
  ['left the account', () => localStorage.clear(), atStore, false],
  ['changed the profile', () => keep('currentUser', { id: 102, Username: 'Chanda B' }), atStore, true],
  ['opened the same seat by a link', () => keepAccount({ email: 'chanda@mulonga.example' }), atStore, true],
  ['entered another store', () => keep('currentStore', kabwata().info), atHeadOffice, true],
  ['left the account', () => localStorage.clear(), atHeadOffice, false],
  ['left the account', () => localStorage.clear(), atLogin, true],
])('another tab has %s', async (_, change, meta, isSent) => {
  opened({ meta })
  const before = { ...localStorage }
  expect(await asks()).toBe(true)
  change()
  expect(await asks()).toBe(isSent)
  expect(isSessionReplaced.value).toBe(!isSent)
  // The texts return without any call to the module, because each read compares the kept session
  // anew.
  Object.entries(before).forEach(([key, text]) => localStorage.setItem(key, text as string))
  expect(await asks()).toBe(true)
})

it('keeps its own store and employee, and leaves what is kept for the other tab alone', async () => {
  keep('currentStore', kabwata().info)
  keep('currentUser', { id: 103, Username: 'Mutinta' })
  keep('allUsers', [{ id: 103, Username: 'Mutinta' }])
  const kept = { ...localStorage }

  expect([await storeDB(), await actingUser()]).toEqual(['mulonga_cairo', 'Chanda'])
  await expect(Storage.getAllUsers()).rejects.toThrow('another tab')
  expect(clearTexts).toThrow('another tab')
  // The three writes are refused, so their rejections are collected here; what counts is that the
  // storage is unchanged.
  await Promise.allSettled([
    Storage.setAllUsers([]),
    Storage.setCurrentStore(world.storeOf(undefined).info as never),
    Storage.setCurrentUser(null),
  ])
  expect({ ...localStorage }).toEqual(kept)
})

it('lets head office work with the lists of its own store beside those of another', async () => {
  keep('currentStore', kabwata().info)
  keep('allSecurities', [{ GroupName: 'Baker' }])
  const kept = { ...localStorage }
  opened({ meta: atHeadOffice })
  // The Baker group belongs to the other store. Head office isn't refused here, so it gets an
  // empty list instead.
  expect(await Storage.getAllSecurities()).toEqual([])
  // This list is held in the page's memory, which is why the storage is still the same at the end.
  await Storage.setAllSecurities([{ GroupName: 'Manager' }])
  expect(await Storage.getAllSecurities()).toEqual([{ GroupName: 'Manager' }])
  expect({ ...localStorage }).toEqual(kept)
})
