/*
 * Runs useAccounts against searches held in memory, to pin which balances the rows show while
 * searches and balance checks overlap, and in what order accounts of several currencies stand.
 */
import { expect, test, vi } from 'vitest'
import { commit } from '@/store/store'
import { useAccounts } from './accounts'

test('checked balances replace those of their own search only', async () => {
  // Parks each balance request with its resolver, so that the second can be answered before the
  // first.
  const checks: { ids: unknown[]; answer: (balances: { id: string; balance: number | null }[]) => void }[] = []
  const accounts = useAccounts({
    // The blank code checks that a row without an id is listed but never asked about.
    search: async (orderBy) => ['A', 'B', ''].map((code) => ({ code, orderBy, Balance: 1 })),
    sortedBy: 'Name',
    idOf: ({ code }) => code,
    balances: (ids) => new Promise((answer) => checks.push({ ids, answer })),
  })
  await accounts.load.run()
  await accounts.sort({ key: 'Balance', descending: true })
  await vi.waitFor(() => expect(checks.map(({ ids }) => ids.join())).toEqual(['A,B', 'A,B']))

  // No balance is not a balance of 0.
  checks[1]!.answer([
    { id: 'A', balance: 0 },
    { id: 'B', balance: null },
  ])
  // The late answer belongs to the search before the sort, so its 99 must not reach B.
  checks[0]!.answer([{ id: 'B', balance: 99 }])
  await vi.waitFor(() => expect(accounts.check.isBusy).toBe(false))
  // A takes the 0, while B's null leaves the 1 that the search brought.
  expect(accounts.rows.map(({ Balance }) => Balance)).toEqual([0, 1, 1])
  expect(accounts.rows[0]!.orderBy).toBe('Balance desc')

  await accounts.load.run()
  expect(accounts.rows[0]!.Balance).toBe(1)
})

test('sorted by balance, a debt in dollars stands where its worth puts it', async () => {
  // $ 735.22 at 26.4 is worth about K 19,410, far above K 1,381.50, though its bare figure is
  // smaller.
  commit('setStoreCurrencies', [
    { id: 1, Symbol: 'K', Rate: 1, Base: true, Name: 'Kwacha' },
    { id: 2, Symbol: '$', Rate: 26.4, Base: false, Name: 'US Dollar' },
  ])
  const accounts = useAccounts({
    search: async () => [
      { Balance: 417.5, Symbol: 'K' },
      { Balance: 735.22, Symbol: '$' },
      { Balance: 1381.5, Symbol: 'K' },
    ],
    sortedBy: 'Name',
    idOf: ({ Balance }) => Balance,
  })
  const order = async (descending: boolean) => {
    await accounts.sort({ key: 'Balance', descending })
    return accounts.rows.map(({ Balance }) => Balance)
  }
  expect([await order(false), await order(true)]).toEqual([
    [417.5, 1381.5, 735.22],
    [735.22, 1381.5, 417.5],
  ])
})
