/*
 * Checks the dashboards of invoice postings against the demo backend: what is asked, what is kept,
 * and what happens to failed, empty or late answers. The actions are awaited without a catch,
 * because they answer with a reason instead of rejecting; failures are therefore read from the
 * `error` getter.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { useDemo } from '@/testing/demo'
import { dispatch, getters, store } from '@/store/store'

const demo = useDemo()
const db = 'mulonga_cairo'
beforeEach(() => {
  store.forgetStore()
  vi.spyOn(console, 'warn').mockReturnValue()
})

it('shows how the posting to SAP goes, and every attempt of one invoice', async () => {
  await dispatch('integrations/sap/fetchSapApiKey')
  // The empty `from` must not reach the service; the query checked at the end of this test holds
  // `db` alone.
  await dispatch('sapInvoices-dashboard/fetchSummary', { db, from: '' })
  await dispatch('sapInvoices-dashboard/fetchRecent', { db, status: 'FAILED' })
  await dispatch('sapInvoices-dashboard/fetchTimeSeries', { db })
  await dispatch('sapInvoices-dashboard/fetchRetryStats', { db })
  await dispatch('sapInvoices-dashboard/fetchStatusBreakdown', { db })
  await dispatch('sapInvoices-dashboard/fetchTopErrors', { db })

  const monitor = 'sapInvoices-dashboard'
  const [failed] = getters[`${monitor}/recent`]
  await dispatch(`${monitor}/fetchAttempts`, { db, invoiceNumber: failed!.invoiceNumber })
  expect(getters[`${monitor}/attemptsFor`](failed!.invoiceNumber)).toContainEqual(failed)
  expect(getters[`${monitor}/attemptsFor`]('none')).toEqual([])
  // The totals of the buckets have to add up to the attempts in the summary, as both count the
  // same log.
  expect(getters[`${monitor}/timeSeries`].reduce((sum, { total }) => sum + total, 0)).toBe(
    getters[`${monitor}/summary`]?.totalAttempts,
  )
  expect([getters[`${monitor}/error`], getters[`${monitor}/loading`]]).toEqual([null, false])

  // The path matches the requests of the other reports as well. The summary was asked for first,
  // so it is the first one.
  const [summary] = demo.controls.requests('dashboard/invoices')
  expect([summary?.query, summary?.headers['x-api-key']]).toEqual([{ db }, 'sap-mulonga_cairo'])
})

it('names the system in the order that the service reads, and no key where none is held', async () => {
  await dispatch('sage300Invoices-dashboard/fetchRecent', { db, from: '2026-01-01', status: 'PENDING' })
  const [request] = demo.controls.requests('dashboard/invoices/recent')
  // Comparing entries instead of the object makes the order count, which toEqual would ignore
  // between objects. The limit of 50 is the default.
  expect(Object.entries(request!.query)).toEqual([
    ['db', db],
    ['limit', '50'],
    ['provider', 'sage300'],
    ['from', '2026-01-01'],
    ['status', 'PENDING'],
  ])
  expect(request!.headers).not.toHaveProperty('x-api-key')
})

// Three failures: an error status, a refusal in the body, and a record where a list was expected.
it.each([
  [{ status: 500, reply: { message: 'The log is locked' } }, 'The log is locked'],
  [{ reply: { success: false, message: 'The log is locked' } }, 'The log is locked'],
  [{ reply: { rows: 3 } }, 'The service sent an answer that could not be read.'],
])('keeps what it has when it is answered with %j, and says why', async (answer, reason) => {
  // Loads a good list first, so that there is something that the failing answer could wrongly
  // replace.
  await dispatch('sapInvoices-dashboard/fetchRecent', { db })
  const before = getters['sapInvoices-dashboard/recent']
  demo.controls.behave({ path: 'recent', ...answer })
  await dispatch('sapInvoices-dashboard/fetchRecent', { db })
  expect(getters['sapInvoices-dashboard/error']).toBe(reason)
  expect(getters['sapInvoices-dashboard/recent']).toEqual(before)
})

// A list is loaded beforehand here too, so the empty result shows that the reply replaced it and
// was not taken for a failure.
it.each(['', {}])('takes %j for an empty log', async (reply) => {
  await dispatch('sapInvoices-dashboard/fetchRecent', { db })
  demo.controls.behave({ path: 'recent', reply })
  await dispatch('sapInvoices-dashboard/fetchRecent', { db })
  expect(getters['sapInvoices-dashboard/recent']).toEqual([])
})

it('shows the newest answer, not the slowest', async () => {
  // Only the first request is held back, for 20 ms. The second starts after 5 ms, and the first is
  // still awaited, so its late reply has had its chance to overwrite the newer list.
  demo.controls.behave({ path: 'recent', delay: 20, reply: [{ invoiceNumber: 'old' }], times: 1 })
  const slow = dispatch('sapInvoices-dashboard/fetchRecent', { db })
  await new Promise((done) => setTimeout(done, 5))
  await dispatch('sapInvoices-dashboard/fetchRecent', { db, limit: 1 })
  await slow
  expect(getters['sapInvoices-dashboard/recent'][0]?.invoiceNumber).not.toBe('old')
})
