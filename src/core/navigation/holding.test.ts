/*
 * Checks which callbacks `stopWaiting` runs: one registered inside `hold` runs at the first call,
 * one registered before `hold` only once the inner one is forgotten.
 */
import { expect, test, vi } from 'vitest'
import { hold, stopWaiting, untilCalledOff } from './holding'

test('"Stop Waiting" leaves alone what nobody waits for, unless the work joined it', async () => {
  const synchronisation = vi.fn()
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
