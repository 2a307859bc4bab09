/*
 * Fakes the clock and checks the date helpers against it: periods, texts for display, values for
 * form fields and unreadable input. Unless a case sets another moment, it is the afternoon of
 * Saturday, 19 December 2026. The texts name no time zone, so they are read and written as local
 * time.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { dateTimeHelper, dateTimeManager, displayDate, extractDatePart, periodText, wholeDays } from './dates'

/**
 * Only `Date` is faked; timers keep running as usual.
 */
function itIs(now: string) {
  vi.useFakeTimers({ now: new Date(now), toFake: ['Date'] })
}
beforeEach(() => itIs('2026-12-19T15:07:00'))
afterEach(() => void vi.useRealTimers())

describe('periods end on the day after their last one', () => {
  it.each([
    ['getToday', '2026-12-19', '2026-12-20'],
    ['getYesterday', '2026-12-18', '2026-12-19'],
    ['getLastWeek', '2026-12-12', '2026-12-20'],
    ['getThisMonth', '2026-12-01', '2026-12-20'],
    ['getPreviousMonth', '2026-11-01', '2026-12-01'],
    ['getThisYear', '2026-01-01', '2026-12-20'],
  ] as const)('%s: %s to %s', (name, from, to) => {
    expect(dateTimeHelper[name]()).toEqual({ from, to })
  })

  it('also across the turn of the year', () => {
    itIs('2026-12-31T23:30:00')
    expect(dateTimeHelper.getThisMonth().to).toBe('2027-01-01')
    itIs('2026-01-31T10:00:00')
    expect(dateTimeHelper.getPreviousMonth()).toEqual({ from: '2025-12-01', to: '2026-01-01' })
  })

  // From 1 January, 31 days of January and 28 of February lead to 1 March, which is 59 days on; 2
  // March makes 60.
  it('60 days and more are "greater than two months"', () => {
    expect(dateTimeHelper.isGreaterThanTwoMonths({ from: '2026-01-01', to: '2026-03-02' })).toBe(true)
    expect(dateTimeHelper.isGreaterThanTwoMonths({ from: '2026-01-01', to: '2026-03-01' })).toBe(false)
  })
})

// A period's last day is found one millisecond before its end. An end at 17:30 on 2 December still
// touches that day, so the whole days run up to the 3rd; an end at 00:00 touches only the 1st, so
// they stop at the 2nd.
it.each([
  [{ from: '2026-12-26', to: '2026-12-27' }, 'Dec 26, 2026', '2026-12-27'],
  [{ from: '2026-12-01', to: '2027-01-01' }, 'Dec 1, 2026 - Dec 31, 2026', '2027-01-01'],
  [{ from: '2026-12-01 08:00', to: '2026-12-02 17:30' }, 'Dec 1, 2026 08:00 - Dec 2, 2026 17:30', '2026-12-03'],
  [{ from: '2026-12-01 00:00', to: '2026-12-02 00:00' }, 'Dec 1, 2026 00:00 - Dec 2, 2026 00:00', '2026-12-02'],
])('%j reads %s, and touches no day from %s on', (range, text, end) => {
  expect(periodText(range)).toBe(text)
  expect(wholeDays(range)).toEqual({ from: range.from.slice(0, 10), to: end })
})

it.each([
  ['2026-12-19 09:05:00', 'Today at 09:05'],
  ['2026-12-18T09:05:59', 'FRI 18 DEC, 09:05'],
  ['2025-12-19 09:05:00', '19/12/2025, 09:05'],
])('%s is shown as %s', (text, shown) => {
  // Both ways agree for "T" and blank, as the stricter one swaps "T" for a blank before its check.
  expect(displayDate(text)).toBe(shown)
  expect(dateTimeManager.shortenStandardDisplay(text)).toBe(shown)
})

it('a day without a time is not shown as its midnight', () => {
  expect(displayDate('2026-12-18')).toBe('18 Dec 2026')
})

it('a text that is no date stays in a list, and fails where a date is needed', () => {
  expect(displayDate('soon')).toBe('soon')
  expect(() => dateTimeHelper.shortenDisplay('soon')).toThrow()
  // Null is answered before the strict parsing, so it gives a text where "soon" throws.
  expect(dateTimeHelper.shortenDisplay(null)).toBe('Invalid Date : null')
  expect(extractDatePart('2026-12-19 09:05')).toBe('2026-12-19')
})

it('form fields get local time, 24 hours long', () => {
  expect(dateTimeHelper.getThisMoment()).toBe('2026-12-19T15:07')
  expect(
    dateTimeManager.formatJavaDateTime({ date: { year: 2026, month: 3, day: 5 }, time: { hour: 9, minute: 5 } }),
  ).toBe('2026-03-05T09:05')
})
