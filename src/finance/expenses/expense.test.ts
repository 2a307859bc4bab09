/*
 * Checks how a captured expense becomes the form that is sent, and that only one with a payout
 * needs approval.
 */
import { expect, it } from 'vitest'
import { needsApproval } from '@/store/finance/pettyCash'
import type { SupplierListRow } from '@/store/purchasing/suppliers'
import { emptyExpense, expenseToSend } from './expense'

const amounts = { inclusive: 250.5, exclusive: 215.95, typed: 'inclusive', hasVat: true } as const
const expense = { ...emptyExpense(), amounts, date: '2025-03-04T09:05' }

it('sends one amount for an expense without VAT, and the time with its seconds', () => {
  // Without VAT the 215.95 is not used: both amounts are the 250.5 that was paid.
  expect(expenseToSend({ ...expense, amounts: { ...amounts, hasVat: false } })).toMatchObject({
    InclAmount: 250.5,
    ExclAmout: 250.5,
    hasVat: false,
    SupID: null,
    date: '2025-03-04 09:05:00',
  })
  // With VAT the inclusive amount is text and the exclusive one a number, so whoever compares them
  // has to convert first, as `bookedBefore` does.
  expect(expenseToSend(expense)).toMatchObject({ InclAmount: '250.5', ExclAmout: 215.95, hasVat: true })
})

it('asks for approval only with a payout', () => {
  // The cast is enough because `expenseToSend` reads only the code of a supplier.
  const supplier = { SuppCode: 'S1', currency: 2 } as SupplierListRow
  const request = expenseToSend({ ...expense, supplier }, { accountType: 'CASH', accountNumber: '097' })
  expect(request).toMatchObject({ SupID: 'S1', accountType: 'CASH', accountNumber: '097' })
  expect([request, expenseToSend(expense)].map(needsApproval)).toEqual([true, false])
})
