/*
 * Runs `saveGroup` against the demo services and reads back what became of the two members'
 * accounts and memberships. The tests start from `lusaka`, a group that invoices at cost; `codes`
 * reads the accounts its memberships name, and `openedAccounts` the requests that opened new ones.
 * Failures come in two kinds: `controls.behave` makes a service refuse, while `loseAnswers` lets
 * it do its work and drops the answer. A `leftOut` map is shared between two saves where the
 * second must know whom the first left outside.
 */
import { beforeEach, expect, it, onTestFinished } from 'vitest'
import { tellInPlace } from '@/core/failures/errorHandler'
import { http } from '@/core/requests/http'
import type { PriceLevel, StoreGroupRecord } from '@/store/franchise/storeGroups'
import { commit, dispatch, getters } from '@/store/store'
import { asCurrent } from '@/testing/current'
import { useDemo } from '@/testing/demo'
import { saveGroup, type LeftOut } from './membership'

const { controls, world } = useDemo()
const storeNamed = (database: string) => world.storeOf(database).info

beforeEach(() => commit('setCurrentStore', storeNamed('mulonga_head')))

const lusaka: StoreGroupRecord = {
  id: 1,
  franchise_group_name: 'Lusaka Shops',
  send_at: 'Cost',
  main_group: true,
  price_control: true,
  invoice: true,
}
const save = (group: StoreGroupRecord, leftOut?: LeftOut) => saveGroup(asCurrent(group), leftOut)
const codes = async () => (await dispatch('getStoresByGroup', 'Lusaka Shops')).map(({ debtor_code }) => debtor_code)
const openedAccounts = () => controls.requests('OnlineSalesServer/debtor/', 'POST').map(({ body }) => body)

it('gives members an account once when invoicing goes on, and parts them from it when it goes off', async () => {
  await save(lusaka)
  // Both members have an account by now, so neither is renewed, and their accounts stay at "From
  // Cost".
  await save({ ...lusaka, send_at: 'Price_2' })
  expect(await codes()).toEqual([expect.any(String), expect.any(String)])
  expect(openedAccounts()).toMatchObject(Array(2).fill({ DiscountType: 'From Cost', Currency: { Symbol: 'K' } }))

  const opened = await codes()
  await save({ ...lusaka, invoice: false })
  expect(await codes()).toEqual([null, null])
  await save(lusaka)
  // Sorted, because members are renewed at the same time and may rejoin in either order. The codes
  // are the old ones, found by name and price level.
  expect((await codes()).sort()).toEqual(opened.sort())
  expect(openedAccounts()).toHaveLength(2)
})

it.each<[PriceLevel, string]>([
  ['Retail', 'Normal'],
  ['Price_1', 'Price 1'],
  ['Price_2', 'Price 2'],
  ['Price_3', 'Price 3'],
  ['Price_4', 'Price 4'],
  ['Price_5', 'Price 5'],
])('sells to the members of a group at %s at "%s"', async (send_at, DiscountType) => {
  await save({ ...lusaka, send_at })
  expect(openedAccounts()).toMatchObject([{ DiscountType }, { DiscountType }])
})

// The text '0' is truthy in JavaScript, so a plain check of `invoice` would open accounts here.
it('opens no accounts for a group whose invoicing is off, however the registry spells it', async () => {
  await save({ ...lusaka, invoice: '0' as unknown as boolean })
  expect(openedAccounts()).toEqual([])
})

it('makes the store that invoices no customer of itself', async () => {
  commit('setCurrentStore', storeNamed('mulonga_cairo'))
  await save(lusaka)
  await save(lusaka)
  expect(openedAccounts()).toMatchObject([{ Name: 'Mulonga Fresh Kabwata' }])
  expect((await codes()).map(Boolean).sort()).toEqual([false, true])
  // The second save renews nobody: the other store has its account, and the invoicing store needs
  // none.
  expect(controls.requests('Franchise/Store', 'POST')).toHaveLength(1)
})

it('removes no member whose account could not be opened', async () => {
  controls.behave({ path: 'OnlineSalesServer/debtor/', method: 'POST', status: 500 })
  await expect(save(lusaka)).rejects.toThrow('The group was not saved')
  // The account is fetched before the member is removed, so a failure there leaves the membership
  // untouched.
  expect(controls.requests('Franchise/Store')).toEqual([])
})

