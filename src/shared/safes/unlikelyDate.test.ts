/*
 * Checks which dates are questioned, with the clock held at 8 January 2027.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { unlikelyDate } from './unlikelyDate'

afterEach(() => vi.useRealTimers())

// A past date is asked about if one year later falls within the last two months: 2025-12-28
// becomes 2026-12-28, but 2026-06-30 becomes a day still to come.
it.each([
  ['2027-01-08', undefined],
  ['2026-12-28', undefined],
  ['2024-05-02', undefined],
  ['2026-06-30', undefined],
  ['2027-01-09', 'Book it for a day to come?'],
  ['2026-01-08 10:00', 'Book it a year ago?'],
  ['2026-01-05', 'Book it a year ago?'],
  ['2025-12-28', 'Book it a year ago?'],
])('on 8 January 2027, %s asks: %s', (date, title) => {
  vi.useFakeTimers({ now: new Date(2027, 0, 8, 9) })
  expect(unlikelyDate(date)?.title).toBe(title)
})
