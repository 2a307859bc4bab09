/*
 * Checks the sums behind a quick receipt, first as plain figures and then through the demo store,
 * where a voucher is created and the item read again.
 */
import { expect, test } from 'vitest'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { expectedCost, voucherOf } from './quickReceipt'

useDemo()

const plu = '6001000000377'

test('the cost that is proposed holds VAT and is in the currency of the supplier', () => {
  // 3 × 100 × 1.16 is 348, and 348 / 26.4 is 13.18 after rounding.
  const item = { PLU: plu, Description: 'Matches', InclCost: 100, SellingIncl: 145 }
  expect(expectedCost(item, 3, { vat: 0.16, exchange: 1 })).toBe(348)
  expect(expectedCost(item, 3, { vat: 0.16, exchange: 26.4 })).toBe(13.18)
})

test('the cost of a unit is not rounded, so that the voucher is worth what was paid', () => {
  const item = { PLU: plu, Description: 'Matches', InclCost: 0.6, SellingIncl: 1 }
  const receipt = { invoiceNumber: '77', supplier: 'S001', quantity: 144, totalCost: 100 }
  // 100 / 144 is 0.6944…; rounded to 0.69, the 144 units would come to 99.36 only.
  expect(voucherOf(item, receipt, { vat: 0.16, exchange: 1 }).items[0]!.unitCost! * 144).toBeCloseTo(100, 6)
})

test('a receipt from a supplier in a foreign currency leaves the shelf price as it is', async () => {
  const currencies = await dispatch('requireCurrencies')
  const dollar = currencies.find(({ Symbol }) => Symbol === '$')!
  const supplier = (await dispatch('getAllSuppliers', {})).find(({ Symbol }) => Symbol === '$')!
  const item = (await dispatch('getItemByPLU', plu))!

  // The spaces around the number are there to be trimmed, and 10 / 4 gives the unit cost of 2.5.
  const receipt = { invoiceNumber: ' 77 ', supplier: supplier.SuppCode, quantity: 4, totalCost: 10 }
  const voucher = voucherOf(item, receipt, { vat: 0.16, exchange: dollar.Rate })
  expect(voucher).toMatchObject({ invoiceNumber: '77', items: [{ unitCost: 2.5 }] })
  await dispatch('createGRV', voucher)
  expect(await dispatch('getItemByPLU', plu)).toMatchObject({ SellingIncl: item.SellingIncl, QTY: item.QTY + 4 })
})
