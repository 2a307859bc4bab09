import { openDocument } from '@/core/navigation/documents'
import { stored } from '@/core/storage/stored'
import { currentHost } from '@/core/hosts/host'
import { orFailureNotice } from '@/core/failures/errorHandler'
import { storeDB } from '@/core/storage/currentSession'
import { toFormValue } from '@/core/values/dates'
import { franchise, get, getList, printing, put, withQuery } from '@/core/requests/http'
import { showWarning } from '@/core/messages/messages'
import {
  hideLoading,
  isLoading,
  loadingOverlay,
  resetLoading,
  setLoadingMessage,
  showLoading,
} from '@/core/messages/loading'
import type { MobileUserRecord, StoreRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import { persisted } from '@/store/persisted'
import type { OnlineSettingsRecord } from '@/store/settings/settings'
import type { Context } from '@/store/store'

/** A store's registration: `Addr3` holds its tax number behind "TPIN:". */
export interface StoreRegistrationDetails {
  CustomerName: string
  Cell: string
  Addr1: string
  Addr2: string
  Addr3: string
}

interface State {
  isUpdateAvailable: boolean
  allStores: StoreRecord[]
  newLocalId: unknown
  currentStore: StoreRecord | null
  /** Null until the service has said it. */
  isSmartInvoicing: boolean | null
  mainCustomerID: number | string | null
}

const keepStores = persisted(Storage.setAllStores, Storage.getAllStores)
const keepStore = persisted(Storage.setCurrentStore, Storage.getCurrentStore)

/** The root state of the session: the account's stores, the current one, and the loading overlay. */
export const rootModule = defineModule({
  lifetime: 'page',
  state: (): State => ({
    isUpdateAvailable: false,
    allStores: [],
    newLocalId: null,
    currentStore: null,
    isSmartInvoicing: null,
    mainCustomerID: stored.mainCustomerID.get(),
  }),

  getters: {
    getNewStoreLocalId: (state: State) => state.newLocalId,
    getUpdateAvailability: (state: State) => state.isUpdateAvailable,
    getSmartInvoicingStatus: (state: State) => state.isSmartInvoicing ?? false,
    isSmartInvoicingKnown: (state: State) => state.isSmartInvoicing !== null,
    getLoadingState: () => isLoading.value,
    getLoadingMessage: () => loadingOverlay.message,
    getLoadingCount: () => loadingOverlay.count,
    getAllStores: (state: State) => state.allStores,
    getCurrentStore: (state: State) => state.currentStore,
    /** The head-office customer that the account belongs to, also right after a reload. */
    getMainCustomerID: (state: State) => state.mainCustomerID,
  },

  mutations: {
    addNewStoreLocalId(state: State, id: unknown) {
      state.newLocalId = id
    },
    clearNewStoreLocalId(state: State) {
      state.newLocalId = null
    },
    setUpdateAvailability(state: State, isAvailable: boolean) {
      state.isUpdateAvailable = isAvailable
    },
    setSmartInvoicingStatus(state: State, isRegistered: boolean | null) {
      state.isSmartInvoicing = isRegistered
    },
    showLoading: (_state: State, message?: string | { message?: string }) =>
      showLoading(typeof message === 'string' ? message : message?.message),
    hideLoading: () => hideLoading(),
    resetLoadingState: () => resetLoading(),
    setLoadingMessage: (_state: State, message: string) => setLoadingMessage(message),
    setLoadingState(_state: State, isOn: boolean) {
      if (!isOn) resetLoading()
      else if (!isLoading.value) showLoading()
    },

    setMobileUser: (_state: State, account?: MobileUserRecord | null) => void Storage.setMobileUser(account),
    setMainCustomerID(state: State, id: number | string | null) {
      state.mainCustomerID = id
      if (id === null) stored.mainCustomerID.remove()
      else stored.mainCustomerID.set(String(id))
    },
    /**
     * Called with a value, these store it; called without one, they restore the stored value. Both resolve after the
     * commit.
     */
    setAllStores(state: State, stores?: StoreRecord[] | null) {
      keepStores(stores, (kept) => (state.allStores = kept ?? []))
    },
    setCurrentStore(state: State, store?: StoreRecord | null) {
      keepStore(store, (kept) => (state.currentStore = kept))
    },
  },

  actions: {
    /**
     * From the current store, unless `storeDB` names the one that issued it. An invoice or credit note that was just booked
     * has no number where the service named none.
     */
    async printInvoice(
      _: Context<State>,
      { invoice, reprint, storeDB: issuer }: { invoice?: string | number | null; reprint: boolean; storeDB?: string },
    ): Promise<void> {
      if (!invoice) return void showWarning('The service named no number for it, so it is not printed.')
      const database = issuer || (await storeDB())
      openDocument(
        withQuery(printing`Quotes/${database}/invoice/${invoice}`, { PC: await Storage.getPCName(), reprint }),
      )
    },
    async printQuote({ dispatch }: Context<State>, saleNumber: string | number): Promise<void> {
      await dispatch('printQuoteDB', { storeDB: await storeDB(), saleNumber })
    },
    async printQuoteDB(_: Context<State>, quote: { storeDB: string; saleNumber: string | number }): Promise<void> {
      openDocument(printing`Quotes/${quote.storeDB}/${quote.saleNumber}`)
    },
    async printPickingSlip(_: Context<State>, saleNumber: string | number): Promise<void> {
      openDocument(printing`debtor/${await storeDB()}/deliveryNote/${saleNumber}`)
    },
    async getOnlineSettings1({ dispatch }: Context<State>): Promise<OnlineSettingsRecord> {
      return dispatch('getOnlineSettings')
    },
    async updateToLatestVersion(_: Context<State>): Promise<void> {
      await put(franchise`version/${await storeDB()}/updateToLatest`, undefined, { as: 'note' })
    },
    /** Names of the machines that the store works with. */
    async getAllDevices(_: Context<State>): Promise<string[]> {
      return getList(franchise`settings/${await storeDB()}/getAllPCs`)
    },
    async getCustomerDetails(
      _: Context<State>,
      store?: Pick<StoreRecord, 'StoreDB'>,
    ): Promise<StoreRegistrationDetails | undefined> {
      const database = (await Storage.getCurrentStoreDB()) ?? store?.StoreDB
      return database ? registrationDetails(database) : undefined
    },
    async getAllPrinters(_: Context<State>): Promise<string[]> {
      if (currentHost() !== 'desktop') return []
      const { hardwareBridge } = await import('@/core/hosts/hardware')
      return (await orFailureNotice(hardwareBridge.getPrinters())) ?? []
    },
  },
})

/** How a store is registered. Shows no failure of its own. */
export function registrationDetails(database: string): Promise<StoreRegistrationDetails> {
  return get(franchise`stores/getRegistrationDetails`, { query: { database }, expect: 'record', orEmpty: true })
}

/** Default of payment-date fields: the day by universal time, as the services count it. */
export const currentDate = () => new Date().toISOString().slice(0, 10)
/** Default of date-and-time fields: now, in local time. */
export const currentTime = () => toFormValue(new Date())

/** The tax number in a registration's `Addr3`: all its digits; without any, what stands behind "TPIN". */
export function taxNumberOf(addr3: string | null | undefined): string {
  const text = String(addr3 ?? '').trim()
  return /\d/.test(text) ? text.replace(/\D/g, '') : text.replace(/tpin\s*:?/i, '').trim()
}
