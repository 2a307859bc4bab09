import { databaseHeader, getBase64, stripMimeType } from '@/core/base64'
import { storeDB } from '@/core/currentSession'
import { shown, shownAndAbsorbed } from '@/core/failures/errorHandler'
import { isRecord, isSet, toNumber } from '@/core/flags'
import { backOffice, franchise, get, merivane, post, postForFile, tickets } from '@/core/http'
import { throwErr } from '@/core/messages'
import type { StoreRecord, TaxLabelRecord } from '@/core/records'
import { defineModule } from '@/core/registry'
import { settings } from '@/core/settings'
import { Storage } from '@/core/storage'
import { supportLine } from '@/core/support'
import { persisted } from './persisted'
import type { Context } from './store'

/** A taxpayer as the revenue authority knows it. */
export interface TaxPayerInfo {
  tpin: string
  taxPayerName: string
  taxTypes?: unknown
  [field: string]: unknown
}

/** Why the revenue authority didn't take an invoice. */
export interface SmartInvoiceRetryError extends Error {
  code?: string
  /** The failure as it was received. */
  raw: unknown
}

/** Documents that a store signs up for smart invoicing with. */
export interface SmartInvoiceSignUpDocs {
  commitmentForm: unknown
  branchFiles: unknown
}

/** What the commitment form is printed from. `DB` is the header's value: the database in Base64. */
export interface CommitmentFormRequest {
  DB: string
  info: unknown
  storeDBs: unknown
}

/** A currency that the revenue authority accepts. */
export interface ZraCurrency {
  code?: string
  name?: string
  [field: string]: unknown
}

interface State {
  taxLabels: TaxLabelRecord[]
  /** The number of the ticket that they came in with, where the service tells it. */
  hasDocsSubmitted: boolean | number
  isSmartInvoiceLive: boolean
  supportedCurrencies: ZraCurrency[]
}

const keepLabels = persisted(Storage.setTaxLabels, Storage.getAllTaxLabels)

/** Tax labels, which every price rests on, and the store's dealings with the revenue authority. */
export const taxModule = defineModule({
  state: (): State => ({ taxLabels: [], hasDocsSubmitted: false, isSmartInvoiceLive: true, supportedCurrencies: [] }),

  getters: {
    getTaxLabels: (state: State) => state.taxLabels,
    getDocSubmissionStatus: (state: State) => state.hasDocsSubmitted,
    getSmartInvoicingLive: (state: State) => state.isSmartInvoiceLive,
    getZraSupportedCurrencies: (state: State) => state.supportedCurrencies,
    getZraCategoryByLabel: (state: State) => (label: string | null | undefined) =>
      state.taxLabels.find(({ TaxLabel }) => TaxLabel.toLowerCase() === label?.toLowerCase()),
  },

  mutations: {
    setTaxLabels: (state: State, labels?: TaxLabelRecord[] | null) => keepLabels(labels, (kept) => (state.taxLabels = kept ?? [])),
    setDocSubmissionStatus: (state: State, submitted: boolean | number) => void (state.hasDocsSubmitted = submitted),
    setZraSupportedCurrencies: (state: State, list: ZraCurrency[]) => void (state.supportedCurrencies = list),
  },

  actions: {
    async getAllTaxLabels({ commit }: Context<State>): Promise<void> {
      commit('setTaxLabels', await shown(get<TaxLabelRecord[]>(backOffice`zra_category/${await storeDB()}/getAll`)))
    },

    /** Nothing comes back for a number that the service answers without naming a taxpayer. */
    async checkZRADetails(_: Context<State>, tpin: string): Promise<TaxPayerInfo | undefined> {
      return shown(taxPayerOf(tpin, 'Invalid TPIN'))
    },
    async checkZRADetails2(_: Context<State>, tpin: string): Promise<TaxPayerInfo | undefined> {
      return taxPayerOf(tpin, 'Invalid TPIN 1')
    },
    async searchTaxPayers(_: Context<State>, name: string): Promise<TaxPayerInfo[]> {
      return shown(get(franchise`zrataxinfo/searchTaxPayer`, { query: { name } }))
    },

    /** Sends one invoice to the revenue authority again. What it objects to is shown in words before the action fails. */
    async retrySmartInvoice(_: Context<State>, invoice: string | number): Promise<void> {
      try {
        await sendSmartInvoice(invoice)
      } catch (failure) {
        const refusal = refusalOf(failure)
        if (!refusal) return shown(Promise.reject(failure))
        void throwErr(refusal.text, 'Smart Invoice Error')
        return shown(Promise.reject(new Error(refusal.message)), 'Smart Invoice Error', { skipPresentation: true })
      }
    },
    /** The same for many invoices at once: shows nothing and fails with a `SmartInvoiceRetryError`. */
    async retrySmartInvoicesRaw(_: Context<State>, invoice: string | number): Promise<void> {
      try {
        await sendSmartInvoice(invoice)
      } catch (failure) {
        throw retryError(failure)
      }
    },

    async saveSmartInvoiceData({ commit }: Context<State>, setup: object): Promise<void> {
      commit('setSmartInvoicingStatus', await shown(post<boolean>(franchise`zra_monitoringinfo/${await storeDB()}`, setup)))
    },
    async getFranchiseStoresByGroup(_: Context<State>): Promise<StoreRecord[]> {
      return shown(get(backOffice`stores/getByGroup`, { query: { group: (await Storage.getCurrentStore())?.Group } }))
    },
    async submitSmartInvoiceSignUpDocs(_: Context<State>, documents: SmartInvoiceSignUpDocs): Promise<void> {
      const employee = await Storage.getCurrentUser()
      const submittedBy = `${employee?.Name ?? ''} ${employee?.Surname ?? ''}`.trim()
      const signUp = { ...documents, submittedBy, platform: 'Online Back-Office' }
      await shown(post(tickets`smartInvoiceOnboard/submitDocs`, signUp, { headers: databaseHeader(await storeDB()) }))
    },
    async checkIfStoreDocsSubmitted({ commit }: Context<State>): Promise<void> {
      const submitted = await get(tickets`smartInvoiceOnboard/checkDocumentSubmissionStatus`, { headers: databaseHeader(await storeDB()) })
      commit('setDocSubmissionStatus', isSet(submitted) || toNumber(submitted))
    },
    /** The printed form as Base64 text. */
    async getCommitmentForm(_: Context<State>, request: CommitmentFormRequest): Promise<string | undefined> {
      const form = await shownAndAbsorbed(postForFile(merivane`store-registration/export-pdf/smart-invoice`, request, { headers: { DB: request.DB } }))
      return form && stripMimeType(await getBase64(form.data))
    },

    async getZraSupportedCurrencies({ commit }: Context<State>): Promise<ZraCurrency[]> {
      const currencies = await post<ZraCurrency[]>(backOffice`currency/${settings.zraReferenceDatabase}/getZraSupportedCountries`)
      commit('setZraSupportedCurrencies', currencies)
      return currencies
    },
  },
})

