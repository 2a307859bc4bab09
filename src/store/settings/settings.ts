import { storeDB } from '@/core/storage/currentSession'
import { failedReply, titled } from '@/core/failures/errorHandler'
import { isSettingOn } from '@/core/values/flags'
import { isRecord } from '@/core/values/shapes'
import {
  backOffice,
  findRecord,
  franchise,
  franchiseSpring,
  get,
  onlineSales,
  post,
  subscription,
} from '@/core/requests/http'
import type { Current } from '@/core/kit/record/record'
import type { StoreRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { goTo } from '@/core/navigation/router'
import { Storage } from '@/core/storage/storage'
import { readStore } from '@/core/storage/storeRecords'
import type { Context } from '@/store/store'

/** The settings form. Its fields are the service's own; the shop's internal name is the one that matters here. */
export interface BasicSettings {
  /** Whose settings they are, where they aren't the current store's. It isn't sent along. */
  database?: string
  storeReference?: string | null
  [field: string]: unknown
}

/** How the store's tills sell. Flags arrive in every form, and some under two names. */
export interface OnlineSettingsRecord {
  /** Tax number. */
  vatNumber?: string | null
  /** Kind of receipt printer. */
  posType?: string
  AllowBelowZero?: unknown
  checkDigit?: unknown
  SeperateLine?: unknown
  LogoPrintReceipt?: unknown
  printLogo?: unknown
  PrintDoubleInv?: unknown
  printDoubleInv?: unknown
  AllowOfflineInvoicing?: unknown
  allowOfflineInvoicing?: unknown
  HideNextSale?: unknown
  hideNextSale?: unknown
  PriceExclTourismLevy?: unknown
  priceExclTourismLevy?: unknown
  IncludeSorvantaInAnalytics?: unknown
  includeSorvantaInAnalytics?: unknown
  /** Months. */
  laybyDuration?: number | null
  laybyTerms?: string | null
  /** Printed on invoices. */
  Message?: string | null
}

/** A field of the store's own label layout. */
export interface LabelLayoutField {
  id?: number | string
  type: string
  size: number
  x: number
  y: number
}

/** A new password for the store's user at the payments partner. */
export interface PartnerPasswordReset {
  username: string
  password: string
  confirmPassword: string
  reset_code: string
}

/** A further store of the head-office customer; `queryParams` names the owner and isn't sent along. */
export interface NewStoreForm {
  queryParams: { mainCustomerID: number | string }
  storeName?: string
  storeReference?: string
  email?: string
  [field: string]: unknown
}

interface ErpStanding {
  getCurrentStore: StoreRecord | null
  'integrations/sap/isSapIntegrated': boolean
  'integrations/sage/isSageIntegrated': boolean
}

/** The names under which services have marked a store as linked to SAP, and to Sage. */
const sapFlags = [
  'isSapRegistered',
  'sapRegistered',
  'IsSapRegistered',
  'sapIntegration',
  'sapIntegrated',
  'isSapIntegrated',
  'hasSap',
  'HasSap',
  'SAP',
  'sap',
]
const sageFlags = [
  'isSageRegistered',
  'sageRegistered',
  'IsSageRegistered',
  'sageIntegration',
  'sageIntegrated',
  'isSageIntegrated',
  'hasSage',
  'HasSage',
  'SAGE',
  'sage',
]

/** What the settings screens read and write: the store's rules, logo and labels, and its place under head office. */
export const settingsModule = defineModule({
  state: () => ({}),

  getters: {
    isCurrentStoreSapRegistered: (_: object, getters: ErpStanding): boolean =>
      getters['integrations/sap/isSapIntegrated'] || hasFlag(getters.getCurrentStore, sapFlags),
    isCurrentStoreSageRegistered: (_: object, getters: ErpStanding): boolean =>
      getters['integrations/sage/isSageIntegrated'] || hasFlag(getters.getCurrentStore, sageFlags),
  },

  actions: {
    /** Of the current store, unless a database is named. An empty reply has empty fields. */
    async getOnlineSettings(_: Context<object>, database?: string): Promise<OnlineSettingsRecord> {
      const address = onlineSales`settings/${database ?? (await storeDB())}/Online`
      return (await findRecord<OnlineSettingsRecord>(address)) ?? {}
    },
    /** The save is complete once the service accepts it. The store's new name is then refreshed in the background. */
    async saveBasicSettings(
      { commit, dispatch }: Context<object>,
      { database, ...form }: Current<BasicSettings>,
    ): Promise<void> {
      const saved = database ?? (await storeDB())
      await titled(post(franchiseSpring`settings/${saved}/saveBasicSettings`, form), 'Could not Save Settings')
      if (form.storeReference) await rename(commit, saved, form.storeReference)
      void dispatch('silentRefreshStores', { force: true })
    },
    /** Base64 text, with or without a data prefix. */
    async getStoreLogo(_: Context<object>): Promise<string> {
      return get(franchiseSpring`settings/${await storeDB()}/getLogo`)
    },
    async setStoreLogo(_: Context<object>, { file }: { file: File }): Promise<void> {
      const form = new FormData()
      form.append('file', file)
      await titled(post(franchiseSpring`settings/${await storeDB()}/addLogo`, form), 'Could not Set Logo')
    },
    async saveMaxOfflineHours({ getters }: Context<object>, hours: number | string): Promise<void> {
      const title = 'Could not save Max Offline Hours'
      const mainCustomerId = getters.getMainCustomerID
      if (!mainCustomerId)
        return titled(Promise.reject<never>(new Error('Missing mainCustomerId: cannot save Max Offline Hours.')), title)
      await titled(
        post(onlineSales`admin/systemsettings/max-offline-hours`, { mainCustomerId, hours: Number(hours) }),
        title,
      )
    },

    /** A list or a record: nobody reads more from it than that it came. */
    async labelApi2(_: Context<object>): Promise<unknown> {
      return get(backOffice`labels/${await storeDB()}/getLabelSetup`)
    },
    /** Nothing comes back for a store without a layout of its own, which the service tells in one of two ways. */
    async labelApi({ commit }: Context<object>): Promise<LabelLayoutField[] | null> {
      const fields = get<LabelLayoutField[]>(backOffice`labels/${await storeDB()}/getAllLabelFields`)
      const found = await fields.catch((failure) =>
        hasNoLayout(failedReply(failure)) ? null : Promise.reject(failure),
      )
      if (!found || hasNoLayout(found)) return null
      if (!Array.isArray(found)) throw new Error('The label layout could not be read.')
      commit('DROP_LISTED_OVERRIDES', found)
      return found
    },
    async auditVAT(_: Context<object>, period: { from: string; to: string }): Promise<void> {
      await get(onlineSales`invoice/${await storeDB()}/auditVATInvoices`, { query: period, as: 'write' })
    },

    /** Returns the created store, with its `id`. */
    async addStoreToCustomer(
      { dispatch }: Context<object>,
      { queryParams, ...form }: NewStoreForm,
    ): Promise<StoreRecord> {
      const { mainCustomerID } = queryParams
      const created = await post<StoreRecord>(
        subscription`customerUpdate/addStoreWithSubscription/${mainCustomerID}`,
        form,
      )
      // Whoever creates a store enters it next.
      void dispatch('silentRefreshStores', { force: true })
      return created
    },
    async requestPasswordReset(_: Context<object>, username: string): Promise<void> {
      await post(franchise`SetTrellanUser/${username}/forgotPasswordRequest`, { username })
    },
    async resetPassword(_: Context<object>, reset: PartnerPasswordReset): Promise<void> {
      await post(franchise`SetTrellanUser/${reset.username}/resetPassword`, reset)
      await goTo({ name: 'login' })
    },
  },
})

/** The account's list can't always be refreshed, and whoever enters a store takes its name from there. */
async function rename(commit: Context<object>['commit'], database: string, StoreName: string): Promise<void> {
  const renamed = (store: StoreRecord) => (readStore(store).StoreDB === database ? { ...store, StoreName } : store)
  const [current, all] = await Promise.all([Storage.getCurrentStore(), Storage.getAllStores()])
  if (current) commit('setCurrentStore', renamed(current))
  if (all) commit('setAllStores', all.map(renamed))
}

function hasFlag(store: StoreRecord | null, names: string[]): boolean {
  const record = { ...store } as Record<string, unknown>
  return names.some((name) => isSettingOn(record[name]))
}

const hasNoLayout = (reply: unknown) => isRecord(reply) && reply.message === 'LabelFields not found'
