/*
 * Drives the ERP modules through the store's own dispatch, commit and getters, against a demo
 * backend whose controls set replies and record what was requested. The first group follows a key
 * from its look-up to the lists fetched with it, including sharing, ageing and changes of store or
 * key. The second group covers the synchronisation runs and the request built for Sage. Tests
 * begin with a forgotten store, so those that need a key fetch or commit it first.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { Storage } from '@/core/storage/storage'
import type { StoreRecord } from '@/core/storage/records'
import { useDemo } from '@/testing/demo'
import { buildSageSyncRequest } from './erpSync'
import { commit, dispatch, getters, store } from '@/store/store'

const demo = useDemo()
/**
 * Cuts each recorded request down to key, body and query, so that one toEqual on the array checks
 * content, order and number of requests together. The header is looked up in lower case.
 */
const sent = (path: string) =>
  demo.controls.requests(path).map(({ headers, body, query }) => ({ key: headers['x-api-key'], body, query }))

// The store is shared by the tests of this file; without the reset a key or list loaded by one
// would still be there for the next.
beforeEach(() => {
  store.forgetStore()
  // Silences the console, because runs log their result, their failure or a missing key as part of
  // normal work.
  for (const level of ['warn', 'error', 'info'] as const) vi.spyOn(console, level).mockReturnValue()
})

