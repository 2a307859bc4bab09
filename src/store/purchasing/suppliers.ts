/*
 * Turns the screens' supplier requests into calls to the back office and franchise services,
 * addressed with the current store's database. The module keeps no state, so replies go straight
 * back to the caller. Most lists of one supplier pass through `rowsOf`, which adds the shared
 * period, while search replies pass through `supplierRows`, which evens out their field names.
 * Payments are handed to `pay` with a ready address and body, and statements and exports open as
 * documents instead of returning data.
 */
import { openDocument } from '@/core/navigation/documents'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import {
  backOffice,
  del,
  franchise,
  franchiseLegacy,
  getList,
  getNumber,
  getRecord,
  post,
  postForList,
  put,
  withQuery,
} from '@/core/requests/http'
import type { Current } from '@/core/kit/record/record'
import type { BookingName } from '@/core/requests/repeats'
import { isNothing } from '@/core/requests/replies'
import { wholeDays, type DateRange } from '@/core/values/dates'
import { isRecord } from '@/core/values/shapes'
import { period } from '@/core/values/period'
import type { CurrencyRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { refuseUnsendableText } from '@/core/requests/textCheck'
import { pay, type PaymentRoute } from '@/store/finance/pettyCash'
import type { PurchaseOrderRow } from './purchaseOrders'
import type { Context } from '@/store/store'

/**
 * Ids and supplier codes share this type, so the compiler won't notice when one is passed for the
 * other. The parameter name tells which one an action expects.
 */
type Code = number | string

/** A supplier. `currency` arrives as the currency's id and is sent as the whole record. */
export interface SupplierRecord {
  Id?: Code
  /**
   * Part of the address when a record is updated. `createSupplier` leaves it out of its input
   * type.
   */
  SuppCode: string
  SupplierName: string
  TPin?: string
  /** Registered for VAT: "0", "1" or a boolean. */
  VAT?: string | boolean | number
  Vat_Reg?: boolean
  smart_inv?: boolean
  archived?: boolean
  /** Created in every store of the franchise. */
  franchiseSupplier?: boolean
  Cell?: string
  Email?: string
  Adr1?: string
  /** Days to pay. */
  Terms?: number
  currency?: number | CurrencyRecord
  Bank?: string
  AccNumber?: string
  /** What the store owes, in the supplier's currency. */
  Balance?: number
  PaymentAccount?: string
  PaymentMethod?: string
  Layby?: string
}

export interface SupplierSearchFilter {
  SupplierName?: string
  Name?: string
  tpin?: string
  contact?: string
  /**
   * `searchSuppliers` posts the filter as it stands: an omitted limit or offset gets no default on
   * this side.
   */
  Limit?: number
  offset?: number
  archived?: boolean
  /** Column and direction: "SupplierName asc". */
  orderBy?: string
}

/**
 * Rows keep whatever else the service sent. Only `SuppCode` and `SupplierName` are filled in by
 * `supplierRows`; the other fields are as they arrived.
 */
export interface SupplierListRow {
  Id: Code
  SuppCode: string
  SupplierName: string
  Name?: string
  Tpin: string
  Cell: string
  Balance: number
  Symbol: string
  smartInv?: boolean | number
  VAT?: string | boolean | number
  currency?: number
}

export interface SupplierGrvRow {
  GrvNum: number
  InvNum: string
  /** 1 or true once finalised, else saved for later. */
  processed: boolean | number
  Date: string
  Amount: number
  Total?: number
  InclAmount?: number
  Supplier: string
  User: string
  /** What some services send in place of `InvNum`, `Date` and `User`. */
  Reference?: string
  created?: string
  CreatedDate?: string
  user?: string
  processedDate?: string | null
  rate?: number
  storeName?: string
  storeDB?: string
}

export interface SupplierGrvReturnRow {
  GrvNum: number
  InvNum: string
  Date: string
  Amount: number
  createdBy: string
  User?: string
  storeName?: string
  storeDB?: string
}

export interface SupplierOtherInvoiceRow {
  /**
   * `creditExpense` sends this number as `id`.
   */
  orderNum: number
  description: string
  created: string
  user: string
  Total: number
  storeName?: string
  /**
   * Decides in `creditExpense` which store's database the return is addressed to; without it the
   * current store is used.
   */
  storeDB?: string
}

export interface SupplierPaymentRow {
  id: number
  Reason: string
  InvoiceNumber: string
  /** The amount paid. */
  Inclusive: number
  Date: string
  User: string
  storeName?: string
  storeDB?: string
}

export interface SupplierLedgerEntry {
  /**
   * Goes into the address, after the supplier's code, when `voidOrphanLedgerEntry` voids the
   * entry.
   */
  ledgerId: number
  date: string
  type: string
  reason: string
  amount: number
  debit: boolean
  /** No payment record matches the entry. */
  orphan: boolean
}

export interface ConsignmentInvoiceRow {
  date: string
  descriptionOfGoodsServices: string
  invoiceDate: string
  invoiceNumber: string
  user: string
  total: number
}

export interface ConsignmentStatRow {
  stockcode: string
  description: string
  qtyReceived: number
  valueReceived: number
  qtySold: number
  valueSold: number
}

export interface SupplierProductSoldRow {
  PLU: string
  Description: string
  qtySold: number
  cost: number
  soldValue: number
}

export interface SupplierProductBoughtRow {
  PLU: string
  Description: string
  qtyReceived: number
  valueReceived: number
  percentageIncrease: number
}

/** A payment to a supplier on account. */
export interface SupplierPaymentForm extends PaymentRoute {
  SupID: string
  invoiceNumber?: string
  /** Name of the safe or account that pays. */
  PaidFrom: string
  /** "yyyy-MM-dd HH:mm:ss" */
  date: string
  Store: boolean
  hasVat: boolean
  SupPayment: boolean
  Expense: string | null
  /**
   * Reaches `pay` as `method` and is not part of the body built for the service.
   */
  expenseMethod?: string
}

/**
 * Built from supplier, amount, invoice number and reason: supplier 12, 500, "INV7" and "Stock"
 * give ["Payment to supplier 12", 500, "INV7", "Stock"]. The date and the paying account are left
 * out, so two payments that differ only in those get equal names.
 */
export const supplierPaymentName = ({ SupID, InclAmount, invoiceNumber, Reason }: SupplierPaymentForm): BookingName => [
  `Payment to supplier ${SupID}`,
  InclAmount,
  invoiceNumber,
  Reason,
]

/** The store's suppliers: their records, what passed between them and the store, their documents and payments. */
export const supplierModule = defineModule({
  // Nothing is cached here. As no `lifetime` is given, the registry treats the module as belonging
  // to the store, so the `commit` in an action's context stops having effect once another store
  // becomes current. That matters for `makeSupplerPayment`, which passes its context on.
  state: () => ({}),

  actions: {
    async getAllSuppliers(_: Context<object>, filter: SupplierSearchFilter): Promise<SupplierListRow[]> {
      return searchSuppliers(await storeDB(), filter)
    },
    async getSupplierByCode(_: Context<object>, code: Code): Promise<SupplierRecord> {
      return getRecord(backOffice`creditor/${await storeDB()}/${code}`, { having: 'SuppCode' })
    },
    async createSupplier(_: Context<object>, supplier: Omit<SupplierRecord, 'SuppCode'>): Promise<void> {
      // Comes before the request is built, so a record that this check throws on is never posted.
      refuseUnsendableText(supplier, unsendable)
      // Rests on the name alone: two new suppliers with the same name get the same booking name.
      const books = `New supplier ${supplier.SupplierName}`
      // `user` follows the spread, so the acting user replaces any `user` that the record already
      // carries.
      await post(franchise`supplier/${await storeDB()}`, { ...supplier, user: await actingUser() }, { books })
    },
    async updateSupplier(_: Context<object>, supplier: Current<SupplierRecord>): Promise<void> {
      refuseUnsendableText(supplier, unsendable)
      // The address takes its code from the record itself, so an edited `SuppCode` would point at
      // another supplier. A change of code goes through `changeCode`, which sends the old and the
      // new one together.
      await put(franchise`supplier/${await storeDB()}/${supplier.SuppCode}`, { ...supplier, user: await actingUser() })
    },
    async changeSupplier(_: Context<object>, change: CodeChange): Promise<void> {
      await changeCode(change)
    },
    /** Shows nothing when it fails. */
    async updateSupplierCode(_: Context<object>, change: CodeChange): Promise<void> {
      await changeCode(change)
    },
    async DeleteSupplierz(_: Context<object>, code: Code): Promise<void> {
      await del(franchise`supplier/${await storeDB()}/${code}`)
    },

    async getTotalOwing(_: Context<object>): Promise<number> {
      return getNumber(backOffice`creditor/${await storeDB()}/getTotalOwing`, { orEmpty: true })
    },
    async getSupplierBalance(_: Context<object>, id: Code): Promise<number> {
      return getNumber(backOffice`creditor/${await storeDB()}/getSupplierBalance`, { query: { id }, orEmpty: true })
    },
    // One request covers all the ids. Each row names its id, so match rows by that and not by
    // their position.
    async getSupplierBalances(_: Context<object>, IDs: Code[]): Promise<{ id: Code; balance: number }[]> {
      return postForList(backOffice`creditor/${await storeDB()}/getSupplierBalances`, { IDs }, { orEmpty: true })
    },

    // Lists of one supplier in the shared period. An empty reply is an empty list.
    async getGRVsBySupplier(_: Context<object>, id: Code): Promise<SupplierGrvRow[]> {
      // The same list as `readVouchersOf`, but always for the shared period.
      return rowsOf('grvs', id)
    },
    async getCreditNotesBySupplier(_: Context<object>, id: Code): Promise<SupplierGrvReturnRow[]> {
      return rowsOf('grvreturns', id)
    },
    async getInvoicesBySupplier(_: Context<object>, id: Code): Promise<SupplierOtherInvoiceRow[]> {
      return rowsOf('otherInvoices', id)
    },
    async getPaymentsBySupplier(_: Context<object>, id: Code): Promise<SupplierPaymentRow[]> {
      return rowsOf('payments', id)
    },
    async getProductsSoldBySupplier(_: Context<object>, id: Code): Promise<SupplierProductSoldRow[]> {
      return rowsOf('getProductsSold', id)
    },
    async getProductsBoughtBySupplier(_: Context<object>, id: Code): Promise<SupplierProductBoughtRow[]> {
      return rowsOf('getProductsBought', id)
    },
    async getConsignmentDataBySupplier(_: Context<object>, id: Code): Promise<ConsignmentStatRow[]> {
      return rowsOf('getConsignmentStats', id)
    },
    async getPurchaseOrdersBySupplier(_: Context<object>, id: Code): Promise<PurchaseOrderRow[]> {
      return readOrdersOf(id, period.range)
    },
    async getConsignmentInvoices(_: Context<object>, supplierID: Code): Promise<ConsignmentInvoiceRow[]> {
      // Filled before the wait for the database name, so a change of the period during that wait
      // does not affect this request. The supplier goes as `supplierID` here, whereas `rowsOf`
      // sends `id`.
      const query = { ...period.range, supplierID }
      return getList(franchise`GRV/${await storeDB()}/getConsignmentInvoicesBySupplier`, { query, orEmpty: true })
    },
    async getSupplierLedgerEntries(_: Context<object>, code: Code): Promise<SupplierLedgerEntry[]> {
      // Sends no period, so the entries are not narrowed by the shared one.
      return getList(backOffice`creditor/${await storeDB()}/ledger-entries/${code}`, { orEmpty: true })
    },
    async voidOrphanLedgerEntry(
      _: Context<object>,
      { supplierCode, ledgerId }: { supplierCode: Code; ledgerId: Code },
    ): Promise<void> {
      await post(backOffice`creditor/${await storeDB()}/ledger-entries/${supplierCode}/void/${ledgerId}`, {
        user: await actingUser(),
      })
    },

    async makeSupplerPayment(context: Context<object>, form: SupplierPaymentForm): Promise<void> {
      // `expenseMethod` is left out here because it travels separately, as the `method` given to
      // `pay`.
      const { SupID, InclAmount, invoiceNumber, PaidFrom, date, Store, hasVat, SupPayment, Expense, Reason } = form
      const User = await actingUser()
      // Lists its fields one by one instead of spreading the form, so a field added to the form
      // reaches the service only when it is named here too.
      const body = {
        SupID,
        InclAmount,
        invoiceNumber,
        PaidFrom,
        date,
        Store,
        hasVat,
        SupPayment,
        Expense,
        Reason,
        ExclAmout: InclAmount,
        User,
      }
      const url = backOffice`Payments/${await storeDB()}/SupplierPayment`
      // The payment isn't posted here: `pay` receives the whole form along with the address and
      // body prepared above.
      await pay(context, form, {
        expenseType: 'Supplier Payment',
        subType: '',
        books: supplierPaymentName(form),
        url,
        body,
        method: form.expenseMethod,
      })
    },
    async creditSupplierPayment(_: Context<object>, id: Code): Promise<void> {
      await post(backOffice`Payments/${await storeDB()}/returnSupplierPayment`, { user: await actingUser(), id })
    },
    /** Takes back an invoice for something other than stock, in the store that it belongs to. */
    async creditExpense(_: Context<object>, invoice: { orderNum: Code; storeDB?: string }): Promise<void> {
      // With `||` an empty name also falls back to the current store. An invoice with `storeDB`
      // "shop2" is returned under Payments/shop2/returnExpense, whichever store is current.
      const database = invoice.storeDB || (await storeDB())
      await post(backOffice`Payments/${database}/returnExpense`, { user: await actingUser(), id: invoice.orderNum })
    },

    async printSupplierStatement(_: Context<object>, id: Code): Promise<void> {
      // Carries only the supplier's id, no period; the PDF statement below takes the code and the
      // period instead.
      openDocument(withQuery(franchiseLegacy`supplier/ExportStatement/${await storeDB()}`, { id }))
    },
    async printPDFSupplierStatement(_: Context<object>, code: Code): Promise<void> {
      openDocument(withQuery(franchiseLegacy`PDFReport/SupLedger/${code}/${await storeDB()}`, wholeDays(period.range)))
    },
    async exportConsignmentDataBySupplier(_: Context<object>, id: Code): Promise<void> {
      openDocument(
        withQuery(franchiseLegacy`supplier/ExportConsignmentStats/${await storeDB()}`, { ...period.range, id }),
      )
    },
  },
})

/**
 * Takes the database as an argument, so a caller can search a store other than the current one.
 * The promise rejects when the reply holds no list, because `supplierRows` throws.
 */
export const searchSuppliers = (database: string, filter: SupplierSearchFilter): Promise<SupplierListRow[]> =>
  post(backOffice`creditor/${database}/search`, filter, { as: 'read' }).then(supplierRows)

interface CodeChange {
  newID: Code
  oldID: Code
}

const unsendable = 'Invalid supplier data - contains non-UTF-8 characters'

async function changeCode(change: CodeChange): Promise<unknown> {
  return put(backOffice`creditor/${await storeDB()}/updateID`, change)
}

export const readVouchersOf = (id: Code, range: DateRange) => rowsOf<SupplierGrvRow>('grvs', id, range)

/**
 * `range` defaults to the shared period as it is at the time of each call. `Row` is only the
 * caller's word for the shape: nothing here checks the rows against it.
 */
async function rowsOf<Row>(list: string, id: Code, range = period.range): Promise<Row[]> {
  const address = backOffice`creditor/${await storeDB()}/${list}`
  return postForList(address, { ...range, id }, { orEmpty: true })
}

/** The search answers with a list or with a page of one, and services of different ages name code and name differently. */
function supplierRows(reply: unknown): SupplierListRow[] {
  // An empty reply becomes an empty list, a page gives its `content`, and anything else must
  // itself be the list. A record without `content` therefore ends in the error below.
  const rows = isNothing(reply) ? [] : isRecord(reply) ? reply.content : reply
  if (!Array.isArray(rows)) throw new Error('The service sent no list of suppliers.')
  // `??` keeps an empty code and replaces only a missing one, while `||` also passes over an empty
  // name. So { id: 7, SupplierName: "", Name: "Mill" } gets `SuppCode` 7 and `SupplierName`
  // "Mill".
  return rows.map((row) => ({
    ...row,
    SuppCode: row.SuppCode ?? row.id,
    SupplierName: row.SupplierName || row.Name || row.Supplier || '',
  }))
}

/** The purchase orders that a supplier was sent in a period. */
export async function readOrdersOf(id: Code, range: DateRange): Promise<PurchaseOrderRow[]> {
  const address = backOffice`purchaseOrder/${await storeDB()}/getBySupplier`
  return getList(address, { query: { ...range, id }, orEmpty: true })
}
