/*
 * Builds a store under a fake clock, moves the clock on, and only then reads its sales. The newest
 * may not be later than the start, the rows run newest first, and the first twenty all differ in
 * time.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { accountsOf } from '../sales/customerAccounts.data.ts'
import { World } from './world.ts'

afterEach(() => vi.useRealTimers())

it.each(['10:00', '00:01'])(
  'the sales before the demo began at %s are the same, however late they are looked at',
  (time) => {
    vi.useFakeTimers({ now: new Date(`2026-12-28T${time}`) })
    const store = new World({ items: 200 }).storeOf(undefined)
    vi.setSystemTime(new Date('2026-12-28T16:00'))
    const dates = accountsOf(store).sales.rows.map(({ date }) => date)
    expect(dates[0]! <= `2026-12-28 ${time}:00`).toBe(true)
    expect(dates).toEqual(dates.toSorted().reverse())
    expect(new Set(dates.slice(0, 20)).size).toBe(20)
  },
)