it('puts a member back when its new membership is refused, and uses its account on the next try', async () => {
  controls.behave({ path: 'Franchise/Store', method: 'POST', status: 500, times: 1 })
  await expect(save(lusaka)).rejects.toThrow('The group was not saved')
  // One member joined with its account; the refused one went back with its former membership,
  // which had none.
  expect((await codes()).map(Boolean).sort()).toEqual([false, true])
  expect(controls.requests('Franchise/Group', 'PUT')).toEqual([])

  await save(lusaka)
  expect(await codes()).toEqual([expect.any(String), expect.any(String)])
  expect(openedAccounts()).toHaveLength(2)
})

it('takes a member in again that could not be put back', async () => {
  const leftOut: LeftOut = new Map()
  const refused = { status: 500, reply: { message: 'This licence was canceled' } }
  // Four refusals use up both attempts of both members: the new membership and the way back.
  controls.behave({ path: 'Franchise/Store', method: 'POST', times: 4, ...refused })
  expect(await save(lusaka, leftOut).catch(tellInPlace)).toContain('It is out of the group now')
  expect(await codes()).toEqual([])

  // The registry lists no members now, so this save knows them from `leftOut` alone.
  await save(lusaka, leftOut)
  expect(await codes()).toEqual([expect.any(String), expect.any(String)])
  expect(leftOut.size).toBe(0)
})

it("opens the accounts in the store's own currency", async () => {
  const currencies = await dispatch('requireCurrencies')
  const foreign = currencies.find(({ Symbol }) => Symbol !== getters.getBaseCurrency.Symbol)!
  commit('setBaseCurrency', foreign)
  await save(lusaka)
  expect(openedAccounts()).toMatchObject(Array(2).fill({ Currency: { Symbol: foreign.Symbol } }))
})

it('asks nothing and keeps every member once when the line stays down after a lost answer', async () => {
  const leftOut: LeftOut = new Map()
  const group = { ...lusaka, invoice: false }
  // Once the answer to a joining is lost, reading the members fails too, so the save can't tell
  // whether the store joined and must not add it again.
  const restore = loseAnswers(/Franchise\/Store$/, () => loseAnswers(/getByStoreGroup/))
  expect(await save(group, leftOut).catch(tellInPlace)).toContain('The group was not saved')
  // This puts back the `fetch` from before the first wrapper, and so undoes the inner one as well.
  restore()
  await save(group, leftOut)
  expect(await codes()).toEqual([null, null])
  expect(leftOut.size).toBe(0)
})

it('keeps every member once when no answer to a change of membership arrives', async () => {
  // The optional number covers removals too, so both halves of a renewal have to be confirmed by
  // reading the members.
  loseAnswers(/Franchise\/Store(\/\d+)?$/)
  await save(lusaka)
  expect(await codes()).toEqual([expect.any(String), expect.any(String)])
  expect(controls.requests('Franchise/Store', 'POST')).toHaveLength(2)

  // The client has seen that they joined, so it asks nothing when they join the next time.
  const uninvoiced = { ...lusaka, invoice: false }
  // Without invoicing, each save renews all members, so the second one repeats the same joinings.
  await save(uninvoiced)
  await save(uninvoiced)
  expect(await codes()).toEqual([null, null])
})

/** The services do what they are asked to, and the line breaks before they answer. */
function loseAnswers(address: RegExp, andThen = () => {}): () => void {
  // Taken at the time of the call, so a nested call wraps the wrapper that is already in place.
  const { env } = http.defaults
  const ask = env!.fetch as typeof fetch
  const loseAnswer: typeof fetch = async (input, init) => {
    const request = new Request(input, init)
    const response = await ask(request)
    if (!address.test(request.url)) return response
    // Runs before the error is thrown, so that it already affects what the caller asks next.
    andThen()
    throw new TypeError('Failed to fetch')
  }
  const restore = () => void (http.defaults.env = env)
  http.defaults.env = { ...env, fetch: loseAnswer } as typeof env
  // Restores the client even if the test fails before it does so itself.
  onTestFinished(restore)
  return restore
}
