import { storeDB } from '@/core/storage/currentSession'
import { isRecord } from '@/core/values/shapes'
import { backOffice, franchise, get, getList, postForList } from '@/core/requests/http'
import type { TaxLabelRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { settings } from '@/core/requests/settings'
import { Storage } from '@/core/storage/storage'
import { toNumber } from '@/core/values/numbers'
import { neededList } from '@/store/neededList'
import { persisted } from '@/store/persisted'
import type { Context } from '@/store/store'

/** A taxpayer as the revenue authority knows it. */
export interface TaxPayerInfo {
  tpin: string
  taxPayerName: string
  /** The taxes that it is registered for, in words. */
  taxTypes?: string
  [field: string]: unknown
}

/** One whose taxes aren't named is registered for none. */
export const paysVat = ({ taxTypes }: { taxTypes?: unknown }) => /value added tax/i.test(String(taxTypes ?? ''))

/** A currency that the revenue authority accepts. */
export interface ZraCurrency {
  code: string
  name: string
}

interface State {
  taxLabels: TaxLabelRecord[]
  supportedCurrencies: ZraCurrency[]
}

const keepLabels = persisted(Storage.setTaxLabels, Storage.getAllTaxLabels)

/** Tax labels, which every price rests on, and what the revenue authority knows of taxpayers and currencies. */
export const taxModule = defineModule({
  state: (): State => ({ taxLabels: [], supportedCurrencies: [] }),

  getters: {
    getTaxLabels: (state: State) => state.taxLabels,
    getZraSupportedCurrencies: (state: State) => state.supportedCurrencies,
    getZraCategoryByLabel: (state: State) => (label: string | null | undefined) =>
      state.taxLabels.find(({ TaxLabel }) => TaxLabel.toLowerCase() === label?.toLowerCase()),
  },

  mutations: {
    setTaxLabels: (state: State, labels?: TaxLabelRecord[] | null) =>
      keepLabels(labels, (kept) => (state.taxLabels = (kept ?? []).map(withNumericRate))),
    setZraSupportedCurrencies(state: State, list: ZraCurrency[]) {
      state.supportedCurrencies = list
    },
  },

  actions: {
    async getAllTaxLabels({ commit }: Context<State>): Promise<void> {
      commit('setTaxLabels', await getList<TaxLabelRecord>(backOffice`zra_category/${await storeDB()}/getAll`))
    },
    /** For whatever computes with the labels: asks again while there are none, and fails when they can't be had. */
    async requireTaxLabels({ state, commit }: Context<State>): Promise<TaxLabelRecord[]> {
      if (state.taxLabels.length === 0)
        commit('setTaxLabels', await neededList('tax labels', backOffice`zra_category/${await storeDB()}/getAll`))
      return state.taxLabels
    },

    /** Nothing comes back for a number that the service answers without naming a taxpayer. */
    async checkZRADetails(_: Context<State>, tpin: string): Promise<TaxPayerInfo | undefined> {
      return taxPayerOf(tpin, 'Invalid TPIN')
    },
    async checkZRADetails2(_: Context<State>, tpin: string): Promise<TaxPayerInfo | undefined> {
      return taxPayerOf(tpin, 'Invalid TPIN 1')
    },
    async searchTaxPayers(_: Context<State>, name: string): Promise<TaxPayerInfo[]> {
      return getList(franchise`zrataxinfo/searchTaxPayer`, { query: { name } })
    },

    async getZraSupportedCurrencies({ commit }: Context<State>): Promise<ZraCurrency[]> {
      const currencies = await postForList<ZraCurrency>(
        backOffice`currency/${settings.zraReferenceDatabase}/getZraSupportedCountries`,
      )
      commit('setZraSupportedCurrencies', currencies)
      return currencies
    },
  },
})

const withNumericRate = (label: TaxLabelRecord) => ({ ...label, TaxRate: toNumber(label.TaxRate) })

/** The revenue authority doesn't know the number. Any other failure says nothing about it. */
export class RefusedTaxNumber extends Error {}

/** What the revenue authority replies about a tax number. Where it refuses the number by its status, this fails. */
export async function askAboutTaxNumber(tpin: string): Promise<unknown> {
  try {
    return await get(franchise`AndroidLogin/TPIN/${tpin}`, { ownSuccess: true })
  } catch (failure) {
    const words = refusalIn((failure as { response?: { status?: number; data?: unknown } }).response)
    throw words ? new RefusedTaxNumber(words) : failure
  }
}

/** A page, an empty body and the words of the server itself come from an address that doesn't work. */
function refusalIn({ status = 0, data }: { status?: number; data?: unknown } = {}): string {
  const words = String((isRecord(data) ? data.message : data) ?? '').trim()
  const isOwn = [400, 404, 422].includes(status) && !/^(<|not found$|no message available$)/i.test(words)
  return isOwn ? words : ''
}

async function taxPayerOf(tpin: string, refusal: string): Promise<TaxPayerInfo | undefined> {
  const reply = await askAboutTaxNumber(tpin)
  if (isRecord(reply) && reply.tpin) return reply as TaxPayerInfo
  // The service's answer for a number it doesn't know.
  if (JSON.stringify(reply ?? '').includes('Send TPIN:')) throw new RefusedTaxNumber(refusal)
  return undefined
}
