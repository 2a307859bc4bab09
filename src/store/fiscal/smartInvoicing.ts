import { databaseHeader, getBase64, stripMimeType } from '@/core/values/base64'
import { currentStore, storeDB } from '@/core/storage/currentSession'
import { markTold } from '@/core/failures/told'
import { isRecord } from '@/core/values/shapes'
import { isAnythingSet, isSet } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { backOffice, franchise, get, getList, merivane, post, postForFile, tickets } from '@/core/requests/http'
import { throwErr } from '@/core/messages/messages'
import type { StoreRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import { supportLine } from '@/core/failures/support/support'
import { withGroup } from '@/store/session/session'
import type { Context } from '@/store/store'

/** Why the revenue authority didn't take an invoice. */
export interface SmartInvoiceRetryError extends Error {
  code?: string
  /** The failure as it was received. */
  raw: unknown
}

/** The device that the revenue authority gave the store, and the category of goods without one. */
export interface SmartInvoiceDeviceSetup {
  createdUser: string
  localid: string
  /** Branch code. */
  bhfId: string
  /** Serial number of the device. */
  dvcSrlNo: string
  defaultDepartment?: string
  tpin: string | null
}

/** The signed commitment of one store. */
export interface SmartInvoiceSignUpDocument {
  /** The store's database in Base64. */
  DB: string
  /** The form as a PDF in Base64, without a data prefix. */
  file: string | null
}

/** Who signs for the business; a field never typed in is null. */
export interface SmartInvoiceRepresentative {
  name: string | null
  email: string | null
  position: string | null
  telephoneNumber: string | null
  nrcOrPassportNo: string | null
  postalAddress: string | null
  /** A PNG picture in Base64, without a data prefix. */
  signature: string | null
}

/** What the commitment form is printed from. Databases are in Base64, like the header that the first one makes. */
export interface CommitmentFormRequest {
  DB: string
  info: SmartInvoiceRepresentative
  storeDBs: string[]
}

interface State {
  /** The number of the ticket that they came in with, where the service tells it. */
  hasDocsSubmitted: boolean | number
  isSmartInvoiceLive: boolean
}

/** How invoices reach the revenue authority, and how a store signs up for it. */
export const smartInvoicingModule = defineModule({
  state: (): State => ({ hasDocsSubmitted: false, isSmartInvoiceLive: true }),

  getters: {
    getDocSubmissionStatus: (state: State) => state.hasDocsSubmitted,
    getSmartInvoicingLive: (state: State) => state.isSmartInvoiceLive,
  },

  mutations: {
    setDocSubmissionStatus(state: State, submitted: boolean | number) {
      state.hasDocsSubmitted = submitted
    },
  },

  actions: {
    /** Sends one invoice to the revenue authority again. What it objects to is shown in words before the action fails. */
    async retrySmartInvoice(_: Context<State>, invoice: string | number): Promise<void> {
      try {
        await sendSmartInvoice(invoice)
      } catch (failure) {
        const refusal = refusalOf(failure)
        if (!refusal) return Promise.reject(failure)
        void throwErr(refusal.text, 'Smart Invoice Error')
        const told = new Error(refusal.message)
        markTold(told)
        throw told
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
    /** Any answer but an empty one, such as the stored record, says that the store is registered now. */
    async saveSmartInvoiceData({ commit }: Context<State>, setup: SmartInvoiceDeviceSetup): Promise<void> {
      const reply = await post(franchise`zra_monitoringinfo/${await storeDB()}`, setup)
      commit('setSmartInvoicingStatus', isAnythingSet(reply))
    },
    async getFranchiseStoresByGroup({ commit }: Context<State>): Promise<StoreRecord[]> {
      const { Group: group } = await withGroup(await currentStore(), commit)
      if (!group) throw new Error('This store has no franchise group, which the sign-up needs. Please contact support.')
      return getList(backOffice`stores/getByGroup`, { query: { group } })
    },
    /** The printed form as Base64 text. */
    async getCommitmentForm(_: Context<State>, request: CommitmentFormRequest): Promise<string> {
      const form = await postForFile(merivane`store-registration/export-pdf/smart-invoice`, request, {
        headers: { DB: request.DB },
      })
      if (!(await form.data.slice(0, 1024).text()).includes('%PDF-'))
        throw new Error('The commitment form could not be printed, so nothing was sent. Please try again.')
      return stripMimeType(await getBase64(form.data))
    },
    async submitSmartInvoiceSignUpDocs(
      { commit }: Context<State>,
      documents: { commitmentForm: SmartInvoiceSignUpDocument; branchFiles: SmartInvoiceSignUpDocument[] },
    ): Promise<void> {
      const employee = await Storage.getCurrentUser()
      const submittedBy = `${employee?.Name ?? ''} ${employee?.Surname ?? ''}`.trim()
      const signUp = { ...documents, submittedBy, platform: 'Online Back-Office' }
      // The form is printed anew for each try, so its content doesn't tell that it is the same sign-up.
      const stores = [documents.commitmentForm, ...documents.branchFiles].map(({ DB }) => DB)
      await post(tickets`smartInvoiceOnboard/submitDocs`, signUp, {
        headers: databaseHeader(await storeDB()),
        books: `Smart Invoice sign-up of ${stores.join()}`,
      })
      commit('setDocSubmissionStatus', true)
    },
    async checkIfStoreDocsSubmitted({ commit }: Context<State>): Promise<void> {
      const submitted = await get(tickets`smartInvoiceOnboard/checkDocumentSubmissionStatus`, {
        headers: databaseHeader(await storeDB()),
      })
      commit('setDocSubmissionStatus', isSet(submitted) || toNumber(submitted))
    },
  },
})

async function sendSmartInvoice(invoice: string | number): Promise<unknown> {
  return get(backOffice`other/${await storeDB()}/sendSmartInvoice`, { query: { invoice }, as: 'write' })
}

export const notReached = "This invoice has not reached ZRA's portal. Please try sending it again later."
const noRefundNumber = 'Unable to process smart invoice due to missing refund number.'

interface Refusal {
  code: string
  message: string
  /** The failure as lines of text for a dialog. */
  text: string
}

/** The revenue authority's answer inside a failed request; null when the request failed for another reason. */
function refusalOf(failure: unknown): Refusal | null {
  const { status, data } = (failure as { response?: { status?: number; data?: unknown } }).response ?? {}
  if (status === 503) return { code: 'SERVICE_UNAVAILABLE', message: notReached, text: notReached }
  return refusalIn(data, status === 500)
}

/** The revenue authority's answer inside the body of a reply. Only a service that crashed can lack a refund number. */
export function refusalIn(reply: unknown, mayHaveCrashed = true): Refusal | null {
  const body = isRecord(reply) ? reply : {}
  if (!isRecord(body.response)) return null

  const answer = body.response
  if (
    mayHaveCrashed &&
    ['NullPointerException', 'getRefundNumber()'].every((mark) => String(answer.type).includes(mark))
  ) {
    return {
      code: 'MISSING_REFUND_NUMBER',
      message: `${noRefundNumber} ${supportLine()}`,
      text: `${noRefundNumber}\n${supportLine()}`,
    }
  }
  const code = String(answer.Code || body.code || '')
  const message = String(answer.Message || answer.message || 'An error occurred')
  return {
    code,
    message,
    text: [code && `ZRA failure Code: ${code}`, message, supportLine()].filter(Boolean).join('\n'),
  }
}

function retryError(failure: unknown): SmartInvoiceRetryError {
  const { code, message } = refusalOf(failure) ?? { message: (failure as Error).message || 'An error occurred' }
  return Object.assign(new Error(message), { code, raw: failure })
}
