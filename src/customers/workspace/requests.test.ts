/*
 * Checks how a date range becomes the two times of the lay-by request.
 */
import { expect, test } from 'vitest'
import { laybyBounds } from './requests'

// A bare `to` is the day after the last one.
test.each([
  [{ from: '2026-03-01', to: '2026-03-16' }, '2026-03-01 00:00:00', '2026-03-15 23:59:59'],
  [{ from: '2026-03-01 08:00', to: '2026-03-02 17:30' }, '2026-03-01 08:00:00', '2026-03-02 17:30:00'],
])('lay-bys of %j are asked for with one time each', (range, from, to) => {
  expect(laybyBounds(range)).toEqual({ from, to })
})
