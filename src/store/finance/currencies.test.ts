/*
 * Checks how currencies are read, matched by id, converted and paged, and that editing one leaves
 * earlier records alone. The tests set replies through the demo, dispatch or commit to the store,
 * and compare what the getters or actions give afterwards.
 */
import { expect, it, vi } from 'vitest'
import { formatMoney } from '@/core/values/format'
import { openQuestions } from '@/core/dialogs/questions'
import { asCurrent } from '@/testing/current'
import { useDemo } from '@/testing/demo'
import { rateOf } from './currencies'
import { commit, dispatch, getters } from '@/store/store'

const demo = useDemo()

it('shows amounts with the symbol of the base currency', async () => {
  demo.controls.behave({
    path: 'getBaseCurrency',
    reply: { id: 2, Name: 'US Dollar', Symbol: '$', Rate: 1, Base: true },
  })
  await dispatch('getBaseCurrency')
  expect(formatMoney(1234.5)).toBe('$ 1,234.5')
})

it('asks for a base currency when the store has none, and keeps the last one', async () => {
  // The record held before the empty reply, which must not be replaced by `{}`.
  const before = getters.getBaseCurrency
  demo.controls.behave({ path: 'getBaseCurrency', reply: {} })
  await dispatch('getBaseCurrency')
  // The action doesn't wait for the question, which is asked only once nothing else runs, so the
  // test has to poll for it.
  await vi.waitFor(() => expect(openQuestions[0]?.question.title).toBe('Base Currency Not Set'))
  expect(getters.getBaseCurrency).toEqual(before)
})

it('converts by the rates as they are now, and by the last ones while no others can be had', async () => {
  const rate = async () => (await dispatch('requireCurrencies')).find(({ Symbol }) => Symbol === '$')!.Rate
  // Fills the list first. With an empty list, `requireCurrencies` has no last rates to fall back
  // on and fails when the service does.
  await dispatch('getAllCurrencies')
  demo.controls.behave({
    path: /currency\/\w+\/getAll/,
    reply: [{ id: 2, Name: 'US Dollar', Symbol: '$', Rate: 27.1 }],
  })
  expect(await rate()).toBe(27.1)
  // The failed read is swallowed and the list stays, so 27.1 is still the rate.
  demo.controls.behave({ path: /currency\/\w+\/getAll/, status: 503 })
  expect(await rate()).toBe(27.1)
})

it.each([
  [2, '2'],
  ['2', 2],
])('knows a currency by its id, listed as %j and named as %j elsewhere', async (listed, named) => {
  const dollar = { Name: 'US Dollar', Symbol: '$', Rate: 27.1, Base: true }
  demo.controls.behave({ path: /currency\/\w+\/getAll/, reply: [{ ...dollar, id: listed }] })
  demo.controls.behave({ path: 'getBaseCurrency', reply: { ...dollar, id: named } })
  await Promise.all([dispatch('getAllCurrencies'), dispatch('getBaseCurrency')])
  expect(getters.getCurrencyById(named)).toMatchObject(dollar)
  // `toBe` is strict: 2 against '2' would fail, so both ids must have become numbers on their way
  // into the store.
  expect(getters.getBaseCurrency.id).toBe(getters.getStoreCurrencies[0]!.id)
})

// Texts that hold a number are read; zero, negative, unreadable and missing rates all become 1, so
// that converting never wipes out an amount or turns its sign.
it.each([
  [2.5, 2.5],
  ['1.45', 1.45],
  [0, 1],
  [-3, 1],
  ['x', 1],
  [null, 1],
])('reads the rate %j as %j', (Rate, rate) => {
  expect(rateOf({ Rate })).toBe(rate)
})

// '50' is read as an allowed size. 30 is a number but not on offer, and 'abc' is none, so both
// give 20.
it.each([
  ['50', 50],
  [30, 20],
  ['abc', 20],
])('lists %j currencies a page as %j', (size, taken) => {
  // Starts on page 4, so that the return to page 1 on a change of size can be seen.
  commit('setCurrencyMaskCurrentPage', 4)
  commit('setCurrencyMaskPageSize', size)
  expect([getters.getCurrencyMaskPageSize, getters.getCurrencyMaskCurrentPage]).toEqual([taken, 1])
})

it('a new rate changes nothing about what was received before', async () => {
  const received = async () => {
    // Counted anew each time; otherwise the getter would just repeat the figure from before the
    // change.
    await dispatch('countItemsRecentlyReceived')
    return getters.getItemsReceivedRecently
  }
  const before = await received()
  const [, dollar] = await dispatch('requireCurrencies')
  // Only the rate differs, so a count that converted old receipts by today's rate would shift.
  await dispatch('updateCurrency', asCurrent({ ...dollar!, Rate: 50 }))
  expect(await received()).toBe(before)
})

it('a new name of a currency leaves its accounts in that currency', async () => {
  const account = () => dispatch('getSafeDetails', 1103)
  const before = await account()
  const dollar = (await dispatch('requireCurrencies')).find(({ Symbol }) => Symbol === '$')
  await dispatch('updateCurrency', asCurrent({ ...dollar!, Name: 'Dollar' }))
  // The whole record is compared, so the rename may not alter any detail of the account.
  expect(await account()).toEqual(before)
})
