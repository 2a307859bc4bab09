/*
 * Drives `stillOpen` inside `hold` twice, first with a canceled order and then with an open one,
 * and counts bookings and reloads after each.
 */
import { expect, test, vi } from 'vitest'
import { tellInPlace } from '@/core/failures/errorHandler'
import { hold, shownLoads } from '@/core/navigation/waiting/holding'
import { stillOpen } from './stillOpen'

test('what a colleague has canceled is told as such, not booked, and read again', async () => {
  const [book, readAgain] = [vi.fn(), vi.fn(async () => {})]
  shownLoads.add(readAgain)
  const cancel = async (order: { isCanceled: boolean }) => {
    await stillOpen(Promise.resolve(order), ({ isCanceled }) => isCanceled && 'Order 12 was canceled by Bwalya.')
    book()
  }
  const failure = await hold(() => cancel({ isCanceled: true })).catch((error: unknown) => error)
  expect(tellInPlace(failure)).toBe('Order 12 was canceled by Bwalya.')
  // The throw comes before `book`, so nothing is booked, while the load in `shownLoads` runs once.
  expect([book, readAgain].map(({ mock }) => mock.calls.length)).toEqual([0, 1])
  await hold(() => cancel({ isCanceled: false }))
  // The counts add up over both runs: the open order adds one booking and no reload.
  expect([book, readAgain].map(({ mock }) => mock.calls.length)).toEqual([1, 1])
  shownLoads.delete(readAgain)
})
