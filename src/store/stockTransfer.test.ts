/*
 * Runs the loading of the group's stores against the demo services, through the whole store, so
 * that every module's handler of a shared mutation takes part. The cases cover the sorted list, a
 * session store without its group, the two errors and the fallback to the current store.
 */
import { expect, it, vi } from 'vitest'
import type { StoreRecord } from '@/core/records'
import { Storage } from '@/core/storage'
import { useDemo } from '@/testing/demo'
import { commit, dispatch, getters } from './store'

const demo = useDemo()

it('lists the stores of the group by name, for the transfer screens and the session alike', async () => {
  const stores = await dispatch('getAllStores')
  expect(stores.map(({ StoreName }) => StoreName)).toEqual(['Mulonga Fresh Cairo Road', 'Mulonga Fresh Kabwata', 'Mulonga Fresh Ndola', 'Mulonga Head Office'])
  expect(getters.getStores).toEqual(stores)
  // The root's copy is waited for, while the getter above is compared at once.
  await vi.waitFor(() => expect(getters.getAllStores).toEqual(stores))
})

it('completes a store that came without its group', async () => {
  const { Group: _group, mainCustomerID: _main, ...bare } = (await Storage.getCurrentStore())!
  // Without a group the action has to look the store up by its database first.
  await Storage.setCurrentStore(bare as StoreRecord)
  expect(await dispatch('getAllStores')).toHaveLength(4)
  expect(await Storage.getCurrentStore()).toMatchObject({ Group: 'MULONGA', mainCustomerID: 4100 })
})

it('says what is missing when the group stays unknown', async () => {
  const { Group: _group, ...bare } = (await Storage.getCurrentStore())!
  await Storage.setCurrentStore(bare as StoreRecord)
  // The failed lookup is only logged, so the caller gets the message about the group, not the 500.
  demo.controls.behave({ path: 'stores/getByDb', status: 500 })
  await expect(dispatch('getAllStores')).rejects.toThrow('Missing store group. Please select a store and try again.')
  await Storage.setCurrentStore(null)
  await expect(dispatch('getAllStores')).rejects.toThrow('No store is selected. Open Back Office from a store session and try again.')
})

it('falls back to the current store when no list is kept', async () => {
  localStorage.removeItem('preferences.allStores')
  commit('setAllStores')
  await vi.waitFor(() => expect(getters.getStores.map(({ StoreDB }) => StoreDB)).toEqual(['mulonga_cairo']))
})
