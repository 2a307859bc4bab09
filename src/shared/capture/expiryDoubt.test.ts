/*
 * Checks that only goods whose expiry day is before today raise a question, with today fixed at 4
 * January 2027.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import { expiryDoubt } from './expiryDoubt'

beforeEach(() => vi.useFakeTimers({ now: new Date('2027-01-04T07:30') }))
afterEach(() => vi.useRealTimers())

// The day itself still passes, and so does a missing date.
test.each([
  ['2026-03-31', 'Yoghurt expired on 31 Mar 2026'],
  ['2027-01-04', undefined],
  ['2027-03-31', undefined],
  [null, undefined],
])('a batch of yoghurt until %s', (expire, text) => {
  expect(expiryDoubt([{ Description: 'Yoghurt', expire } as GrvLine], 'Receive')?.text).toBe(text)
})
