/*
 * Enters invoices of several days while the list shows this month, and checks which preset it
 * moves to. The clock is fixed because presets work out their days from the present one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { periods } from './dates'
import { includeDay, period, setPeriod } from './period'

beforeEach(() => vi.useFakeTimers({ now: new Date('2027-01-02T07:30') }))
afterEach(() => vi.useRealTimers())

// `to` is the day after the last one covered. 31 December lies in both the last 7 days and last
// month, and the 7 days are tried first; no preset tried holds 10 October, so the period stays.
test.each([
  ['2027-01-02', { from: '2027-01-01', to: '2027-01-03' }],
  ['2026-12-31', { from: '2026-12-26', to: '2027-01-03' }],
  ['2026-12-10', { from: '2026-12-01', to: '2027-01-01' }],
  ['2026-10-10', { from: '2027-01-01', to: '2027-01-03' }],
])('an invoice of %s that was just entered stands in its list', (day, range) => {
  setPeriod(2, periods.thisMonth)
  includeDay(day)
  expect(period.range).toEqual(range)
})
