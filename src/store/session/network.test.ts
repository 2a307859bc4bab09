/*
 * Checks that the network state follows window events in a browser and the plugin's listener on a
 * phone, with the plugin replaced by a fake.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { dispatch, getters } from '@/store/store'

/**
 * Holds the callback that the module registered last, so a test can play a change of network.
 */
let tell: (status: object) => void = () => undefined
const remove = vi.fn(async () => undefined)
vi.mock('@capacitor/network', () => ({
  Network: {
    getStatus: async () => ({ connected: true, connectionType: 'cellular' }),
    addListener: async (_: string, take: typeof tell) => {
      tell = take
      return { remove }
    },
  },
}))
afterEach(() => delete window.Capacitor)

const status = () => [getters['network/getIsOnline'], getters['network/getConnectionType']]

it("follows the browser's events", async () => {
  await dispatch('network/initNetworkMonitoring')
  window.dispatchEvent(new Event('offline'))
  expect(status()).toEqual([false, null])
  window.dispatchEvent(new Event('online'))
  expect(status()).toEqual([true, null])
})

it('follows the phone, once', async () => {
  window.Capacitor = { isNativePlatform: () => true, getPlatform: () => 'android' }
  await dispatch('network/initNetworkMonitoring')
  expect(status()).toEqual([true, 'cellular'])
  await dispatch('network/initNetworkMonitoring')
  // The first start had no listener to remove; the second removes the one from the first, so there
  // is never a pair.
  expect(remove).toHaveBeenCalledTimes(1)
  tell({ connected: true, connectionType: 'wifi' })
  expect(status()).toEqual([true, 'wifi'])
  await dispatch('network/stopNetworkMonitoring')
  expect(remove).toHaveBeenCalledTimes(2)
})
