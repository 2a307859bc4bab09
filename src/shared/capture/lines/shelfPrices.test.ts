/*
 * Checks how `atShelfPrices` sets the lines of an opened document beside today's item, which the
 * demo service answers for. Old prices and costs are compared as well as the selling price, since
 * later questions rest on them.
 */
import { expect, it } from 'vitest'
import type { VoucherRow } from '@/store/purchasing/stockReceive'
import { useDemo } from '@/testing/demo'
import { joinedRows, lineOfInvoice, lineOfOrder, lineOfSavedVoucher } from './lines'
import { atShelfPrices } from './shelfPrices'

const demo = useDemo()
const saved = (fields: Partial<VoucherRow>, currencyRate = 1) =>
  lineOfSavedVoucher({ PLU: 'RICE', Description: 'Rice', qty: 1, InclCost: 100, ...fields }, currencyRate)
const invoiced = { PLU: 'RICE', Description: 'Rice', receivedQty: 1, unitCost: 100, selling: 90 }

// A saved price counts as typed where `selling` departs from `SellingIncl`: 150 beside 120 stays,
// 120 beside 120 gives way to 130. In dollars, 4.4 × 27.3 is 120.12, which still passes for
// 120.00.
it.each([
  ['an order that is older than the price', lineOfOrder({ plu: 'RICE', selling: 120 }, 2), 1, 130],
  ['an e-invoice', lineOfInvoice(invoiced, 2), 1, 130],
  ['a saved delivery on which nobody typed it', saved({ selling: 120, SellingIncl: 120 }), 1, 130],
  ['a saved delivery in dollars', saved({ selling: 4.4, SellingIncl: '120.00' }, 27.3), 27.3, 130 / 27.3],
  ['a saved delivery on which it was typed', saved({ selling: '150.00', SellingIncl: 120 }), 1, 150],
])("the price of %s is the item's own unless it was typed", async (_, line, currencyRate, selling) => {
  const item = { PLU: 'RICE', InclCost: 75, SellingIncl: '130.00', Price1: 125 }
  demo.controls.behave({ path: /stock\/\w+\/RICE$/, reply: item })
  const [priced] = await atShelfPrices([line], { symbol: 'K', currencyRate, items: [] })
  // The old selling price is divided by the supplier's rate, but `Price1` stays 125, as further
  // levels are in the store's currency.
  expect(priced).toMatchObject({ selling, oldSelling: 130 / currencyRate, oldLevels: { Price1: 125 } })
})

it('compares the costs of an e-invoice with what its items cost so far', async () => {
  const lines = joinedRows([lineOfInvoice(invoiced, 2), lineOfInvoice(invoiced, 2)])
  const items = [{ PLU: 'RICE', InclCost: 87 }]
  // The reply names no cost, so the 87 must come from the supplier's items.
  demo.controls.behave({ path: /stock\/\w+\/RICE$/, reply: { PLU: 'RICE', SellingIncl: 130 } })
  const priced = await atShelfPrices(lines, { symbol: 'K', currencyRate: 1, items })
  expect(priced).toMatchObject([{ receivedQty: 2, unitCost: 100, oldUnitCost: 87 }])
})
