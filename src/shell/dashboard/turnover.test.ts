/*
 * Checks the date ranges of the turnover chart and the round figures on its axis, with the clock
 * held at 10 March 2026, 23:30 local time.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { periodOf } from './turnover'
import { niceTicks } from '@/core/kit/DayChart.vue'

beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 2, 10, 23, 30) }))

it.each([
  ['7', { from: '2026-03-03', to: '2026-03-11' }],
  ['month', { from: '2026-03-01', to: '2026-03-11' }],
  ['custom', { from: '2026-02-27', to: '2026-03-01' }],
] as const)('asks for the days of %s, the last one included', (range, expected) => {
  // `to` is the day after the last one: 28 February becomes 1 March.
  expect(periodOf(range, { from: '2026-02-27', to: '2026-02-28' })).toEqual(expected)
})

it.each([
  [0, 42_300, [0, 20_000, 40_000, 60_000]],
  [0, 0, [0, 0.25]],
  [-1200, 3000, [-2000, 0, 2000, 4000]],
])('draws from %s to %s between round figures', (low, high, expected) => expect(niceTicks(low, high)).toEqual(expected))
