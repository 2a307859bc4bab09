import { stored } from '@/core/storage/stored'
import { orFailureNotice } from '@/core/failures/errorHandler'
import { messageOf } from '@/core/failures/messageOf'
import { get, getRecord, paymentGateway, pettyCash, post, postWithStatus } from '@/core/requests/http'
import type { EmployeeRecord, StoreRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import type { Context } from '@/store/store'

/** The store's branch on the partner's petty-cash service, with the store's names in whichever spelling it sends. */
export interface PettyCashBranchRecord {
  id: number | string
  hasAccount?: boolean
  /** `CustomerID` of the store. The client adds this, since the record outlives a change of store and needn't name its own. */
  askedFor?: number | string
  /** Key for expense requests. Both keys are held in memory only. */
  business_api_key?: string
  /** Key that payment links carry. */
  trellan_api_key?: string
  [field: string]: unknown
}

/** Whether an employee may ask for petty cash, and as whom. */
export interface PettyCashLinkStatus {
  success: boolean
  linked: boolean
  permissions?: { can_create_expense_request?: boolean }
  pettyUserId?: number | string
  username?: string
  /** Whose link it is. The client adds this, since the status outlives a change of employee or store. */
  askedFor?: { employeeId: number | string; StoreDB: string }
}

export interface PartnerCashOutRequest {
  user: string
  reason: string
  cell: string
  amount: number
  branchID: number | string
  otp: string
}

export interface PaymentLinkRequest {
  API_KEY: string
  amount: number
  Service_Description: string
  reason: string
  user: string
  branchID: number | string
  Cancel_Url: string
  Sucess_Url: string
  /** The petty-cash service's reference, for the gateway. */
  Client_Refrence?: string
}

export interface PaymentLinkReply {
  reference_id?: string
  /** The hosted payment page. */
  url?: string
  ID?: number | string
  _requestMeta?: { requestUrl: string; method: string; status: number; response: unknown }
  [field: string]: unknown
}

export interface PartnerCashOutReply {
  data?: { transactionId?: string | number }
}

interface GatewayReply {
  data: { url?: string; ID?: number | string } | null
  status: number
  requestUrl: string
  method: 'POST'
}

interface State {
  paymentResponse: PartnerCashOutReply | null
  paymentLinkResponse: PaymentLinkReply | null
  requestsUnderWay: number
  error: string | null
  storeDetails: PettyCashBranchRecord | null
  pettyDetails: PettyCashLinkStatus | null
}

/** The payments partner: the store's branch there, the employee's petty-cash link, cash-outs and payment links. */
export const trellanModule = defineModule({
  state: (): State => ({
    paymentResponse: null,
    paymentLinkResponse: null,
    requestsUnderWay: 0,
    error: null,
    storeDetails: stored.partnerBranch.read(),
    pettyDetails: stored.partnerLink.read(),
  }),

  getters: {
    getPaymentResponse: (state: State) => state.paymentResponse,
    getPaymentLinkResponse: (state: State) => state.paymentLinkResponse,
    getTrellanLoading: (state: State) => state.requestsUnderWay > 0,
    getTrellanError: (state: State) => state.error,
    /** A branch record that was loaded for another store is ignored. */
    getStoreDetailss: (
      { storeDetails }: State,
      { getCurrentStore }: { getCurrentStore: StoreRecord | null },
    ): PettyCashBranchRecord | null =>
      getCurrentStore && String(storeDetails?.askedFor) !== String(getCurrentStore.CustomerID) ? null : storeDetails,
    /** A link that was read for another employee or store isn't this employee's. */
    getPettyInfoDetailss(
      { pettyDetails }: State,
      session: { getCurrentStore: StoreRecord | null; getCurrentUser: Partial<EmployeeRecord> },
    ): PettyCashLinkStatus | null {
      const { employeeId, StoreDB } = pettyDetails?.askedFor ?? {}
      const isOwn =
        String(employeeId) === String(session.getCurrentUser.id) && StoreDB === session.getCurrentStore?.StoreDB
      return isOwn ? pettyDetails : null
    },
    hasAccount: (_state: State, { getStoreDetailss }: { getStoreDetailss: PettyCashBranchRecord | null }): boolean =>
      getStoreDetailss?.hasAccount ?? true,
  },

  mutations: {
    setPaymentResponse(state: State, reply: PartnerCashOutReply | null) {
      state.paymentResponse = reply
    },
    setPaymentLinkResponse(state: State, reply: PaymentLinkReply | null) {
      state.paymentLinkResponse = reply
    },
    setTrellanLoading(state: State, begins: boolean) {
      state.requestsUnderWay = Math.max(0, state.requestsUnderWay + (begins ? 1 : -1))
    },
    setTrellanError(state: State, message: string | null) {
      state.error = message
    },
    clearTrellanError(state: State) {
      state.error = null
    },
    setStoreDetails(state: State, branch: PettyCashBranchRecord | null) {
      state.storeDetails = branch
      stored.partnerBranch.write(branch && withoutKeys(branch))
    },
    setPettyInfoDetails(state: State, link: PettyCashLinkStatus | null) {
      state.pettyDetails = link
      stored.partnerLink.write(link)
    },
  },

  actions: {
    /** Only this module holds the branch's keys: callers merge the answer into records that are kept. */
    async fetchStoreDetails({ commit }: Context<State>, customer?: number | string): Promise<PettyCashBranchRecord> {
      const id = customer ?? (await Storage.getCurrentStoreID())
      const branch = await busy(commit, getRecord<PettyCashBranchRecord>(pettyCash`api/branches/by-store/${id}`))
      commit('setStoreDetails', { ...branch, askedFor: id ?? undefined })
      return withoutKeys(branch)
    },
    /** `Username` carries the employee's id. For one who isn't linked the service may also answer `success` false. */
    async fetchpettycashinfo(
      { commit }: Context<State>,
      { Username, StoreDB }: { Username: number | string; StoreDB: string },
    ): Promise<PettyCashLinkStatus> {
      const link = await busy(
        commit,
        getRecord<PettyCashLinkStatus>(pettyCash`store-link/emp/${Username}/link-status`, {
          query: { storeDb: StoreDB },
          ownSuccess: true,
        }),
      )
      commit('setPettyInfoDetails', link && { ...link, askedFor: { employeeId: Username, StoreDB } })
      return link
    },
    /** The kinds of accounts that a payment can go to. */
    async fetchAccountTypes({ commit }: Context<State>, branchId?: number | string): Promise<string[]> {
      if (!branchId) return []
      const request = get<{ success: boolean; data: unknown }>(pettyCash`api/trellan/payment/account-types`, {
        query: { branchId },
        ownSuccess: true,
      })
      const reply = await busy(commit, orFailureNotice(request))
      return reply?.success && Array.isArray(reply.data) ? reply.data : []
    },
    async processPayment({ commit }: Context<State>, request: PartnerCashOutRequest): Promise<PartnerCashOutReply> {
      const taken = post<PartnerCashOutReply>(pettyCash`api/trellan/payment/incoming`, request, {
        // The customer gets a new code for each attempt.
        books: `Cash-out of ${request.cell}`,
      })
      const reply = await payment(commit, taken)
      commit('setPaymentResponse', reply)
      return reply
    },
    /** Asks for a payment link: the petty-cash service gives the reference, the gateway the page. */
    async step1({ commit, dispatch }: Context<State>, request: PaymentLinkRequest): Promise<PaymentLinkReply> {
      const reply = await payment(commit, linkFor())
      commit('setPaymentLinkResponse', reply)
      return reply

      async function linkFor(): Promise<PaymentLinkReply> {
        const first = await post<PaymentLinkReply>(pettyCash`api/trellan/payment/external/step1`, request)
        if (!first?.reference_id) return first
        const { data, ...meta } = await dispatch('createTransaction', {
          ...request,
          Client_Refrence: first.reference_id,
        })
        return {
          ...first,
          ...(data?.url && { url: data.url }),
          ...(data?.ID && { ID: data.ID }),
          _requestMeta: { ...meta, response: data },
        }
      }
    },
    async createTransaction(_: Context<State>, request: PaymentLinkRequest): Promise<GatewayReply> {
      const requestUrl = paymentGateway`CreateTransaction`
      const reply = await postWithStatus<GatewayReply['data']>(requestUrl, request)
      return { ...reply, requestUrl, method: 'POST' }
    },
  },
})

function withoutKeys({
  business_api_key: _business,
  trellan_api_key: _trellan,
  ...branch
}: PettyCashBranchRecord): PettyCashBranchRecord {
  return branch
}

type Commit = Context<State>['commit']

async function payment<Reply>(commit: Commit, request: Promise<Reply>): Promise<Reply> {
  commit('clearTrellanError')
  try {
    return await busy(commit, request)
  } catch (error) {
    commit('setTrellanError', messageOf(error))
    throw error
  }
}

async function busy<Reply>(commit: Commit, request: Promise<Reply>): Promise<Reply> {
  commit('setTrellanLoading', true)
  try {
    return await request
  } finally {
    commit('setTrellanLoading', false)
  }
}
