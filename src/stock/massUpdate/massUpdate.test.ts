/*
 * Runs mass updates against the demo store and checks three things: what is sent to the service,
 * what reaches the scale, and which questions come first. An update that asks stays pending until
 * its dialog is answered, so such tests start it, answer the dialog and only then await the
 * result. The scale is a mocked window.hardwareIPC, set by the tests that need one.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { ToastService } from '@/core/messages/toasts'
import { useDemo } from '@/testing/demo'
import { confirmDialog, dialog, leaveDialog } from '@/testing/dialogs'
import { sendUpdate, updatePrices, updateStockSettings } from './sending'
import { noFlags, scaleProblem, type PriceUpdate, type Scope } from './updates'

const demo = useDemo()
const scope = { allItems: false, mainCategory: 'Groceries', subCategory: 'Staples', sub2Category: '' }
const weighed = { ...noFlags(), scaleItem: true, hotKey: 7 }
// A bridge left over would give the test without a scale one after all.
afterEach(() => void delete window.hardwareIPC)

// Hot keys run from 1 to 226. The best-before problem is named ahead of the hot key, and neither
// matters when the item isn't for the scale.
test.each([
  [{ hotKey: 0 }, 'Hotkey'],
  [{ hotKey: 1 }, undefined],
  [{ hotKey: 226 }, undefined],
  [{ hotKey: 227 }, 'Hotkey'],
  [{ bestBefore: -1, hotKey: 0 }, 'Best'],
  [{ bestBefore: -1, hotKey: 0, scaleItem: false }, undefined],
])('scale fields %j', (fields, firstWord) => {
  expect(scaleProblem({ ...weighed, ...fields })?.split(' ')[0]).toBe(firstWord)
})

test.each([
  [false, { mainCategory: 'Groceries', subCategory: 'Staples' }],
  [true, {}],
])('with all products %s, the scale gets the items of %j', async (allItems, query) => {
  const scaleSaveProduct = vi.fn().mockResolvedValue({ ok: true })
  window.hardwareIPC = { scaleSaveProduct }
  const updated = updateStockSettings(weighed, { ...scope, allItems })
  // Only the update of all products asks; awaiting it before this answer would hang.
  if (allItems) await confirmDialog('Update all products?')
  await updated
  // The names of the category are sent even with allItems set, whereas the query for the scale
  // drops them, as it drops empty ones.
  expect(demo.controls.requests('massupdates')[0]!.body).toEqual({
    type: 'itemFlags',
    ...scope,
    allItems,
    flagUpdate: weighed,
  })
  expect(demo.controls.requests('scale-items')[0]!.query).toEqual(query)
  expect(scaleSaveProduct.mock.calls[0]![0].items[0].StockSetting).toMatchObject({ Scale: true, hotKey: 7 })
})

test('without a scale the flags stay saved, and the warning says why', async () => {
  const warning = vi.spyOn(ToastService, 'warning')
  // No bridge is set here, so the push fails after the flags are saved, and the result is still
  // true.
  expect(await updateStockSettings(weighed, scope)).toBe(true)
  expect(warning).toHaveBeenCalledWith(expect.stringMatching(/^Stock settings saved, but scale push failed: Scale IPC/))
})

/**
 * Raises Price1 by a percentage in the usual scope, unless a test overrides part of it.
 */
const raise = (value: string, choice: Partial<PriceUpdate> = {}, items: Partial<Scope> = {}) => {
  const usual = { isIncrease: true, isPercentage: true, rounding: 2, updateFrom: 'Price1', priceToUpdate: 'Price1' }
  return updatePrices({ ...(usual as PriceUpdate), value, ...choice }, { ...scope, ...items })
}

test('the scale gets the new prices of the category', async () => {
  const scaleSaveProduct = vi.fn().mockResolvedValue({ ok: true })
  window.hardwareIPC = { scaleSaveProduct }
  expect(await raise('2', {}, { mainCategory: 'Butchery', subCategory: '' })).toBe(true)
  // The push to the scale may still be under way when the update resolves, so it is waited for.
  await vi.waitFor(() => expect(scaleSaveProduct).toHaveBeenCalledOnce())
  expect(demo.controls.requests('scale-items')[0]!.query).toEqual({ mainCategory: 'Butchery' })
})

test.each([
  [{ isIncrease: '' }, {}],
  [{ value: '' }, {}],
  [{}, { mainCategory: '' }],
] as const)('a price update with %j for %j is not sent before it is complete', async (choice, items) => {
  expect(await raise('10', choice, items)).toBe(false)
  expect(demo.controls.requests('massupdates')).toEqual([])
})

test('prices that may have been raised are raised by another figure only after a question', async () => {
  // The first request breaks with its outcome unknown. Had the 10 % been saved, 12 % on top would
  // turn 100 into 123.20 and not 112.
  demo.controls.behave({ path: 'massupdates', breaks: true, times: 1 })
  await expect(raise('10')).rejects.toThrow('may have been saved')
  const corrected = raise('12')
  await confirmDialog('Send it again?')
  await corrected
})

const category = { allItems: false, mainCategory: 'Bakery', subCategory: '', sub2Category: '' }

// The texts reckon from 100: 125 % more is 225, 900 % more is 1,000 and 100 % off is 0. A markup
// of 10 % gives 110, less than the 116 that the cost comes to with VAT, while 60 % gives 160 and
// passes.
test.each([
  ['an ordinary rise', 'Price1', 'Price1', true, '5', undefined],
  ['a markup', 'InclCost', 'SellingIncl', true, '60', undefined],
  ['a price for the trade', 'SellingIncl', 'Price1', false, '20', undefined],
  ['a lost decimal point', 'SellingIncl', 'SellingIncl', true, '125', 'SellingIncl becomes K 225'],
  ['ten times the cost', 'InclCost', 'InclCost', true, '900', 'InclCost becomes K 1,000'],
  ['all of the price', 'SellingIncl', 'SellingIncl', false, '100', 'SellingIncl becomes K 0'],
  ['a markup that VAT takes', 'InclCost', 'SellingIncl', true, '10', 'With VAT, such an item costs K 116'],
] as const)('%s: %s to %s', async (_, updateFrom, priceToUpdate, isIncrease, value, asked) => {
  const updated = updatePrices(
    { isIncrease, isPercentage: true, rounding: 2, updateFrom, priceToUpdate, value },
    category,
  )
  if (asked) {
    expect((await dialog('Is this percentage right?')).question.text).toContain(asked)
    await leaveDialog('Is this percentage right?')
  }
  // Leaving the dialog makes the update resolve to false; those without a question go through.
  expect(await updated).toBe(!asked)
  // This question rests on the percentage alone, so no search for items may show up, whether it
  // was asked or not.
  expect(demo.controls.requests('StockSearch'), 'no items are read').toEqual([])
})

test.each([
  { type: 'taxLabel', taxCode: 'D' },
  { type: 'printer', Printer: '2' },
  {
    type: 'priceChange',
    priceUpdate: {
      isPercentage: false,
      isIncrease: true,
      rounding: 2,
      updateFrom: 'Price1',
      priceToUpdate: 'Price1',
      value: '5',
    },
  },
] as const)('a category is updated unasked, and all products after one question: %j', async (change) => {
  expect(await sendUpdate(change, category)).toBe(true)
  // Only one dialog is answered, so a second question would keep this from resolving.
  const all = sendUpdate(change, { ...category, allItems: true })
  await confirmDialog('Update all products?')
  expect(await all).toBe(true)
})
