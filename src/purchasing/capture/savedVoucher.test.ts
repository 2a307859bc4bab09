/*
 * Follows a saved voucher from reading it back, through the question about its price, to receiving
 * it. The answered lines become the open capture, and the request that reaches the service must
 * carry the price the user chose.
 */
import { expect, test } from 'vitest'
import { purchasesOf } from '@demo/purchasing/purchases.data'
import { openQuestions } from '@/core/dialogs/questions'
import { readSavedVoucher } from '@/shared/purchasing/vouchers/vouchers'
import { commit, dispatch, getters } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { atTodaysPrices } from './savedPrices'
import { receiveContinued } from './savedVoucher'

const demo = useDemo()

test.each(['confirm', 'deny'] as const)('which selling price holds is asked once: %s', async (by) => {
  const { PLU, Description, SellingIncl } = purchasesOf(demo.world.storeOf(undefined)).listed('S001')[0]!
  // Two above the shop's price, which itself stays unchanged between saving and reading. That is
  // the case in which the user has to be asked.
  const typed = SellingIncl + 2
  const request = { supplierNumber: 'S001', invoiceNumber: 'INV-1' }
  const line = { PLU, Description, receivedQty: 10, unitCost: 20, selling: typed, oldSelling: SellingIncl }
  const grvNumber = String(await dispatch('saveGRV', { ...request, items: [line] }))

  const supplier = await dispatch('getSupplierInfo', 'S001')
  const voucher = await readSavedVoucher(grvNumber)
  // Left pending so that the question can be answered below. Awaiting it here would never end.
  const priced = atTodaysPrices(voucher.itemsToReceive, supplier)
  await expect.poll(() => openQuestions[0]?.question.title).toBe('Which selling prices hold?')
  openQuestions[0]!.answer({ by, confirmed: by === 'confirm', values: {} })
  commit('beginCapture', { ...voucher, itemsToReceive: await priced })

  const items = getters.getItemsToReceive
  // This reads the voucher again, where the typed price is still stored, so the line as shown has
  // to win over the stored one.
  await receiveContinued({ grvNumber, supplier, request: { ...request, items, oldGrvNumber: grvNumber } })
  const [sent] = demo.controls.requests('CreateGRV')
  expect(sent!.body).toMatchObject({ items: [{ PLU, selling: by === 'deny' ? typed : SellingIncl }] })
})
