/*
 * Checks how held work ends: by itself, by one or two presses of "Stop Waiting", and after a lost
 * answer, when the shown data is read again first. The steps, the requests and `shownLoads` belong
 * to the module, so each test ends its work and takes out its reads.
 */
import { expect, test, vi } from 'vitest'
import { markStale, hold, isHeld, shownLoads, stopWaiting, untilCalledOff, waitForUser } from './holding'

test('"Stop Waiting" leaves alone what nobody waits for, unless the work joined it', async () => {
  const synchronisation = vi.fn()
  // Registered while nothing is held, so the first stop passes it over in favour of `save`; once
  // no request of the work is left, the second stop reaches it.
  untilCalledOff(synchronisation)
  await hold(() => {
    const save = vi.fn()
    const forget = untilCalledOff(save)
    stopWaiting()
    expect([save, synchronisation].map(({ mock }) => mock.calls.length)).toEqual([1, 0])
    forget()
    stopWaiting()
    expect(synchronisation).toHaveBeenCalledOnce()
  })
})

test('whoever presses "Stop Waiting" once more is kept by nothing, whatever the work waits for', async () => {
  const sleeping = new Promise<void>(() => {})
  const work = hold(() => hold(() => sleeping))
  stopWaiting()
  expect(isHeld.value).toBe(true)
  // The first press only marked both steps as stopped, as there was no request to call off. This
  // one rejects the inner `hold`, and its error ends the outer one too.
  stopWaiting()
  await expect(work).rejects.toThrow('You stopped waiting')
  expect(isHeld.value).toBe(false)
})

test('after a lost answer the screen is read again once, also below the message that tells of it', async () => {
  const read = vi.fn(async () => {})
  shownLoads.add(read)
  let close = () => {}
  await hold(async () => {
    await hold(markStale)
    expect(read).not.toHaveBeenCalled()
    // Lies above the outer work and stays open; only a step below would make that work an inner
    // one and put off the reading.
    close = waitForUser()
  })
  expect(read).toHaveBeenCalledOnce()
  close()
  shownLoads.delete(read)
})

test('after a lost answer nothing can be pressed until everything has been read again', async () => {
  const answers: (() => void)[] = []
  const reads = [1, 2].map(() => () => new Promise<void>((resolve) => answers.push(resolve)))
  reads.forEach((read) => shownLoads.add(read))
  const work = hold(markStale)
  for (const place of [0, 1]) {
    await vi.waitFor(() => expect(answers).toHaveLength(2))
    expect(isHeld.value).toBe(true)
    answers[place]!()
  }
  await work
  expect(isHeld.value).toBe(false)
  reads.forEach((read) => shownLoads.delete(read))
})

test('what a broken line kept from being read is read with the next press, which does not wait for it', async () => {
  const [fine, broken] = [vi.fn(async () => true), vi.fn<() => Promise<boolean>>(async () => false)]
  for (const read of [fine, broken]) shownLoads.add(read)
  await hold(markStale)
  // Its first answer was false, so the next `hold` reads it again, and it alone. A promise that
  // never settles would block that `hold` if it waited.
  broken.mockReturnValueOnce(new Promise(() => {}))
  expect(await hold(() => 'opened')).toBe('opened')
  expect([fine, broken].map(({ mock }) => mock.calls.length)).toEqual([1, 2])
  for (const read of [fine, broken]) shownLoads.delete(read)
})
