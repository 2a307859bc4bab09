/*
 * Checks which return addresses createPaymentLink hands to the gateway when the client runs in the
 * desktop shell, and that it refuses when no public address is set.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { settings } from '@/core/requests/settings'
import { commit, dispatch } from '@/store/store'
import { Storage } from '@/core/storage/storage'
import { useDemo } from '@/testing/demo'
import { createPaymentLink } from './requests'

const demo = useDemo()
const payment = { amount: 50, Service_Description: 'Cake', reason: 'Deposit' }

// The partner's user and branch are read from the store's getters, and createPaymentLink throws
// without them, so the session is filled before each test.
beforeEach(async () => {
  const [store, employee] = await Promise.all([Storage.getCurrentStore(), Storage.getCurrentUser()])
  commit('setCurrentStore', store)
  commit('setCurrentUser', employee)
  await dispatch('fetchStoreDetails')
  await dispatch('fetchpettycashinfo', { Username: employee!.id, StoreDB: store!.StoreDB })
  // With this global the host no longer counts as a browser, so the address comes from the
  // settings and not from location.origin.
  vi.stubGlobal('shellBridge', {})
})
afterEach(() => vi.unstubAllGlobals())

it('sends the payer of a link from the desktop shell back to the public site', async () => {
  settings.publicWebAddress = 'office.shop.example/'
  await createPaymentLink(payment)
  expect(demo.controls.requests('CreateTransaction')[0]!.body).toMatchObject({
    Sucess_Url: 'https://office.shop.example/payment-completed',
    Cancel_Url: 'https://office.shop.example/payment-cancelled',
  })
})

it('makes no link there that would strand its payer', async () => {
  settings.publicWebAddress = ''
  await expect(createPaymentLink(payment)).rejects.toThrow('not set up')
  expect(demo.controls.requests('step1')).toEqual([])
})
