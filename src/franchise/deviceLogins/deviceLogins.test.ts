/*
 * Checks the query built from a filter and the records read from differently shaped replies.
 */
import { expect, it } from 'vitest'
import { queryOf, recordsIn } from './deviceLogins'

it.each([
  ['', 100],
  [5000, 1000],
  [0, 1],
] as const)('a limit of "%s" goes out as %s, and empty filters not at all', (limit, sent) => {
  expect(queryOf({ deviceId: '', status: '', from: '2026-01-05', to: '', limit })).toEqual({
    limit: sent,
    from: '2026-01-05',
  })
})

// A payload that can't be parsed counts as empty, yet the status beside it is kept; a list under
// `items` isn't looked for.
it.each([
  [[{ deviceId: '', device_id: 'a', logged_in_at: 'then' }], [{ deviceId: 'a', loggedInAt: 'then' }]],
  [{ records: [{ payload: '{"deviceID":"b","email":"e"}' }] }, [{ deviceId: 'b', email: 'e' }]],
  [{ data: [{ payload: '{broken', loginStatus: 'LOGGED_IN' }] }, [{ deviceId: '', status: 'LOGGED_IN' }]],
  [{ items: [{ deviceId: 'c' }] }, []],
])('reads %j', (reply, records) => {
  expect(recordsIn(reply)).toMatchObject(records)
})
