import { useLoad } from '@/core/kit/load'
import { useRecord, type Current } from '@/core/kit/record/record'
import type { StoreRecord } from '@/core/storage/records'
import { isVatRegistered } from '@/shared/tax/vatRegistration'
import type { BasicSettings } from '@/store/settings/settings'
import { dispatch } from '@/store/store'
import { basicSettingsOf, type BasicSettingsRecord } from './basicSettings'
import { readSettingsSources } from './requests'

type Store = Pick<StoreRecord, 'StoreDB' | 'StoreName'>

/**
 * The basic settings of any store of the account, for a form. The current store stays what it is. Where a screen saves
 * more than these, it says how they are sent.
 *
 *     const { settings } = useBasicSettings(() => branch)
 *     <LoadFailure :load="settings" /> <form v-if="settings.isLoaded"> <v-text-field v-model="settings.draft.storeName" />
 */
export function useBasicSettings(
  findStore: () => Store | Promise<Store>,
  send = (settings: Current<BasicSettings & BasicSettingsRecord>) => dispatch('saveBasicSettings', settings),
) {
  let database = ''

  const settings = useRecord({
    async read() {
      const { StoreDB, StoreName } = await findStore()
      const record = basicSettingsOf(await readSettingsSources(StoreDB), StoreName)
      if (!settings.isLoaded) void vat.run(record.tpin)
      else if (record.tpin !== settings.value.tpin) vat.isLoaded = false
      database = StoreDB
      return record
    },
    save: async (record) => send({ ...record, hasVat: await requireVat(record.tpin), database }),
    labels: { storeReference: 'Internal Shop Reference', contact: 'Phone Number' },
  })

  /** Whether the store is registered for VAT. The form doesn't wait for it, the save does. */
  const vat = useLoad(async (tpin: string) => Boolean(tpin) && isVatRegistered(tpin), false)

  /** Asks the revenue authority again where it hasn't answered, and fails when it still doesn't. */
  async function requireVat(tpin: string): Promise<boolean> {
    if (!vat.isLoaded) await vat.run(tpin)
    if (vat.isLoaded) return vat.value
    throw new Error(`The VAT registration could not be checked, so nothing was saved. ${vat.failure}`, {
      cause: vat.failure,
    })
  }

  return { settings, vat }
}
