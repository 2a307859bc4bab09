/*
 * Tracks whether the current store is registered with the loyalty service and which customer's
 * card was last accepted, and sends the requests that look customers up or register them. Each
 * action reads the current store's database first, because it forms part of the address. The
 * registration check and the barcode check commit their results to the state, while search and
 * registration hand theirs back to the caller.
 */
import { isSet } from '@/core/values/flags'
import { get, getRecord, loyalty, post, type ServerReplyEnvelope } from '@/core/requests/http'
import { showWarning, throwErr } from '@/core/messages/messages'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import { persisted } from '@/store/persisted'
import type { Context } from '@/store/store'

export interface LoyaltyCustomerRecord {
  name: string
  surname: string
  contact: string
  email: string
  /** Of the customer's card. */
  barcode: string
  /** Points held, and what they are worth. */
  balance?: number
  pointsInCash?: number
}

interface State {
  hasLoyalty: boolean
  /** The customer whose card was scanned; empty when there is none. */
  loyalty: Partial<LoyaltyCustomerRecord>
}

const keepFlag = persisted(Storage.setHasLoyalty, Storage.getHasLoyalty)

/** Whether the store takes part in the loyalty scheme, and its customers there. */
export const loyaltyModule = defineModule({
  state: (): State => ({ hasLoyalty: false, loyalty: {} }),
  getters: {
    getHasLoyalty: (state: State) => state.hasLoyalty,
    getLoyaltyDetails: (state: State) => state.loyalty,
  },
  mutations: {
    setLoyaltyDetails(state: State, customer: Partial<LoyaltyCustomerRecord>) {
      state.loyalty = customer
    },
    // A kept value of null or undefined becomes false, so `hasLoyalty` stays a boolean.
    setHasLoyalty: (state: State, isRegistered?: boolean | null) =>
      keepFlag(isRegistered, (kept) => (state.hasLoyalty = kept ?? false)),
  },
  // While no store is chosen, these actions return without sending a request.
  actions: {
    async isLoyaltyActivated({ commit }: Context<State>): Promise<void> {
      const database = await Storage.getCurrentStoreDB()
      if (!database) return
      const reply = await get<ServerReplyEnvelope>(loyalty`${database}/registered`, { ownSuccess: true })
      // The optional chaining lets an empty reply reach `isSet` as undefined instead of throwing
      // here.
      commit('setHasLoyalty', isSet(reply?.success))
    },
    async checkLoyaltyBarcode({ commit }: Context<State>, barcode: string): Promise<void> {
      const database = await Storage.getCurrentStoreDB()
      if (!database) return
      const { success, message, data } = await getRecord<ServerReplyEnvelope<LoyaltyCustomerRecord>>(
        loyalty`${database}/customer/${barcode}`,
        {
          ownSuccess: true,
        },
      )
      // A refused barcode commits nothing: the customer from an earlier scan stays in the state.
      if (isSet(success)) commit('setLoyaltyDetails', data)
      else showWarning(message)
    },
    // Undefined means that no store is chosen or that the service refused; a search that was
    // accepted returns the service's `data`.
    async searchLoyaltyCustomers(_: Context<State>, text: string): Promise<LoyaltyCustomerRecord[] | undefined> {
      const database = await Storage.getCurrentStoreDB()
      if (!database) return undefined
      const { success, message, data } = await getRecord<ServerReplyEnvelope<LoyaltyCustomerRecord[]>>(
        loyalty`${database}/customer/seach`,
        {
          query: { q: text },
          ownSuccess: true,
        },
      )
      if (isSet(success)) return data
      void throwErr(message)
      return undefined
    },
    // Passes the reply on without committing the new customer, so `loyalty` still holds whoever
    // was scanned before.
    async createLoyaltyCustomer(
      _: Context<State>,
      customer: LoyaltyCustomerRecord,
    ): Promise<ServerReplyEnvelope | undefined> {
      const database = await Storage.getCurrentStoreDB()
      return database ? post(loyalty`${database}/register/customer`, customer) : undefined
    },
  },
})
