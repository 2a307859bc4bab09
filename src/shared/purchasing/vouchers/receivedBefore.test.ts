/*
 * Compares one delivery with a single earlier voucher, of which each row changes a few fields, and
 * checks the title of the resulting question or that there is none.
 */
import { expect, test } from 'vitest'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import type { SupplierGrvRow } from '@/store/purchasing/suppliers'
import { receivedBefore } from './receivedBefore'

const items = [
  { PLU: '1', receivedQty: 12.5, unitCost: 70.57 },
  { PLU: '2', receivedQty: '2', unitCost: 100 },
] as GrvLine[]
/**
 * The amount matches the items: 12.5 × 70.57 + 2 × 100 = 1082.125, rounded to 1082.13.
 */
const voucher = { GrvNum: 7, InvNum: 'INV-1', processed: 1, Amount: 1082.13, Date: '2026-03-01' } as SupplierGrvRow

test.each([
  ['the same invoice', {}, 'Received before?'],
  [
    'the same invoice, by another service',
    { InvNum: undefined, Reference: ' inv-1', Amount: '1082.125' },
    'Received before?',
  ],
  ['the same invoice, which is only saved', { processed: 0 }, 'Saved before?'],
  ['an invoice with this number, and another total', { Amount: 1082 }, undefined],
  ['another invoice with this total', { InvNum: 'INV-2' }, undefined],
  ['the invoice of another store', { storeName: 'Mulonga Fresh Ndola' }, undefined],
  ['the saved delivery that goes on', { GrvNum: 8 }, undefined],
])('%s', (_case, row, title) => {
  // The saved number is a text here and a number in the row, so they must be compared as texts.
  const delivery = { invoiceNumber: 'INV-1', items, oldGrvNumber: '8' }
  expect(receivedBefore(delivery, [{ ...voucher, ...row } as SupplierGrvRow])?.title).toBe(title)
})
