/*
 * Checks what runJob makes of replies and failures, and how the stored log is read and trimmed.
 * The jobs are stubs whose start settles at once, so no request is sent.
 */
import { expect, it } from 'vitest'
import { stored } from '@/core/storage/stored'
import { addToLog, readLog, runJob } from './syncLog'

const answering = (reply: unknown) => runJob('sage', { kind: 'items', start: async () => reply }, 'full')

// Where the run itself counts 0, its parts are summed: 5 + 3 processed and 5 + 2 saved give 7/8,
// and 87.5 percent rounds to 88. An empty reply had nothing to do and counts as complete, but 0
// processed with 2 failed stays at 0. A refused reply without counts is logged as one failure.
it.each([
  [{ processed: 10, saved: 8, failed: 2 }, '8/10, failed 2', 'Completed with errors', 80],
  [{ totalCount: 4, successCount: 4 }, '4/4, failed 0', 'Success', 100],
  [
    {
      processed: 0,
      details: [
        { count: 5, saved: 5 },
        { processed: 3, saved: 2 },
      ],
    },
    '7/8, failed 0',
    'Success',
    88,
  ],
  ['', '0/0, failed 0', 'Success', 100],
  [{ processed: 0, failed: 2 }, '0/0, failed 2', 'Completed with errors', 0],
  [{ success: false, message: 'SAGE not integrated' }, '0/0, failed 1', 'Error', 0],
])('logs the reply %j', async (reply, counts, status, progress) => {
  expect(await answering(reply)).toMatchObject({ title: `items sync (full) - saved ${counts}`, status, progress })
})

// The counts come from the body of the failed response: 1 of 4 is 25 percent. It names no failed
// count, so the error itself counts as 1. The title has a long dash for sap and a hyphen for the
// other systems.
it('logs how far a failed run came, and why it ended', async () => {
  const failure = { response: { status: 401, data: { message: 'The key has expired', processed: 4, saved: 1 } } }
  expect(await runJob('sap', { kind: 'debtors', start: () => Promise.reject(failure) }, 'incremental')).toMatchObject({
    title: 'debtors sync (incremental) — saved 1/4, failed 1',
    status: 'Error',
    progress: 25,
    errorMessage: 'The key has expired',
  })
})

it('starts anew from a log that is none, and keeps the newest twenty', async () => {
  // Valid JSON but no array, so readLog answers with an empty list.
  stored.syncLog('sage').set('{"not":"a list"}')
  expect(readLog('sage')).toEqual([])
  // With 100 processed, the progress equals the number of the run. The newest entry stands first,
  // so runs 25 down to 6 remain.
  for (let run = 1; run <= 25; run++) addToLog('sage', await answering({ processed: 100, saved: run }))
  const log = readLog('sage')
  expect([log.length, log[0]?.progress, log.at(-1)?.progress]).toEqual([20, 25, 6])
})
