import { afterEach, expect, test, vi } from 'vitest'
import { ToastService } from '@/core/messages/toasts'
import { getters } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { confirmDialog, dialog, leaveDialog } from '@/testing/dialogs'
import { sendUpdate, updatePrices, updateStockSettings } from './sending'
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

test('the scale gets the new prices of the category', async () => {
  const scaleSaveProduct = vi.fn().mockResolvedValue({ ok: true })
  window.hardwareIPC = { scaleSaveProduct }
  expect(await raise('2', {}, { mainCategory: 'Butchery', subCategory: '' })).toBe(true)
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
  const fromCost = raise('40', { updateFrom: 'InclCost' })
  await confirmDialog('Is this markup right?')
  await fromCost
  expect(demo.controls.requests('massupdates')).toHaveLength(4)

  for (const items of [{}, { subCategory: '' }, { allItems: true }]) {
    const again = raise('12', {}, items)
    expect((await dialog('Change these prices again?')).question.text).toContain('Price1 + 10 %, Groceries / Staples')
    await leaveDialog('Change these prices again?')
    expect(await again).toBe(false)
  }
  expect(demo.controls.requests('massupdates')).toHaveLength(4)
})

const everyPrice = { allItems: false, mainCategory: 'Bakery', subCategory: '', sub2Category: '' }

test.each([
  ['20 off in place of 20 %', { isIncrease: false, isPercentage: false, rounding: 0 }, '20', /K 0 in place of K/],
  ['a markup on the cost without VAT', { updateFrom: 'InclCost' }, '10', /, at a cost of K/],
] as const)('%s is asked about before a category sells at a loss', async (_, choice, value, text) => {
  const selling = { updateFrom: 'SellingIncl', priceToUpdate: 'SellingIncl' }
  const lowered = raise(value, { ...selling, ...choice }, everyPrice)
  expect((await dialog('Are these prices right?')).question.text).toMatch(text)
  await leaveDialog('Are these prices right?')
  expect(await lowered).toBe(false)
  expect(demo.controls.requests('massupdates')).toEqual([])
})

test('an ordinary rise is asked about nowhere', async () => {
  const selling = { updateFrom: 'SellingIncl', priceToUpdate: 'SellingIncl' }
  expect(await raise('5', selling, everyPrice)).toBe(true)
})

test('the price of an item that sells in dollars is compared with its cost in dollars', async () => {
  const selling = { updateFrom: 'SellingIncl', priceToUpdate: 'SellingIncl' }
  const item = demo.world.storeOf(undefined).stock.rows.find(({ Department }) => Department === 'Bakery')!
  const dollars = getters.getCurrencyBySymbol('$')!
  Object.assign(item, { currency: dollars.id, InclCost: 12, SellingIncl: 0.65 })
  expect(await raise('1', { ...selling, isIncrease: false }, everyPrice)).toBe(true)
  const fromCost = raise('45', { ...selling, updateFrom: 'InclCost' }, everyPrice)
  expect((await dialog('Is this price right?')).question.text).toBe(`${item.Description}: $ 17.4 in place of $ 0.64`)
  await leaveDialog('Is this price right?')
  expect(await fromCost).toBe(false)
})

test('a markup on the cost without VAT is shown beside the cost with VAT', async () => {
  const selling = { updateFrom: 'InclCost', priceToUpdate: 'SellingIncl' }
  for (const item of demo.world.storeOf(undefined).stock.rows) Object.assign(item, { TaxLabels: 'A', InclCost: 100 })
  const priced = raise('20', selling, everyPrice)
  const { text } = (await dialog('Is this markup right?')).question
  expect(text).toMatch(/With VAT, .+ costs K 116 and sells at K 120: a markup of 3.45 %/)
  await leaveDialog('Is this markup right?')
  expect(await priced).toBe(false)
})

test.each([
  ['an amount', { isPercentage: false }, '1.5', "The amount isn't converted for", '$ 4 in place of $ 2.5'],
  ['rounding', { rounding: 0 }, '5', 'Prices are rounded to whole amounts also for', '$ 3 in place of $ 2.5'],
] as const)('%s that is meant for the own currency is asked about', async (_, choice, value, what, change) => {
  const selling = { updateFrom: 'SellingIncl', priceToUpdate: 'SellingIncl' }
  const item = demo.world.storeOf(undefined).stock.rows.find(({ Department }) => Department === 'Bakery')!
  Object.assign(item, { currency: getters.getCurrencyBySymbol('$')!.id, InclCost: 12, SellingIncl: 2.5 })
  const raised = raise(value, { ...selling, ...choice }, everyPrice)
  const { text } = (await dialog('Is this price right?')).question
  expect(text).toBe(`${what} what sells in another currency:\n${item.Description}: ${change}`)
  await leaveDialog('Is this price right?')
  expect(await raised).toBe(false)
})

test.each([
  ['tax labels', { type: 'taxLabel', taxCode: 'D' }, /\(A\): .+ and \d+ more/],
  ['printers', { type: 'printer', Printer: '2' }, /Printer 3: .+/],
  ['cooking links', { type: 'cookingLink', cookingLink: 2 }, /Cooking Link: .+/],
] as const)('%s that a category would lose are asked about', async (what, change, lost) => {
  const [item] = demo.world.storeOf(undefined).stock.rows.filter(({ Department }) => Department === 'Bakery')
  Object.assign(item!.StockSetting, { Printer: '3', CookingLink: 1 })
  const title = `Replace all ${what}?`
  const left = sendUpdate(change, everyPrice)
  expect((await dialog(title)).question.text).toMatch(lost)
  await leaveDialog(title)
  expect(await left).toBe(false)
  const sent = sendUpdate(change, everyPrice)
  await confirmDialog(title)
  expect(await sent).toBe(true)
  expect(await sendUpdate(change, everyPrice), 'nothing is left to lose').toBe(true)
})

test('settings that the items would lose are asked about', async () => {
  const butchery = { ...everyPrice, mainCategory: 'Butchery' }
  const flags = { ...noFlags(), askForPrice: true }
  const updated = updateStockSettings(flags, butchery)
  expect((await dialog('Replace all settings?')).question.text).toMatch(/Scale Item: .+ and \d+ more\n/)
  await confirmDialog('Replace all settings?')
  expect(await updated).toBe(true)
  expect(await updateStockSettings(flags, butchery), 'nothing is left to lose').toBe(true)

  vi.spyOn(console, 'warn').mockReturnValue()
  demo.controls.behave({ path: 'StockSearch', status: 503, times: 1 })
  const unseen = updateStockSettings(flags, butchery)
  expect((await dialog('Replace all settings?')).question.text).toMatch(/whatever the items have now/)
  await leaveDialog('Replace all settings?')
  expect(await unseen).toBe(false)
})