async function taxPayerOf(tpin: string, refusal: string): Promise<TaxPayerInfo | undefined> {
  const reply = await get(franchise`AndroidLogin/TPIN/${tpin}`)
  if (isRecord(reply) && reply.tpin) return reply as TaxPayerInfo
  // The service's answer for a number it doesn't know.
  if (JSON.stringify(reply ?? '').includes('Send TPIN:')) throw new Error(refusal)
  return undefined
}

async function sendSmartInvoice(invoice: string | number): Promise<unknown> {
  return get(backOffice`other/${await storeDB()}/sendSmartInvoice`, { query: { invoice } })
}

const notReached = "This invoice has not reached ZRA's portal. Please try sending it again later."
const noRefundNumber = 'Unable to process smart invoice due to missing refund number.'

interface Refusal {
  code: string
  message: string
  /** As a dialog tells it, line by line. */
  text: string
}

/** The revenue authority's answer inside a failed request; null when the request failed for another reason. */
function refusalOf(failure: unknown): Refusal | null {
  const { status, data } = (failure as { response?: { status?: number; data?: unknown } }).response ?? {}
  if (status === 503) return { code: 'SERVICE_UNAVAILABLE', message: notReached, text: notReached }
  const body = isRecord(data) ? data : {}
  if (!isRecord(body.response)) return null

  const answer = body.response
  if (status === 500 && ['NullPointerException', 'getRefundNumber()'].every((mark) => String(answer.type).includes(mark))) {
    return { code: 'MISSING_REFUND_NUMBER', message: `${noRefundNumber} ${supportLine()}`, text: `${noRefundNumber}\n${supportLine()}` }
  }
  const code = String(answer.Code || body.code || '')
  const message = String(answer.Message || answer.message || 'An error occurred')
  return { code, message, text: [code && `ZRA failure Code: ${code}`, message, supportLine()].filter(Boolean).join('\n') }
}

function retryError(failure: unknown): SmartInvoiceRetryError {
  const { code, message } = refusalOf(failure) ?? { message: (failure as Error).message || 'An error occurred' }
  return Object.assign(new Error(message), { code, raw: failure })
}
