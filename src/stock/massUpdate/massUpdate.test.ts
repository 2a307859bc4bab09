import { afterEach, expect, test, vi } from 'vitest'
import { ToastService } from '@/core/messages/toasts'
import { useDemo } from '@/testing/demo'
import { confirmDialog, dialog, leaveDialog } from '@/testing/dialogs'
import { updatePrices, updateStockSettings } from './sending'
import { noFlags, scaleProblem, type PriceUpdate, type Scope } from './updates'

const demo = useDemo()
const scope = { allItems: false, mainCategory: 'Groceries', subCategory: 'Staples', sub2Category: '' }
const weighed = { ...noFlags(), scaleItem: true, hotKey: 7 }
afterEach(() => void delete window.hardwareIPC)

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
  if (allItems) await confirmDialog('Update all products?')
  await updated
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
  expect(await updateStockSettings(weighed, scope)).toBe(true)
  expect(warning).toHaveBeenCalledWith(expect.stringMatching(/^Stock settings saved, but scale push failed: Scale IPC/))
})

const raise = (value: string, choice: Partial<PriceUpdate> = {}, items: Partial<Scope> = {}) => {
  const usual = { isIncrease: true, isPercentage: true, rounding: 2, updateFrom: 'Price1', priceToUpdate: 'Price1' }
  return updatePrices({ ...(usual as PriceUpdate), value, ...choice }, { ...scope, ...items })
}

test.each([
  [{ isIncrease: '' }, {}],
  [{ value: '' }, {}],
  [{}, { mainCategory: '' }],
] as const)('a price update with %j for %j is not sent before it is complete', async (choice, items) => {
  expect(await raise('10', choice, items)).toBe(false)
  expect(demo.controls.requests('massupdates')).toEqual([])
})

test('prices that may have been raised are raised by another figure only after a question', async () => {
  demo.controls.behave({ path: 'massupdates', breaks: true, times: 1 })
  await expect(raise('10')).rejects.toThrow('may have been saved')
  const corrected = raise('12')
  await confirmDialog('Send it again?')
  await corrected
})

test('a price that was raised today is raised again only after a question', async () => {
  await raise('10')
  await raise('10', {}, { subCategory: 'Snacks' })
  await raise('5', { priceToUpdate: 'Price2' })
  await raise('12', { updateFrom: 'InclCost' })
  expect(demo.controls.requests('massupdates')).toHaveLength(4)

  for (const items of [{}, { subCategory: '' }, { allItems: true }]) {
    const again = raise('12', {}, items)
    expect((await dialog('Change these prices again?')).question.text).toContain('Price1 + 10 %, Groceries / Staples')
    await leaveDialog('Change these prices again?')
    expect(await again).toBe(false)
  }
  expect(demo.controls.requests('massupdates')).toHaveLength(4)
})
