/*
 * Checks the settings actions through the shared store against the demo service, mostly by writing
 * with one action and reading back with another or from storage. Where the outcome depends on a
 * refusal or a special reply, the test sets that up before it dispatches.
 */
import { describe, expect, it } from 'vitest'
import type { StoreRecord } from '@/core/storage/records'
import { Storage } from '@/core/storage/storage'
import { asCurrent } from '@/testing/current'
import { useDemo } from '@/testing/demo'
import { registrationDetails } from '@/store/session/root'
import { commit, dispatch, getters } from '@/store/store'

describe('settings', () => {
  const demo = useDemo()

  it('are saved when the service took them, whatever the account service says then', async () => {
    // With the account login refused, the new name has to come from what the save itself writes to
    // the stored records.
    demo.controls.behave({ path: 'mobileUser/login', status: 401 })
    await dispatch(
      'saveBasicSettings',
      asCurrent({
        storeReference: 'Cairo Road',
        invoiceMessage: 'Come again',
        printLogo: false,
      }),
    )
    expect((await Storage.getCurrentStore())?.StoreName).toBe('Cairo Road')
    // The store is entered again from this list.
    expect((await Storage.getAllStores())?.map(({ StoreName }) => StoreName)).toContain('Cairo Road')
    // The fields come back under other names: `invoiceMessage` as `Message`, and `printLogo:
    // false` as `LogoPrintReceipt: 0`.
    expect(await dispatch('getOnlineSettings')).toMatchObject({ Message: 'Come again', LogoPrintReceipt: 0 })
  })

  it('leave the store its name when none is given', async () => {
    // An empty reference is falsy, so the save goes through but the renaming is skipped.
    await dispatch('saveBasicSettings', asCurrent({ storeReference: '' }))
    expect((await Storage.getCurrentStore())?.StoreName).toBe('Mulonga Fresh Cairo Road')
  })

  it('take a logo as it was chosen', async () => {
    await dispatch('setStoreLogo', { file: new File(['new'], 'logo.png', { type: 'image/png' }) })
    // The file is sent as form data and read back as Base64 text, here `bmV3`.
    expect(await dispatch('getStoreLogo')).toBe(btoa('new'))
  })

  it('limit offline hours for a known head office only', async () => {
    // The action rejects before it posts, hence no request. This must run before the commit below
    // sets the id.
    await expect(dispatch('saveMaxOfflineHours', 4)).rejects.toThrow('Missing mainCustomerId')
    expect(demo.controls.requests('max-offline-hours')).toHaveLength(0)
    commit('setMainCustomerID', 4100)
    await dispatch('saveMaxOfflineHours', '4')
    expect(demo.controls.requests('max-offline-hours')[0]?.body).toEqual({ mainCustomerId: 4100, hours: 4 })
  })

  // The second row makes the request itself fail, so `labelApi` has to find the same message in
  // the failed reply.
  it.each([
    ['in a reply', {}],
    ['in a failure', { status: 404 }],
  ])('have no label fields when the service says so %s', async (_, how) => {
    demo.controls.behave({ path: 'getAllLabelFields', reply: { message: 'LabelFields not found' }, ...how })
    expect(await dispatch('labelApi')).toBeNull()
  })

  it.each([
    [{ sapIntegrated: 'Y' }, true],
    [{ SAP: 0 }, false],
    [null, false],
  ])('tell from the store %j whether it is linked to SAP', (flags, isRegistered) => {
    // The flags are spread last, over a record without any. Spreading null adds nothing, so that
    // row tests a store with no flag at all.
    commit('setCurrentStore', { StoreDB: 'mulonga_cairo', StoreName: '', CustomerID: 1, ...flags } as StoreRecord)
    expect(getters.isCurrentStoreSapRegistered).toBe(isRegistered)
  })

  it('open a store that the account then finds', async () => {
    await dispatch('saveBasicSettings', asCurrent({ storeName: 'Mulonga Fresh Foods Ltd' }))
    // `mainCustomerID` goes into the address, while the other fields form the body.
    const { id, StoreDB } = await dispatch('addStoreToCustomer', {
      storeName: 'Chelston Foods Ltd',
      storeReference: 'Mulonga Fresh Chelston',
      queryParams: { mainCustomerID: 4100 },
    })
    expect(id).toBeTruthy()
    // `storeName` is found again as the registered `CustomerName`, `storeReference` as the
    // `StoreName` in the group's list.
    expect(await registrationDetails(StoreDB)).toMatchObject({ CustomerName: 'Chelston Foods Ltd' })
    expect((await dispatch('getFranchiseStoresByGroup')).map(({ StoreName }) => StoreName)).toContain(
      'Mulonga Fresh Chelston',
    )
  })
})
