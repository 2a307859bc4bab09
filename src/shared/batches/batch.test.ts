/*
 * Drives a batch whose requests are answered by hand, to pin its progress, its summary and the
 * sending again of a failed entry.
 */
import { expect, test, vi } from 'vitest'
import { Batch } from './batch'

test('every request leaves at once, and the summary waits for the last', async () => {
  const answers: Record<string, { resolve: (result: number) => void; reject: (failure: Error) => void }> = {}
  const onEnded = vi.fn()
  const send = (item: string) => new Promise<number>((resolve, reject) => (answers[item] = { resolve, reject }))
  const batch = new Batch(['a', 'b', 'c'], send, onEnded)
  batch.start()
  expect(batch.having('running')).toHaveLength(3)

  answers.c!.reject(new Error('Refused'))
  // A refusal counts as completed too: one of three is 33, two are 67.
  await vi.waitFor(() => expect(batch.percent).toBe(33))
  answers.a!.resolve(1)
  await vi.waitFor(() => expect(batch.percent).toBe(67))
  expect(onEnded).not.toHaveBeenCalled()
  answers.b!.resolve(2)
  await vi.waitFor(() => expect(onEnded).toHaveBeenCalledOnce())
  expect(onEnded.mock.lastCall![0]).toMatchObject({
    succeeded: [{ result: 1 }, { result: 2 }],
    failed: [{ item: 'c' }],
  })

  // Running again takes c out of the completed, from 3 to 2. The request is sent before run first
  // waits, so answers.c already belongs to the new one.
  void batch.run(batch.entries[2]!)
  expect(batch.completed).toBe(2)
  answers.c!.resolve(3)
  await batch.ended()
  expect(onEnded).toHaveBeenCalledTimes(2)
  expect(onEnded.mock.lastCall![0].failed).toEqual([])
})
