/*
 * Checks the safe actions by their effect on the demo's balances, by the queries they send and by
 * the documents they open. Most balances are read back through `getSafeDetails`, so a move or a
 * close is judged by what a screen would show afterwards. `period.range` is shared by the whole
 * app, and tests that depend on it set it themselves before they dispatch.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { period } from '@/core/values/period'
import { useDemo } from '@/testing/demo'
import { dispatch, getters, store } from '@/store/store'

const demo = useDemo()

beforeEach(() => {
  store.forgetStore()
})

const balance = async (id: number) => (await dispatch('getSafeDetails', id)).balance

// Both actions take the same form, so they must have the same effect on the two accounts.
it.each(['moveMoneyBetweenAccounts', 'moveMoneyBetweenFranchise'] as const)(
  'moves money with its fee, and fails when the move is refused: %s',
  async (action) => {
    const move = {
      from: 'Main Safe',
      to: 'Petty Cash',
      amount: '100',
      transactionFee: 5,
      reason: 'Change',
      date: '2026-03-05 14:07:00',
    }
    const before = [await balance(1001), await balance(1002)]
    await dispatch(action, move)
    // The sender bears the fee: 100 + 5 = 105 leaves Main Safe and 100 reaches Petty Cash. The
    // amount is text on purpose, as a form may give it.
    expect([await balance(1001), await balance(1002)]).toEqual(
      [before[0]! - 105, before[1]! + 100].map((amount) => expect.closeTo(amount)),
    )
    await expect(dispatch(action, { ...move, to: 'Nowhere' })).rejects.toThrow('no account called Nowhere')
  },
)

it('reads the figures of a safe that come as text with thousands', async () => {
  demo.controls.behave({
    path: /getSafeDetails/,
    reply: { chartName: 'Dollars', balance: '12,000.50', moneyIN: '1,000', moneyOUT: null, symbol: '$' },
  })
  // Text with thousands becomes a number and null becomes 0, so screens can calculate with all
  // three figures.
  expect(await dispatch('getSafeDetails', 1001)).toMatchObject({ balance: 12000.5, moneyIN: 1000, moneyOUT: 0 })
})

it('sends money to another branch, which finds it in its own account', async () => {
  const details = async () => (await dispatch('getTransactionParties', { chartID: 1101 })).length
  // Wide enough to take in a move booked at whatever time the test runs, since the parties are
  // read for the shared period.
  period.range = { from: '2000-01-01', to: '2100-01-01' }
  const before = await details()
  await dispatch('moveMoneyBetweenFranchises', {
    fromStoreDB: 'mulonga_kabwata',
    toStoreDB: 'mulonga_cairo',
    fromChartId: 1101,
    toChartId: 1101,
    amount: 700,
    reason: 'Rent',
    user: 'Chanda',
  })
  expect(await details()).toBe(before + 1)
})

it('lists the accounts of the tab chosen last, however late the other tabs answer', async () => {
  // Holds back only the first reply, so the CASH list arrives after the BANK list and has to be
  // dropped.
  demo.controls.behave({ path: 'getSafeByType', delay: 60, times: 1 })
  await Promise.all([
    dispatch('getSafesByTpe', { type: 'CASH', archive: false }),
    dispatch('getSafesByTpe', { type: 'BANK', archive: false }),
  ])
  expect(getters.getSafes.map(({ ChartName }) => ChartName)).toContain('Bank Account')
  // Without a type the action falls back on the one in the state, which the BANK call set last.
  await dispatch('getSafesByTpe', { archive: false })
  expect(demo.controls.requests('getSafeByType').at(-1)!.query).toEqual({ type: 'BANK', archive: 'false' })
})

it('asks for the shared period and leaves it as it is', async () => {
  period.range = { from: '2026-03-01', to: '2026-03-09' }
  // The cast lets a stray `from` in. `readMovements` picks its fields by name, so 1999 never
  // reaches the query, and a missing `debit` is sent as 0.
  await dispatch('getSafeTransactions', { closed: false, chartID: 1001, from: '1999-01-01' } as never)
  expect(demo.controls.requests('getSafeTransactions')[0]!.query).toEqual({
    from: '2026-03-01',
    to: '2026-03-09',
    closed: 'false',
    debit: '0',
    chartID: '1001',
  })
  expect(period.range).toEqual({ from: '2026-03-01', to: '2026-03-09' })
})

it('books what was counted too little when a safe is closed', async () => {
  const expected = await balance(1002)
  // Counts 12.5 less than expected. The safe then takes the counted amount as its balance, and the
  // shortage shows as a negative close total.
  await dispatch('closeSafe', { chart_id: 1002, amount: expected - 12.5 })
  expect(await balance(1002)).toBeCloseTo(expected - 12.5)
  expect(await dispatch('getSafeCloseTotal', 'Petty Cash')).toBe(-12.5)
})

it('lets an account be closed for the first time', async () => {
  // Both an empty reply and a literal null stand for an account without earlier closes, and have
  // to read as 0.
  for (const reply of ['', 'null']) {
    demo.controls.behave({ path: 'SafeClose/getTotal', reply })
    expect(await dispatch('getSafeCloseTotal', 'Petty Cash')).toBe(0)
  }
})

it('opens every printed document at its own service', async () => {
  // Keeps windows from opening and records the addresses instead.
  const opened = vi.spyOn(window, 'open').mockReturnValue(null)
  period.range = { from: '2026-03-01', to: '2026-03-09' }
  await dispatch('printGRV', 12)
  await dispatch('printGRVDB', { storeDB: 'mulonga_ndola', grvNumber: 12 })
  await dispatch('printPurchaseOrder', 7)
  await dispatch('printSupplierStatement', 'S&S 1')
  await dispatch('printPDFSupplierStatement', 'S001')
  await dispatch('exportConsignmentDataBySupplier', 'S012')
  await dispatch('safeCloseReport', 'Main Safe')
  const addresses = opened.mock.calls.map(([url]) => String(url).replace('http://localhost/demo/', ''))
  // The employee is named only in the `PrintApi` addresses, the period only in those of reports
  // over a range. "S&S 1" shows that an id is encoded: a bare & would cut it off.
  expect(addresses).toEqual([
    'main/PrintApi/creditor/mulonga_cairo/printGrv?id=12&User=Chanda',
    'main/PrintApi/creditor/mulonga_ndola/printGrv?id=12&User=Chanda',
    'main/PrintApi/creditor/mulonga_cairo/printPurchaseOrder?id=7&User=Chanda',
    'company/QorvSoftPosOnline/api/supplier/ExportStatement/mulonga_cairo?id=S%26S+1',
    'company/QorvSoftPosOnline/api/PDFReport/SupLedger/S001/mulonga_cairo?from=2026-03-01&to=2026-03-09',
    'company/QorvSoftPosOnline/api/supplier/ExportConsignmentStats/mulonga_cairo?from=2026-03-01&to=2026-03-09&id=S012',
    'company/QorvSoftPosOnline/api/SafeClose/exportReport/mulonga_cairo?from=2026-03-01&to=2026-03-09&safeName=Main+Safe',
  ])
  // Then requests the addresses from the demo itself, with 12 and 7 swapped for the ids 4201 and
  // 1801, to prove that each leads to a document. The made-up supplier S&S is left out.
  for (const address of addresses.filter((text) => !text.includes('S%26S')))
    expect(
      (await demo.app.request(`/demo/${address.replace('id=12', 'id=4201').replace('id=7', 'id=1801')}`)).status,
    ).toBe(200)
})
