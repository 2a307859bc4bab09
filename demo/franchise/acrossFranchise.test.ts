/*
 * Checks how far a new customer or supplier spreads, by saving one of each through the app's store
 * and counting them in every branch of the demo world.
 */
import { expect, it } from 'vitest'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { purchasesOf } from '../purchasing/purchases.data.ts'
import { accountsOf } from '../sales/customerAccounts.data.ts'

const demo = useDemo()

// Counts follow the order of `world.stores`, so the store in use has to be the first of four.
it.each([
  ['every branch', true, [1, 1, 1, 1]],
  ['its own store only', false, [1, 0, 0, 0]],
])('a new customer or supplier stands in %s', async (_, isForAll, counts) => {
  await dispatch('createDebtor', { Name: 'Lusaka Hotels', isFranchise: isForAll })
  await dispatch('createSupplier', { SupplierName: 'Kafue Packaging', franchiseSupplier: isForAll })
  const stores = [...demo.world.stores.values()]
  expect(stores.map((store) => accountsOf(store).customers.where({ Name: 'Lusaka Hotels' }).length)).toEqual(counts)
  expect(stores.map((store) => purchasesOf(store).suppliers.where({ SupplierName: 'Kafue Packaging' }).length)).toEqual(
    counts,
  )
})
