/*
 * Drives the stock actions against the demo back end, checking that a created item can be found in
 * several ways and that only the newest successful search fills the shared list.
 */
import { expect, test } from 'vitest'
import { useDemo } from '@/testing/demo'
import { newStockItem } from './stockItem'
import { dispatch, getters } from './store'

const demo = useDemo()

test('what is created is found by search, by its code and in the list that other screens read', async () => {
  // The code holds a percent sign, a blank and a slash, so `getItemByPLU` finds it only if it is
  // encoded in the path.
  await dispatch('addStockItem', { ...newStockItem(), PLU: '50% OFF/2', Description: 'Clearance Box', Department: 'Groceries' })
  expect(demo.controls.requests('createItem')[0]!.query).toEqual({ user: 'Chanda' })

  expect(await dispatch('getItemByPLU', '50% OFF/2')).toMatchObject({ Description: 'Clearance Box' })
  expect(await dispatch('miniSearchStock', 'clearance')).toHaveLength(1)
  const found = await dispatch('getAllStock', { Description: 'clearance', limit: 50, OrderBy: ['Description asc'] })
  expect(found.map(({ PLU }) => PLU)).toEqual(['50% OFF/2'])
  expect(getters.getStock).toEqual(found)
})

test('a slow older search does not replace the list of a newer one, and a failed one leaves it', async () => {
  // Only the first search is slow, so the one for soap answers before it.
  demo.controls.behave({ path: 'StockSearch', delay: 60, times: 1 })
  const [, newer] = await Promise.all([dispatch('getAllStock', { Description: 'rice' }), dispatch('getAllStock', { Description: 'soap' })])
  expect(getters.getStock).toEqual(newer)

  // The search rejects before its commit, so the earlier rows stay.
  demo.controls.behave({ path: 'StockSearch', status: 500 })
  await expect(dispatch('getAllStock', { Description: 'rice' })).rejects.toThrow()
  expect(getters.getStock).toEqual(newer)
})