describe('the line to an ERP system', () => {
  it('stands for stores that are registered', async () => {
    // Without a key the action answers with an empty list instead of failing, and the next check
    // proves that no request went out for it.
    expect(await dispatch('integrations/sap/fetchAdapterItems')).toEqual([])
    expect(demo.controls.requests('qorvsapapi')).toHaveLength(0)

    await dispatch('integrations/sap/fetchSapApiKey')
    // The query given to the action goes through to the adapter, where the number 3 arrives as the
    // text '3'.
    const [item] = await dispatch('integrations/sap/fetchAdapterItems', { $top: 3 })
    expect([getters['integrations/sap/isSapIntegrated'], getters.isCurrentStoreSapRegistered]).toEqual([true, true])
    expect(getters['integrations/sap/sapItemsMap'][String(item!.itemCode)]).toEqual(item)
    expect(sent('qorvsapapi/items')).toEqual([{ key: 'sap-mulonga_cairo', body: null, query: { $top: '3' } }])
  })

  // An empty `apikey` falls through to `apiKey`. A record without either, an empty body and a 404
  // all mean that the store is not registered, so the action answers null and does not reject.
  it.each([
    [{ apiKey: 'b' }, 'b'],
    [{ apikey: '', apiKey: 'b' }, 'b'],
    [{}, null],
    ['', null],
    [404, null],
  ])('reads the key in %j', async (reply, key) => {
    demo.controls.behave({ path: 'checkSapRegistration', ...(reply === 404 ? { status: 404 } : { reply }) })
    expect(await dispatch('integrations/sap/fetchSapApiKey')).toBe(key)
  })

  // Both calls of a pair start before either has an answer, so the second has to join the request
  // under way. The key comes first, since the lists are not asked for without one.
  it('asks once for those who ask at the same moment', async () => {
    await Promise.all([1, 2].map(() => dispatch('integrations/sap/fetchSapApiKey')))
    await Promise.all([1, 2].map(() => dispatch('integrations/sap/fetchAdapterItemsIfNeeded')))
    expect([sent('checkSapRegistration').length, sent('qorvsapapi/items').length]).toEqual([1, 1])
  })

  it('takes neither a failed look-up for "not registered" nor a refusal for an empty list', async () => {
    await dispatch('integrations/sap/fetchSapApiKey')
    // A 503 says nothing about the registration, unlike the 404 above: the look-up rejects and the
    // key held from before stays.
    demo.controls.behave({ path: 'checkSapRegistration', status: 503 })
    await expect(dispatch('integrations/sap/fetchSapApiKey')).rejects.toThrow('temporarily unavailable')
    expect(getters['integrations/sap/isSapIntegrated']).toBe(true)

    // Here the refusal stands in the body only. Taking it for a list would show a store without
    // items.
    demo.controls.behave({ path: 'qorvsapapi/items', reply: { success: false, message: 'SAP is offline' } })
    await expect(dispatch('integrations/sap/fetchAdapterItems')).rejects.toThrow('SAP is offline')
  })

  it('reads a list that comes bare or in a record, but no text in its place', async () => {
    await dispatch('integrations/sap/fetchSapApiKey')
    const itemsOf = (reply: unknown) => {
      // With `times: 1` a reply serves a single request, so each call of `itemsOf` sees only the
      // reply it has set itself.
      demo.controls.behave({ path: 'qorvsapapi/items', reply, times: 1 })
      return dispatch('integrations/sap/fetchAdapterItems')
    }
    const items = [{ ItemCode: 'A1' }]
    // An empty record counts as an empty list, but a text such as a login message must reject, or
    // it would pass for "no items".
    expect([await itemsOf(items), await itemsOf({ items }), await itemsOf({})]).toEqual([items, items, []])
    await expect(itemsOf('Session expired')).rejects.toThrow('could not be read')
  })

  it('never takes the key of a store that was left meanwhile', async () => {
    // The look-up takes 20 ms and the store changes after 5 ms, so the reply for Cairo arrives
    // when Ndola is current. The key must not make Ndola look integrated.
    demo.controls.behave({ path: 'checkSapRegistration/mulonga_cairo', delay: 20 })
    const late = dispatch('integrations/sap/fetchSapApiKey')
    await new Promise((done) => setTimeout(done, 5))
    await Storage.setCurrentStore({ StoreDB: 'mulonga_ndola', StoreName: 'Ndola', CustomerID: 4103 } as StoreRecord)
    await late
    expect(getters['integrations/sap/isSapIntegrated']).toBe(false)
  })

  it('drops its lists with the key that they came through', async () => {
    commit('integrations/sap/SET_SAP_API_KEY', 'sap-mulonga_cairo')
    // The request leaves with the first key, and the key is replaced before the answer is in. The
    // caller still gets the rows, but they are not kept, as they belong to the former key.
    const late = dispatch('integrations/sap/fetchAdapterDebtors')
    commit('integrations/sap/SET_SAP_API_KEY', 'other')
    expect((await late).length).toBeGreaterThan(0)
    expect(getters['integrations/sap/sapDebtors']).toEqual([])
  })

  it('asks again after five minutes, and keeps the list when that fails', async () => {
    // Only Date is faked. Real timers keep running, so replies that wait on them can still arrive.
    vi.useFakeTimers({ now: 1_000_000, toFake: ['Date'] })
    await dispatch('integrations/sap/fetchSapApiKey')
    await dispatch('integrations/sap/fetchAdapterItemsIfNeeded')
    // 1,300,000 − 1,000,000 is 300,000 ms, exactly five minutes, and the list still counts as
    // fresh. One millisecond later it is asked for again.
    vi.setSystemTime(1_300_000)
    await dispatch('integrations/sap/fetchAdapterItemsIfNeeded')
    expect(sent('qorvsapapi/items')).toHaveLength(1)

    vi.setSystemTime(1_300_001)
    demo.controls.behave({ path: 'qorvsapapi/items', status: 500 })
    await expect(dispatch('integrations/sap/fetchAdapterItemsIfNeeded')).rejects.toThrow('500')
    vi.useRealTimers()
    expect(getters['integrations/sap/sapItems'].length).toBeGreaterThan(0)
  })

  it('brings Sage 300 customers into one form and drops those without a code', async () => {
    // The first row has no limit field, so its Balance of 12 is used. The second has an empty code
    // and takes Id 7, while its limit of 0 stands against a Balance of 5. The third has no code in
    // any field and is dropped.
    commit('integrations/sage300/SET_SAGE300_CUSTOMERS', [
      { CardCode: 'C1', CardName: 'Ana', Cell: '0977', Balance: 12 },
      { customerCode: '', Id: 7, name: 'Ben', creditLimit: 0, Balance: 5 },
      { customerName: 'Nobody' },
    ])
    expect(getters['integrations/sage300/sage300Customers']).toEqual([
      { customerCode: 'C1', customerName: 'Ana', contact: '', phone: '0977', creditLimit: 12 },
      { customerCode: '7', customerName: 'Ben', contact: '', phone: '', creditLimit: 0 },
    ])
    // JavaScript puts integer-like keys first, hence '7' before 'C1' although the rows came the
    // other way round.
    expect(Object.keys(getters['integrations/sage300/sage300CustomersMap'])).toEqual(['7', 'C1'])
  })
})

