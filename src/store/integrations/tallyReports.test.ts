/*
 * Runs the Tally downloads through the real store against the demo service. The tests check the
 * files, the addresses and queries that were sent, and the state left behind by a failure.
 */
import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { dispatch, getters } from '@/store/store'

const demo = useDemo()
const params = { from: '2020-01-01', to: '2100-01-01' }

it('downloads every accounting export', async () => {
  const files = await Promise.all(
    getters['tallyReports/tallyCatalog'].map((def) => dispatch('tallyReports/downloadTallyReport', { def, params })),
  )
  expect(files.every(({ size }) => size > 1000)).toBe(true)
  // The downloads start together, and the requests are expected in catalogue order. Without a
  // refund in the parameters none is sent.
  expect(demo.controls.requests('tally/').map(({ path, query }) => [path.split('/').pop(), query])).toEqual(
    ['sales', 'purchases', 'customerReceipts', 'contraEntries', 'supplierPayments', 'expenses'].map((name) => [
      name,
      params,
    ]),
  )
})

// Only true and the text 'true' count as yes here; a refund that is present but undefined still
// goes out as 'false'.
it.each([
  [true, 'true'],
  ['true', 'true'],
  ['yes', 'false'],
  [undefined, 'false'],
])('asks for returns when %j is chosen', async (refund, sent) => {
  const [def] = getters['tallyReports/tallyCatalog']
  await dispatch('tallyReports/downloadTallyReport', { def: def!, params: { ...params, refund, DB: 'mulonga_ndola' } })
  // The chosen store shows up twice: in the path, in place of the current store, and in the query.
  expect(demo.controls.requests('tally/mulonga_ndola/sales')[0]?.query).toEqual({
    ...params,
    refund: sent,
    DB: 'mulonga_ndola',
  })
})

it("tells the service's own words, and fails", async () => {
  demo.controls.behave({ path: 'tally/', status: 400, reply: { message: 'The period is too long' } })
  const [def] = getters['tallyReports/tallyCatalog']
  // Waiting for the rejection first ensures that the loading flag has been reset before it is
  // read.
  await expect(dispatch('tallyReports/downloadTallyReport', { def: def!, params })).rejects.toThrow()
  expect([getters['tallyReports/tallyError'], getters['tallyReports/tallyLoading']]).toEqual([
    'The period is too long',
    false,
  ])
})
