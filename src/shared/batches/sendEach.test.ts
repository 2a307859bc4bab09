/*
 * Drives `sendEach` with a service whose requests stay open until a test answers, refuses or calls
 * them off. `open` gains an entry when a request starts and never loses one, so its size counts
 * all that were sent, ended ones included. The loading message and `isHeld` are shared state, so
 * each batch has to finish before the next test.
 */
import { expect, test, vi } from 'vitest'
import { loadingOverlay } from '@/core/messages/loading'
import { isHeld, stopWaiting, untilCalledOff } from '@/core/navigation/waiting/holding'
import { sendEach } from './sendEach'

/** Requests that end when the test says so, or when they are called off. */
function slowService() {
  const open = new Map<number, { answer: () => void; refuse: () => void }>()
  const send = (item: number) =>
    new Promise<string>((resolve, reject) => {
      const refuse = () => reject(new Error(`${item} failed`))
      const forget = untilCalledOff(refuse)
      open.set(item, { answer: () => (forget(), resolve(`${item} saved`)), refuse: () => (forget(), refuse()) })
    })
  return { open, send }
}

const numbers = Array.from({ length: 20 }, (_, number) => number)

test('a batch shows how far it is, and goes on past a refused item', async () => {
  const { open, send } = slowService()
  const batch = sendEach(numbers, 'Sending', send)
  expect([isHeld.value, loadingOverlay.message, open.size]).toEqual([true, 'Sending: 0 of 20', 6])
  open.get(1)!.refuse()
  // A refusal counts as answered, and the free place goes to item 6: the seventh entry.
  await vi.waitFor(() => expect([loadingOverlay.message, open.size]).toEqual(['Sending: 1 of 20', 7]))
  for (const number of numbers) {
    // Items from 6 on start only when an earlier one ends.
    await vi.waitFor(() => expect(open.has(number)).toBe(true))
    open.get(number)!.answer()
  }

  const { ended, unsent } = await batch
  expect(ended.map(({ item }) => item)).toEqual(numbers)
  expect(ended.filter((one) => 'failure' in one)).toEqual([{ item: 1, failure: new Error('1 failed') }])
  expect([unsent, isHeld.value]).toEqual([[], false])
})

test('"Stop Waiting" ends it after the part that is under way', async () => {
  const { open, send } = slowService()
  const batch = sendEach(numbers, 'Sending', send)
  open.get(0)!.answer()
  await vi.waitFor(() => expect(open.size).toBe(7))
  stopWaiting()

  const { ended, unsent } = await batch
  // Item 0 was answered and item 6 took its place, so items 1 to 6 were under way and fail.
  expect(ended.map((one) => 'result' in one)).toEqual([true, false, false, false, false, false, false])
  expect(unsent).toEqual(numbers.slice(7))
  expect([open.size, isHeld.value]).toEqual([7, false])
})

test('nothing to send ends at once', async () => {
  expect(await sendEach([], 'Sending', vi.fn())).toEqual({ ended: [], unsent: [] })
})