describe('a synchronisation', () => {
  it('with SAP sends what it was given, keeps its result, and has the stock settings marked anew', async () => {
    await dispatch('integrations/sap/fetchSapApiKey')
    const result = await dispatch('integrations/sapSync/syncDebtors')
    // A request given by the caller replaces the default as a whole, so no `pageSize` is added to
    // it.
    await dispatch('integrations/sapSync/syncItems', { mode: 'full' })
    expect(sent('qorvsapapi/sync').map(({ body }) => body)).toEqual([
      { mode: 'incremental', pageSize: 100_000 },
      { mode: 'full' },
    ])
    expect(getters['integrations/sapSync/lastSummaries']).toMatchObject({ debtors: result, stockQty: null })
    expect(demo.controls.requests('reTickFuelStockSettings')).toHaveLength(2)
  })

  it('with SAP fails without a key; Sage answers that it is not there', async () => {
    // No key was fetched, so the run throws before it reaches the adapter. The re-tick is still
    // called, and its own 500 must neither replace that error nor leave `syncing` set.
    demo.controls.behave({ path: 'reTickFuelStockSettings', status: 500 })
    await expect(dispatch('integrations/sapSync/syncStockQty')).rejects.toThrow(
      'SAP adapter not integrated for this store.',
    )
    expect([getters['integrations/sapSync/syncing'], demo.controls.requests('reTickFuelStockSettings').length]).toEqual(
      [false, 1],
    )
    expect(await dispatch('integrations/sageSync/syncItems')).toEqual({
      success: false,
      message: 'SAGE not integrated',
    })
    expect(await dispatch('integrations/sage300Sync/syncCustomers')).toEqual({
      success: false,
      message: 'Sage 300 not integrated',
    })
  })

  it('with Sage and Sage 300 goes through one key to two adapters', async () => {
    await dispatch('integrations/sage/fetchSageApiKey', 'mulonga_kabwata')
    await dispatch('integrations/sage300/fetchSage300ApiKey', 'mulonga_kabwata')
    // Sets 'incremental' for Sage and nothing for Sage 300, which gives `fullSync` false and true.
    // Dates and batch sizes that were not given are missing from the bodies.
    expect(await dispatch('integrations/sageSync/syncItems', { mode: 'incremental' })).toHaveProperty('processed')
    await dispatch('integrations/sage300Sync/syncCustomers')
    expect([...sent('sage-adapter/sync/items'), ...sent('qorvsageapi/sync/customers')]).toEqual([
      { key: 'sage-mulonga_kabwata', body: { fullSync: false, dryRun: false }, query: {} },
      { key: 'sage-mulonga_kabwata', body: { fullSync: true, dryRun: false }, query: {} },
    ])
    // The error has to carry the reply's data along, so that a caller can read how far the run
    // under way has come.
    demo.controls.behave({ path: 'sync/items', status: 409, reply: { message: 'A run is under way', processed: 4 } })
    await expect(dispatch('integrations/sageSync/syncItems')).rejects.toMatchObject({
      response: { data: { processed: 4 } },
    })
  })

  // A `fullSync` of null counts as given and becomes false, even against mode 'full'. A
  // `batchSize` of 0 gives way to the `pageSize` of 500, and the text 'true' does not switch
  // `dryRun` on.
  it.each([
    [{}, { fullSync: true, dryRun: false }],
    [{ mode: 'INCREMENTAL' }, { fullSync: false, dryRun: false }],
    [
      { mode: 'full', fullSync: null },
      { fullSync: false, dryRun: false },
    ],
    [
      { updatedSince: 'b', fromDate: 'a', pageSize: 500, batchSize: 0, dryRun: 'true' },
      { fullSync: true, fromDate: 'a', batchSize: 500, dryRun: false },
    ],
  ])('asks Sage with %j', (options, request) => {
    expect(JSON.parse(JSON.stringify(buildSageSyncRequest(options)))).toEqual(request)
  })
})
