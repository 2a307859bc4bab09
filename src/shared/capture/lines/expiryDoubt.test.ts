/*
 * Checks the question about expired goods and the words beside an expiry date, both against a
 * clock fixed at 4 January 2027.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import { expiryDoubt, timeToExpiry } from './expiryDoubt'

beforeEach(() => vi.useFakeTimers({ now: new Date('2027-01-04T07:30') }))
afterEach(() => vi.useRealTimers())

test.each([
  ['2026-03-31', 'Yoghurt expired on 31 Mar 2026'],
  ['2027-01-04', undefined],
  ['2027-03-31', undefined],
  [null, undefined],
])('a batch of yoghurt until %s', (expire, text) => {
  expect(expiryDoubt([{ Description: 'Yoghurt', expire } as GrvLine], 'Receive')?.text).toBe(text)
})

test.each([
  ['2026-12-30', 'Expired 5 days ago'],
  ['2027-01-04', 'Expires today'],
  ['2027-07-05', 'Expires in 6 months'],
  ['2028-06-30', 'Expires in 18 months'],
  ['3155-06-30', 'Expires in 1,128 years'],
  [null, undefined],
])('beside the date %s stands "%s"', (expire, text) => {
  expect(timeToExpiry(expire)).toBe(text)
})
