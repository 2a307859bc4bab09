import { withFailurePrefix } from '@/core/failures/failurePrefix'
import { useDraft, useLoad } from '@/core/kit/load'
import type { StoreRecord } from '@/core/storage/records'
import { isVatRegistered } from '@/shared/tax/vatRegistration'
import { dispatch } from '@/store/store'
import { basicSettingsOf, type BasicSettingsRecord } from './basicSettings'
import { readSettingsSources } from './requests'

type Store = Pick<StoreRecord, 'StoreDB' | 'StoreName'>

/**
 * The basic settings of any store of the account, for a form. The current store stays what it is.
 *
 *     const { load, form, readAgain, save } = useBasicSettings(() => branch)
 *     <LoadFailure :load="load" /> <form v-if="load.isLoaded"> <v-text-field v-model="form.draft.storeName" />
 */
export function useBasicSettings(findStore: () => Store | Promise<Store>) {
  const form = useDraft({} as BasicSettingsRecord)

  /** Its value is the store. */
  const load = useLoad<Store | null>(
    async () => {
      const store = await findStore()
      form.take(basicSettingsOf(await readSettingsSources(store.StoreDB), store.StoreName))
      void vat.run(form.draft.tpin)
      return store
    },
    null,
    { isEdited: true },
  )

  /** Whether the store is registered for VAT. The form doesn't wait for it, the save does. */
  const vat = useLoad(async (tpin: string) => Boolean(tpin) && isVatRegistered(tpin), false)

  /** Asks the revenue authority again where it hasn't answered, and fails when it still doesn't. */
  async function requireVat(): Promise<boolean> {
    if (!vat.isLoaded) await vat.run(form.draft.tpin)
    if (vat.isLoaded) return vat.value
    throw new Error(`The VAT registration could not be checked, so nothing was saved. ${vat.failure}`, {
      cause: vat.failure,
    })
  }

  /** Comes before a save: the form goes out whole, and others may have changed some of the settings since it was opened. */
  async function readAgain(): Promise<void> {
    const { tpin } = form.draft
    const sources = await withFailurePrefix(
      'The settings could not be read again, so nothing was saved.',
      readSettingsSources(load.value!.StoreDB),
    )
    form.renew(basicSettingsOf(sources, form.original.storeReference))
    if (form.draft.tpin !== tpin) vat.isLoaded = false
  }

  /** Saves the whole form, with the fields that only the caller's screen has. */
  async function save(further: Record<string, unknown> = {}): Promise<void> {
    if (!load.value) throw new Error('The settings have not loaded, so nothing was saved.')
    await dispatch('saveBasicSettings', {
      ...form.draft,
      hasVat: await requireVat(),
      ...further,
      database: load.value.StoreDB,
    })
    form.take(form.draft)
  }

  return { load, form, vat, requireVat, readAgain, save }
}
