import { expect, test } from 'vitest'
import type { StockItem } from '@demo/catalogue/catalogue.data'
import { purchasesOf } from '@demo/purchasing/purchases.data'
import { cents } from '@demo/world/figures'
import { openQuestions } from '@/core/dialogs/questions'
import { readSavedVoucher } from '@/shared/purchasing/vouchers'
import { commit, dispatch, getters } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { atTodaysPrices } from './savedPrices'
import { receiveContinued } from './savedVoucher'

const demo = useDemo()

test.each(['confirm', 'deny'] as const)('which selling price holds is asked once: %s', async (by) => {
  const { PLU, Description, SellingIncl } = purchasesOf(demo.world.storeOf(undefined)).listed('S001')[0]!
  const typed = SellingIncl + 2
  const request = { supplierNumber: 'S001', invoiceNumber: 'INV-1' }
  const line = { PLU, Description, receivedQty: 10, unitCost: 20, selling: typed, oldSelling: SellingIncl }
  const grvNumber = String(await dispatch('saveGRV', { ...request, items: [line] }))

  const supplier = await dispatch('getSupplierInfo', 'S001')
  const voucher = await readSavedVoucher(grvNumber)
  const priced = atTodaysPrices(voucher.itemsToReceive, supplier)
  await expect.poll(() => openQuestions[0]?.question.title).toBe('Which selling prices hold?')
  openQuestions[0]!.answer({ by, confirmed: by === 'confirm', values: {} })
  commit('beginCapture', { ...voucher, itemsToReceive: await priced })

  const items = getters.getItemsToReceive
  await receiveContinued({ grvNumber, supplier, request: { ...request, items, oldGrvNumber: grvNumber } })
  const [sent] = demo.controls.requests('CreateGRV')
  expect(sent!.body).toMatchObject({ items: [{ PLU, selling: by === 'deny' ? typed : SellingIncl }] })
})

test('a new exchange rate makes no price look typed, also where the service keeps cents only', async () => {
  const purchases = purchasesOf(demo.world.storeOf(undefined))
  const dollar = purchases.currencyOf(purchases.supplier('S013'))
  const [typed, ...others] = purchases.listed('S013').slice(0, 5)
  const line = ({ PLU, Description }: StockItem, selling: number) => ({ PLU, Description, receivedQty: 1, selling })
  const items = [line(typed!, 9.5), ...others.map((item) => line(item, cents(item.SellingIncl / dollar.Rate)))]
  const grvNumber = String(await dispatch('saveGRV', { supplierNumber: 'S013', invoiceNumber: 'INV-1', items }))
  dollar.Rate *= 1.03
  others[0]!.SellingIncl += 10

  const { itemsToReceive } = await readSavedVoucher(grvNumber)
  const priced = atTodaysPrices(itemsToReceive, await dispatch('getSupplierInfo', 'S013'))
  await expect.poll(() => openQuestions[0]?.question.text).toMatch(new RegExp(`^${typed!.Description}: .*$`))
  openQuestions[0]!.answer({ by: 'deny', confirmed: false, values: {} })
  const shopPrices = others.map(({ SellingIncl }) => SellingIncl / dollar.Rate)
  expect((await priced).map(({ selling }) => selling)).toEqual([9.5, ...shopPrices])
})
