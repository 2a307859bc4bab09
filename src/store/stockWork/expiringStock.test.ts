/*
 * Checks the loading of expiring batches against the demo services: the query sent, the rows and
 * counts that result, a store whose services keep no batches, and two requests that overlap.
 */
import { expect, test } from 'vitest'
import { useDemo } from '@/testing/demo'
import { commit, dispatch, getters } from '@/store/store'

const demo = useDemo()

test('batches arrive as one row each, with the counts that the bell shows', async () => {
  const reply = await dispatch('fetchExpiringBatches', { search: '', supplier: null })
  // The empty search and the null supplier are left out, and the default page size is filled in.
  expect(demo.controls.requests('admin/batches')[0]!.query).toEqual({ pageSize: '200' })
  expect(getters.getExpiringBatches[0]).toMatchObject({
    plu: expect.any(String),
    productName: expect.any(String),
    daysToExpiry: expect.any(Number),
  })
  expect(reply).toMatchObject({ overview: getters.getExpiryOverview })
  expect(getters.getTotalExpiryAlertCount).toBe(
    getters.getExpiredCount + getters.getExpiring7Count + getters.getExpiring30Count,
  )
  expect(getters.hasExpiryAlerts).toBe(true)
  expect(getters.getExpiringStockLoading).toBe(false)
})

test('a store without batches has an empty list, and its counts stay', async () => {
  commit('setExpiryOverview', { expired: 2 })
  await dispatch('fetchExpiringBatches')
  const counts = getters.getExpiryOverview
  // The 9 in this reply must not reach the state, because an overview is ignored when the schema
  // isn't ready.
  demo.controls.behave({
    path: 'admin/batches',
    reply: { schemaReady: false, schemaMessage: 'Not yet', overview: { expired: 9 } },
  })
  await dispatch('fetchExpiringBatches')
  expect(getters.getExpiringBatches).toEqual([])
  expect(getters.getExpiryOverview).toEqual(counts)
})

test('a reply that comes too late does not replace a newer one', async () => {
  // Only the first request is held back, so its full list arrives after the empty answer to the
  // second.
  demo.controls.behave({ path: 'admin/batches', delay: 60, times: 1 })
  await Promise.all([dispatch('fetchExpiringBatches'), dispatch('fetchExpiringBatches', { search: 'no such item' })])
  expect(getters.getExpiringBatches).toEqual([])
})
