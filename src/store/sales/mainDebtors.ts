/*
 * Reads and changes head-office accounts and their member accounts through the back office, and
 * opens their statements and exports. The module keeps no state: every action sends its request
 * with the current store's database in the address, and the changing actions return nothing, so a
 * caller has to read again to see the result. The document actions differ only in their address
 * and share one helper that adds the period and the account.
 */
import { openDocument } from '@/core/navigation/documents'
import { storeDB } from '@/core/storage/currentSession'
import {
  backOffice,
  del,
  franchiseLegacy,
  getList,
  getRecord,
  post,
  put,
  withQuery,
  type Address,
} from '@/core/requests/http'
import { period } from '@/core/values/period'
import type { Current } from '@/core/kit/record/record'
import { defineModule } from '@/store/registry'
import { Storage, withoutPin } from '@/core/storage/storage'
import type { DebtorRecord } from './debtors'
import type { Context } from '@/store/store'

/** One head-office account over the accounts that a customer has in several stores. */
export interface MainDebtorRecord {
  id: number | string
  name: string | null
  tpin: string | null
  accid_ref: string | null
  Adress: string | null
  countryOfOrigin: string
  storeCount?: number
  /** What all member accounts owe together. */
  balance?: number
  /**
   * Further fields are typed unknown and need narrowing before use; an update sends them along
   * with the rest of the record.
   */
  [field: string]: unknown
}

export const mainDebtorModule = defineModule({
  state: () => ({}),

  actions: {
    async getAllMainDebtors(_: Context<object>): Promise<MainDebtorRecord[]> {
      return getList(backOffice`mainDebtor/${await storeDB()}/getAll`, { orEmpty: true })
    },
    async createMainDebtor(_: Context<object>, debtor: Omit<MainDebtorRecord, 'id'>): Promise<void> {
      const employee = await Storage.getCurrentUser()
      // The employee goes into the body without the PIN; when nobody is signed in, the empty value
      // is sent on as it is.
      const body = { ...debtor, createdby: employee && withoutPin(employee) }
      await post(backOffice`mainDebtor/${await storeDB()}`, body, {
        books: ['New main debtor', debtor.name, debtor.tpin],
      })
    },
    async updateMainDebtor(_: Context<object>, debtor: Current<MainDebtorRecord>): Promise<void> {
      // The id travels twice, in the query and inside the body.
      await put(backOffice`mainDebtor/${await storeDB()}`, debtor, { query: { id: debtor.id } })
    },
    async getMainDebtorByID(_: Context<object>, id: number | string): Promise<MainDebtorRecord> {
      return getRecord(backOffice`mainDebtor/${await storeDB()}/${id}`, { having: 'id' })
    },
    /** The member accounts. */
    async getDebtorsByMainDebtor(_: Context<object>, id: number | string): Promise<DebtorRecord[]> {
      return getList(backOffice`mainDebtor/${await storeDB()}/getStoresByMainDebtor`, { query: { id } })
    },
    // The field names go out as the request body, so renaming `main` or `child` changes what the
    // service receives. Removal names the same pair `mainID` and `storeID`, and sends them in the
    // query.
    async addStoreToMainDebtor(_: Context<object>, member: { main: number | string; child: string }): Promise<void> {
      await post(backOffice`mainDebtor/${await storeDB()}/addStoreToMainDebtor`, member)
    },
    async removeStoreFromMainDebtor(
      _: Context<object>,
      member: { mainID: number | string; storeID: string },
    ): Promise<void> {
      await del(backOffice`mainDebtor/${await storeDB()}/removeStoreFromMainDebtor`, { query: member })
    },

    async printMainDebtorStatement(_: Context<object>, id: number | string): Promise<void> {
      openForPeriod(franchiseLegacy`account/getMainDebtorStatement/${await storeDB()}`, id)
    },
    async exportMainDebtorInvoices(_: Context<object>, id: number | string): Promise<void> {
      openForPeriod(franchiseLegacy`account/getMainDebtorInvoices/${await storeDB()}`, id)
    },
    async exportMainDebtorCredits(_: Context<object>, id: number | string): Promise<void> {
      openForPeriod(franchiseLegacy`account/getMainDebtorCredits/${await storeDB()}`, id)
    },
    async exportMainDebtorPayments(_: Context<object>, id: number | string): Promise<void> {
      openForPeriod(franchiseLegacy`AccPayments/getMainDebtorPayments/${await storeDB()}`, id)
    },
  },
})

/** Opens a document of the shared period, with its times where it has some. */
function openForPeriod(address: Address, id: number | string): void {
  // `id` comes after the spread, so no field of the period can replace it: for account 7 the query
  // holds the period's fields and id 7.
  openDocument(withQuery(address, { ...period.range, id }))
}
