import { toRaw } from 'vue'
import { stored } from '@/core/storage/stored'
import { isSet } from '@/core/values/flags'
import { storeDB } from '@/core/storage/currentSession'
import { quietly } from '@/core/failures/errorHandler'
import { toNumber } from '@/core/values/numbers'
import { backOffice, franchise, findList, get, post, put } from '@/core/requests/http'
import { joined } from '@/core/requests/joined'
import { ask } from '@/core/dialogs/questions'
import type { Current } from '@/core/kit/record/record'
import type { CurrencyRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { whenFree } from '@/core/navigation/waiting/holding'
import { goTo } from '@/core/navigation/router'
import { Storage } from '@/core/storage/storage'
import { neededList } from '@/store/neededList'
import { persisted } from '@/store/persisted'
import { thenReadAgain } from '@/store/thenReadAgain'
import type { Context } from '@/store/store'

interface State {
  baseCurrency: CurrencyRecord
  storeCurrencies: CurrencyRecord[]
  currencyMaskPageSize: number
  currencyMaskCurrentPage: number
}

const kwacha: CurrencyRecord = { id: 1, Symbol: 'K', Rate: 1, Base: true, Name: 'Kwacha' }

const keepBase = persisted(Storage.setBaseCurrency, Storage.getBaseCurrency)
const keepCurrencies = persisted(Storage.setStoreCurrencies, Storage.getStoreCurrencies)

/** The parts of a screen ask at the same moment. */
const readOnce = joined<void>()

const pageSizes = [10, 20, 50, 100]

/** The store's currencies and their rates, its base currency, and the paging of the currency list. */
export const currencyModule = defineModule({
  state: (): State => ({
    baseCurrency: kwacha,
    storeCurrencies: [],
    currencyMaskPageSize: readCurrencyMaskPageSize(),
    currencyMaskCurrentPage: 1,
  }),

  getters: {
    getBaseCurrency: (state: State) => state.baseCurrency,
    getStoreCurrencies: (state: State) => state.storeCurrencies,
    getCurrencyBySymbol: (state: State) => (symbol: string) =>
      state.storeCurrencies.find(({ Symbol }) => Symbol === symbol),
    /** Items name their currency so. */
    getCurrencyById: (state: State) => (id: unknown) =>
      state.storeCurrencies.find((currency) => String(currency.id) === String(id)),
    getCurrencyMaskPageSize: (state: State) => state.currencyMaskPageSize,
    getCurrencyMaskCurrentPage: (state: State) => state.currencyMaskCurrentPage,
    getCurrencyMaskAllowedPageSizes: () => [...pageSizes],
  },

  mutations: {
    setBaseCurrency: (state: State, currency?: CurrencyRecord | null) =>
      keepBase(currency, (kept) => (state.baseCurrency = kept ? withNumericId(kept) : kwacha)),
    setStoreCurrencies: (state: State, list?: CurrencyRecord[] | null) =>
      keepCurrencies(list, (kept) => (state.storeCurrencies = (kept ?? []).map(withNumericId))),
    setCurrencyMaskPageSize(state: State, size: number | string) {
      state.currencyMaskPageSize = allowedPageSize(size)
      state.currencyMaskCurrentPage = 1
      saveCurrencyMaskPageSize(state.currencyMaskPageSize)
    },
    setCurrencyMaskCurrentPage(state: State, page: number | string) {
      state.currencyMaskCurrentPage = Math.max(1, parseInt(String(page), 10) || 1)
    },
  },

  actions: {
    async getAllCurrencies({ commit }: Context<State>): Promise<void> {
      commit('setStoreCurrencies', await readCurrencies(await storeDB()))
    },
    /**
     * For whatever converts amounts. Somebody else may have changed a rate a minute ago, so they are read each time; where no
     * new ones can be had, the last ones serve. Fails while there are none at all.
     */
    async requireCurrencies({ state, commit, dispatch }: Context<State>): Promise<CurrencyRecord[]> {
      if (state.storeCurrencies.length === 0)
        commit('setStoreCurrencies', await neededList('currencies', backOffice`currency/${await storeDB()}/getAll`))
      else await quietly(readOnce([await storeDB()], () => dispatch('getAllCurrencies')))
      const base = state.storeCurrencies.find(({ Base }) => isSet(Base))
      // While the built-in default still stands as base currency, the one marked in the list replaces it.
      if (base && toRaw(state.baseCurrency) === kwacha) commit('setBaseCurrency', toRaw(base))
      return state.storeCurrencies
    },
    async createCurrency({ dispatch }: Context<State>, currency: Omit<CurrencyRecord, 'id'>): Promise<void> {
      const { Name, Symbol, Rate } = currency
      const created = post(backOffice`currency/${await storeDB()}`, currency, {
        books: ['New currency', Name, Symbol, Rate],
      })
      await thenReadAgain(created, () => Promise.all([dispatch('getBaseCurrency'), dispatch('getAllCurrencies')]))
    },
    async updateCurrency({ dispatch }: Context<State>, currency: Current<CurrencyRecord>): Promise<void> {
      const changed = put(backOffice`currency/${await storeDB()}/${currency.id}`, currency)
      await thenReadAgain(changed, () => Promise.all([dispatch('getBaseCurrency'), dispatch('getAllCurrencies')]))
    },
    async getBaseCurrency({ commit }: Context<State>): Promise<void> {
      const database = await Storage.getCurrentStoreDB()
      if (!database) return
      const currency = await get<Partial<CurrencyRecord> | ''>(franchise`currency/${database}/getBaseCurrency`, {
        expect: 'record',
        orEmpty: true,
      })
      if (currency && Object.keys(currency).length > 0) commit('setBaseCurrency', currency as CurrencyRecord)
      else void askForBaseCurrency()
    },
    async setCurrencyMaskPageSize({ commit }: Context<State>, size: number | string): Promise<void> {
      commit('setCurrencyMaskPageSize', size)
    },
    async setCurrencyMaskCurrentPage({ commit }: Context<State>, page: number | string): Promise<void> {
      commit('setCurrencyMaskCurrentPage', page)
    },
  },
})

export const readCurrencies = (database: string) => findList<CurrencyRecord>(backOffice`currency/${database}/getAll`)

/** Two services name the store's currencies, and an id that one of them sends as a text would be another currency. */
const withNumericId = (currency: CurrencyRecord) => ({ ...currency, id: toNumber(currency.id, currency.id) })

/** One unit of a currency is worth this many base units. A rate that isn't a positive number counts as 1. */
export function rateOf(currency: { Rate?: unknown } | null | undefined): number {
  const rate = toNumber(currency?.Rate)
  return rate > 0 ? rate : 1
}

/** Nobody has pressed anything for it, so it waits until nothing else runs. */
async function askForBaseCurrency(): Promise<void> {
  await whenFree()
  const { confirmed } = await ask({
    title: 'Base Currency Not Set',
    text: 'Please set a base currency now to sell.',
    icon: 'warning',
    confirm: 'Add Base Currency',
    outlivesScreen: true,
  })
  if (confirmed) await goTo({ name: 'currency' })
}

export function readCurrencyMaskPageSize(): number {
  try {
    return allowedPageSize(stored.currencyPageSize.get())
  } catch {
    return allowedPageSize(null)
  }
}

export function saveCurrencyMaskPageSize(size: number): void {
  try {
    stored.currencyPageSize.set(String(size))
  } catch {
    // If storing fails, the page size still applies until the page is reloaded.
  }
}

function allowedPageSize(value: unknown): number {
  const size = parseInt(String(value), 10)
  return pageSizes.includes(size) ? size : 20
}
