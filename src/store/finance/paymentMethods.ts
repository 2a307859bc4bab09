/*
 * Holds the store's payment methods and its account with the payments partner, and sends changes
 * of a method to the server. The two loading actions read the database from `Storage` and send
 * nothing while there is none. The actions that create, edit or deactivate a method commit
 * nothing, so the list in the state stays as it was until `getAllPaymentMethods` runs again.
 */
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { backOffice, findList, franchise, get, post, put, subscription } from '@/core/requests/http'
import type { Current } from '@/core/kit/record/record'
import type { PaymentMethodRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import { persisted } from '@/store/persisted'
import type { Context } from '@/store/store'

/** The store's account with the payments partner; a store without one has neither `id` nor `username`. */
export interface TrellanAccount {
  id?: number | string
  username?: string
  [field: string]: unknown
}

interface State {
  trellanDetails: TrellanAccount | null
  paymentMethods: PaymentMethodRecord[]
}

const keepMethods = persisted(Storage.setPaymentMethods, Storage.getPaymentMethods)

/** How customers can pay, and whether the store has an account with the payments partner. */
export const paymentMethodsModule = defineModule({
  state: (): State => ({ trellanDetails: null, paymentMethods: [] }),

  getters: {
    getPaymentMethods: (state: State) => state.paymentMethods,
    getTrellanDetails: (state: State) => state.trellanDetails,
  },

  mutations: {
    // Falls back to an empty array, so that readers of `getPaymentMethods` can loop over it
    // without a check for null.
    setPaymentMethods: (state: State, list?: PaymentMethodRecord[] | null) =>
      keepMethods(list, (kept) => (state.paymentMethods = kept ?? [])),
    setTrellanDetails(state: State, account: TrellanAccount | null) {
      state.trellanDetails = account
    },
  },

  actions: {
    async getAllPaymentMethods({ commit }: Context<State>): Promise<PaymentMethodRecord[] | undefined> {
      const database = await Storage.getCurrentStoreDB()
      if (!database) return undefined
      const list = await findList<PaymentMethodRecord>(franchise`payment_options/${database}/getAll`)
      commit('setPaymentMethods', list)
      // Undefined tells the caller that no list came, as opposed to a store whose list is empty.
      return list ?? undefined
    },
    async createPaymentMethod(_: Context<State>, method: { name: string; currency: unknown }): Promise<void> {
      // `user` stands after the spread, so the acting employee wins over a `user` that the form
      // might carry.
      await post(franchise`payment_options/${await storeDB()}`, { ...method, user: await actingUser() })
    },
    async editPaymentMethod(_: Context<State>, method: Current<PaymentMethodRecord>): Promise<void> {
      await put(franchise`payment_options/${await storeDB()}/${method.id}`, method)
    },
    async deactivatePaymentMethod(_: Context<State>, method: Current<PaymentMethodRecord>): Promise<void> {
      await put(franchise`payment_options/${await storeDB()}/deactivate`, method)
    },
    // Unlike `editPaymentMethod`, this goes to the back office: the id is only in the path, and
    // the database is named in the body.
    async updatePaymentMethod(_: Context<State>, { id, ...method }: Current<PaymentMethodRecord>): Promise<void> {
      await post(backOffice`api/payment_options/${id}`, { ...method, db: await storeDB() })
    },
    async getTrellanDetails({ commit }: Context<State>): Promise<void> {
      const database = await Storage.getCurrentStoreDB()
      // Without a database the account already in the state is left alone.
      if (database)
        commit(
          'setTrellanDetails',
          await get(subscription`customerUpdate/getTrellanDetails/${database}`, { expect: 'record', orEmpty: true }),
        )
    },
  },
})
