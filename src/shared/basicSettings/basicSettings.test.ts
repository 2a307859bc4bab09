/*
 * Checks how basic settings are read from their sources and saved for a branch. The first table
 * covers the plain conversion; the rest opens the form against the demo service, changes what the
 * service answers, saves, and looks at the request that went out. A save reads everything again
 * first, which is why answers changed after opening matter.
 */
import { describe, expect, it } from 'vitest'
import { Storage } from '@/core/storage/storage'
import { useDemo } from '@/testing/demo'
import { basicSettingsOf, type SettingsSources } from './basicSettings'
import { readCurrentStore } from './requests'
import { useBasicSettings } from './useBasicSettings'

// The first name that is neither null nor undefined decides, even when it says no:
// LogoPrintReceipt 'N' beats printLogo true. SeperateLine and checkDigit take the number 1 but not
// the text '1', and AllowBelowZero passes through as it came. An empty vatNumber gives way to the
// number in Addr3.
it.each<[Partial<SettingsSources>, object]>([
  [{ online: { SeperateLine: true, checkDigit: '1' } }, { useSeperateLine: false, checkDigit: false }],
  [{ online: { SeperateLine: 1, checkDigit: 1 } }, { useSeperateLine: true, checkDigit: true }],
  [{ online: { LogoPrintReceipt: 'N', printLogo: true } }, { printLogo: false }],
  [
    { online: { printLogo: 'y', PrintDoubleInv: 'True', hideNextSale: 'TRUE' } },
    { printLogo: true, printDoubleInv: false, hideNextSale: true },
  ],
  [{ online: { priceExclTourismLevy: 0, PriceExclTourismLevy: 1 } }, { priceExclTourismLevy: false }],
  [{ online: { AllowBelowZero: 'Y' } }, { allowBelowZero: 'Y' }],
  [{ online: { vatNumber: '' }, registration: { Addr3: 'TPIN : 1002' } }, { tpin: '1002' }],
  [{ online: { vatNumber: '2005' }, registration: { Addr3: 'TPIN: 1002' } }, { tpin: '2005' }],
])('reads %j as %j', (sources, settings) => {
  const nothing = { registration: {}, online: {}, system: {}, gateEntry: false }
  expect(basicSettingsOf({ ...nothing, ...sources }, 'Shop')).toMatchObject(settings)
})

describe('the settings of a branch', () => {
  const { controls } = useDemo()
  // Waits for the first load, so that whatever a test changes afterwards counts as somebody else's
  // change.
  const open = async () => {
    const form = useBasicSettings(() => ({ StoreDB: 'mulonga_ndola', StoreName: 'Ndola' }))
    await form.settings.run()
    return form
  }

  it('are saved whole in its own database, and the current store keeps its name', async () => {
    await (await open()).settings.save()
    const [saved] = controls.requests('mulonga_ndola/saveBasicSettings')
    // basicSettingsOf builds 23 fields, and a save replaces them all, so a missing one would be
    // lost for the store.
    expect(Object.keys(saved!.body as object)).toHaveLength(23)
    expect(saved!.body).toMatchObject({ storeReference: 'Ndola', gateEntry: true, hasVat: true, maxOfflineHours: 8 })
    // Ndola was saved while Cairo Road is the current store, whose stored name must not become the
    // branch's.
    expect((await Storage.getCurrentStore())?.StoreName).toBe('Mulonga Fresh Cairo Road')
  })

  it('keep what somebody else has changed since they were opened', async () => {
    const { settings } = await open()
    settings.draft.invoiceMessage = 'Typed here'
    // Message comes back as it was opened, so the typed text is the only change to it and wins.
    // The other two differ from what was opened but weren't touched in the form, so the service's
    // values win.
    controls.behave({
      path: /mulonga_ndola\/Online$/,
      reply: { AllowBelowZero: 'N', Message: settings.value.invoiceMessage, laybyDuration: 7 },
    })
    await settings.save()
    const [saved] = controls.requests('mulonga_ndola/saveBasicSettings')
    expect(saved!.body).toMatchObject({ allowBelowZero: 'N', laybyDuration: 7, invoiceMessage: 'Typed here' })
  })

  it('keep the reference that somebody else has given the store since they were opened', async () => {
    // The form calls the function at each read, so the save sees the name assigned below.
    let StoreName = 'Ndola'
    const { settings } = useBasicSettings(() => ({ StoreDB: 'mulonga_ndola', StoreName }))
    await settings.run()
    settings.draft.invoiceMessage = 'Typed here'
    StoreName = 'Ndola Main'
    await settings.save()
    const [saved] = controls.requests('mulonga_ndola/saveBasicSettings')
    expect(saved!.body).toMatchObject({ storeReference: 'Ndola Main', invoiceMessage: 'Typed here' })
  })

  it('keep the name that head office has given the current store since it was entered', async () => {
    controls.behave({ path: 'stores/getByDb', reply: { StoreDB: 'mulonga_cairo', StoreName: 'Cairo Main' } })
    const { settings } = useBasicSettings(readCurrentStore)
    await settings.run()
    await settings.save()
    expect(controls.requests('mulonga_cairo/saveBasicSettings')[0]!.body).toMatchObject({
      storeReference: 'Cairo Main',
    })
    // Saving the current store also brings its stored name up to date.
    expect((await Storage.getCurrentStore())?.StoreName).toBe('Cairo Main')
  })

  it('go out with the VAT flag of the tax number that is stored by then', async () => {
    const { settings, vat } = await open()
    // Opening doesn't wait for the VAT check. Once it has answered true, the false below can only
    // come from a second check, made because the save reads another TPIN.
    await expect.poll(() => vat.value).toBe(true)
    controls.behave({ path: /mulonga_ndola\/Online$/, reply: { vatNumber: '9999999999' } })
    controls.behave({ path: 'TPIN/9999999999', reply: { tpin: '9999999999', taxPayerName: 'Mulonga', taxTypes: [] } })
    await settings.save()
    const [saved] = controls.requests('mulonga_ndola/saveBasicSettings')
    expect(saved!.body).toMatchObject({ tpin: '9999999999', hasVat: false })
  })

  // The first four are the sources that are read together; the last is the VAT check, which fails
  // the save only after they have been read.
  it.each(['getRegistrationDetails', '/Online$', 'systemsetting/', 'checkGateEntrySetting', 'TPIN/'])(
    'are not saved while %s fails',
    async (path) => {
      controls.behave({ path: new RegExp(path), breaks: true })
      // Opening itself must not throw here: the failure has to come from the save.
      await expect((await open()).settings.save()).rejects.toThrow()
      expect(controls.requests('saveBasicSettings')).toEqual([])
    },
  )
})
