/*
 * Checks when a lay-by sale becomes overdue, which amount stands for a payment, and what is made
 * of a customer text that can't be used. The present moment is passed in, so no clock has to be
 * faked.
 */
import { expect, it } from 'vitest'
import { toCsv } from '@/core/kit/list/exports'
import { paymentsTab } from './laybyColumns'
import { overdueSales, paidAmount, profileOf } from './laybys'
import type { LaybyPaymentRecord, LaybySaleRecord } from './requests'

/**
 * A month after 31 January would be 31 February. 2024 has 29 days in that month, so `setMonth`
 * runs on to 2 March, still at 10:00.
 */
const sale: LaybySaleRecord = { id: 1, date: '2024-01-31 10:00:00', terms: 1, remainingAmount: 50 }

it.each<[string, Partial<LaybySaleRecord>, string, number | undefined]>([
  ['at the instant it is due, which ran on past February', {}, '2024-03-02T10:00:00.000', undefined],
  ['a moment later', {}, '2024-03-02T10:00:00.001', 1],
  ['a whole day later', {}, '2024-03-03T10:00:00.000', 1],
  ['when the second day has begun', {}, '2024-03-03T10:00:00.001', 2],
  ['with terms as text that reach the next year', { terms: '12' }, '2025-02-01T09:00', 1],
  ['without terms', { terms: 0 }, '2030-01-01T00:00', undefined],
  ['with a date that is none', { date: 'soon' }, '2030-01-01T00:00', undefined],
  ['that is paid off', { remainingAmount: '0' }, '2030-01-01T00:00', undefined],
  ["that doesn't say what is left", { remainingAmount: undefined }, '2024-03-02T11:00', 1],
])('counts the days overdue of a sale %s', (_, changes, now, days) => {
  // A sale that isn't overdue is filtered out, so index 0 is empty and the days are `undefined`.
  expect(overdueSales([{ ...sale, ...changes }], new Date(now))[0]?.daysOverdue).toBe(days)
})

it('takes the sold amount for a payment without one of its own, and exports its own', () => {
  const payments: LaybyPaymentRecord[] = [
    { id: 1, paymentAmount: '0', soldAmount: 50 },
    { id: 2, paymentAmount: '20', soldAmount: 50 },
  ]
  expect(payments.map(paidAmount)).toEqual([50, 20])
  // The first row keeps its own 0 although the screen shows 50; the empty field before it is the
  // missing date.
  expect(toCsv(payments, paymentsTab.exportColumns)).toMatch(/\n1,,0,.*\r\n2,,20,/)
})

// The last three are valid JSON but hold no record, so they end like a text that can't be parsed.
it.each(['', '{', 'null', '[1]', '"Grace"'])('finds no profile in %j', (text) => {
  expect(profileOf(text)).toEqual({})
})
