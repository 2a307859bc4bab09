import { openDocument } from '@/core/navigation/documents'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { wholeDays } from '@/core/values/dates'
import {
  backOffice,
  franchise,
  franchiseLegacy,
  getNumber,
  getRecord,
  onlineSales,
  post,
  postForList,
  printing,
  withQuery,
} from '@/core/requests/http'
import { period } from '@/core/values/period'
import type { Current } from '@/core/kit/record/record'
import type { CurrencyRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import type { BookingName } from '@/core/requests/repeats'
import { settings } from '@/core/requests/settings'
import { sortText, type SortOrder } from './quotes'
import type { Context } from '@/store/store'

/** How a customer's prices come about: a price level of the item, or a percentage of its cost or selling price. */
export type DiscountType =
  | 'Normal'
  | 'Price 1'
  | 'Price 2'
  | 'Price 3'
  | 'Price 4'
  | 'Price 5'
  | 'From Cost'
  | 'From Selling'

/** A currency of the store, or one that is known only by its symbol. */
export type DebtorCurrency = Pick<CurrencyRecord, 'Name' | 'Symbol'> & Partial<CurrencyRecord>

/** An account customer. Field names are the services' own, misspellings included. */
export interface DebtorRecord {
  /** The customer's code. The service chooses it; a record without one is a new customer. */
  Id?: string
  Name: string
  Surname?: string
  /** Tax number (TPIN). */
  vat?: string
  CellNumber?: string
  Email?: string
  Adress1?: string
  Area?: string
  country?: string
  isCash?: boolean
  Currency?: DebtorCurrency | number | string | null
  DiscountType?: DiscountType
  DiscountAmount?: number | string
  CreditLimiit?: number | string
  /** What the customer owes, in the account's currency; below 0 the account is in credit. */
  Balance?: number
  /** Symbol of the account's currency, on rows of a search. */
  Symbol?: string
  Archive?: boolean
  blocked?: boolean
  /** Save in every store of the franchise. */
  isFranchise?: boolean
  note?: string
  lpo?: string
}

type NewDebtor = DebtorRecord & { Id?: undefined }

/** Filters of the customer search: `q` from choice fields, the rest from the search form. */
export interface DebtorFilters {
  q?: string | null
  name?: string | null
  Name?: string | null
  tpin?: string | null
  contact?: string | null
  isCash?: boolean
  Limit?: number | string | null
  limit?: number | string | null
  onlyWithBalances?: boolean
  archived?: boolean
  /** "Name asc" */
  orderBy?: string | null
}

export interface DebtorBalanceEntry {
  id: string
  balance: number
}

export interface DebtorInvoiceRow {
  TranactionID: string
  date: string
  user: string
  pc: string
  amount: number | string
  paymentType?: string
  /** Set when another store of the account issued the invoice. */
  storeName?: string
  storeDB?: string
}

export interface DebtorCreditNoteRow {
  TranactionID: string
  Date: string
  User: string
  PC: string
  Amount: number | string
  storeName?: string
  storeDB?: string
}

export interface DebtorPaymentRow {
  id: number | string
  description: string
  /** The safe or ledger account that the money went to. */
  PaidFrom: string
  amount: number | string
  Date: string
  User: string
  pc: string
  storeName?: string
  storeDB?: string
}

export interface ProductSoldRow {
  PLU: string
  Description: string
  qtySold: number
  cost: number
  soldValue: number
}

/** A payment received on an account. */
export interface DebtorPaymentRecord {
  debId: string
  PayedAmount: number | string
  Des: string
  /** The safe or ledger account that the money goes to. */
  PaidFrom: string
  /** "yyyy-MM-dd" */
  datPay: string
  Cashier: boolean
}

export const customerPaymentName = ({ debId, PayedAmount, Des }: DebtorPaymentRecord): BookingName => [
  `Payment of customer ${debId}`,
  PayedAmount,
  Des,
]

export interface PaymentReply {
  /** Number of the payment: the receipt is printed with it. */
  id: number | string
  [field: string]: unknown
}

/** Customers on account, their documents and their payments. Every action answers the service's reply; nothing is kept. */
export const debtorModule = defineModule({
  state: () => ({}),

  actions: {
    /** Creates, or updates the customer whose `Id` the record holds. */
    async createDebtor(_: Context<object>, debtor: NewDebtor | Current<DebtorRecord>): Promise<DebtorRecord> {
      const db = await storeDB()
      const books = debtor.Id ? undefined : `New customer ${debtor.vat || debtor.Name}`
      return post(onlineSales`debtor/${db}`, asKeptIn(db, debtor), { books })
    },
    async getAllDebtors(_: Context<object>, filters: DebtorFilters = {}): Promise<DebtorRecord[]> {
      return postForList(franchise`debtor/${await storeDB()}/search`, searchRequest(filters), { orEmpty: true })
    },
    async getDebtorByID(_: Context<object>, id: string): Promise<DebtorRecord> {
      return getRecord(onlineSales`debtor/${await storeDB()}/${id}`, { having: 'Id' })
    },
    async getDebtorBalance(_: Context<object>, id: string): Promise<number> {
      return getNumber(backOffice`debtor/${await storeDB()}/VerifyBalance`, { query: { ID: id }, orEmpty: true })
    },
    async getDebtorBalances(_: Context<object>, ids: string[]): Promise<DebtorBalanceEntry[]> {
      return postForList(backOffice`debtor/${await storeDB()}/getDebtorBalances`, { IDs: ids }, { orEmpty: true })
    },
    async getTotalOwed(_: Context<object>): Promise<number> {
      return getNumber(backOffice`debtor/${await storeDB()}/getTotalOwed`, { orEmpty: true })
    },

    // Lists of one customer in the shared period. An empty reply is an empty list.
    async getInvoicesByDebtor(_: Context<object>, id: string): Promise<DebtorInvoiceRow[]> {
      return rowsOf('invoices', id)
    },
    async getCreditNotesByDebtor(_: Context<object>, id: string): Promise<DebtorCreditNoteRow[]> {
      return rowsOf('CreditNotes', id)
    },
    async getPaymentsByDebtor(_: Context<object>, id: string): Promise<DebtorPaymentRow[]> {
      return rowsOf('Payments', id)
    },
    async getProductsBoughtByDebtor(_: Context<object>, id: string): Promise<ProductSoldRow[]> {
      return rowsOf('getProductsBought', id)
    },

    async makeDebtorPayment(_: Context<object>, payment: DebtorPaymentRecord): Promise<PaymentReply> {
      const body = { ...payment, User: await actingUser() }
      return post(backOffice`debtor/${await storeDB()}/makePayment`, body, {
        books: customerPaymentName(payment),
      })
    },
    async makeInvoicePayment(
      _: Context<object>,
      { invoiceNumber, paidFrom }: { invoiceNumber: string | number; paidFrom: string },
    ): Promise<PaymentReply> {
      const body = { paidFrom, user: await actingUser(), invoiceNumber }
      return post(backOffice`Payments/${await storeDB()}/accountInvoicePayment`, body, {
        books: `Payment of a customer's invoice ${invoiceNumber}`,
      })
    },
    /** Takes a payment back. */
    async creditAccountPayment(_: Context<object>, id: string | number): Promise<void> {
      await post(backOffice`Payments/${await storeDB()}/returnAccountPayment`, { user: await actingUser(), id })
    },
    async printAccountPayment({ dispatch }: Context<object>, id: string | number): Promise<void> {
      await dispatch('printAccountPaymentDB', { storeDB: await storeDB(), id })
    },
    async printAccountPaymentDB(_: Context<object>, payment: { storeDB: string; id: string | number }): Promise<void> {
      openDocument(
        withQuery(printing`debtor/${payment.storeDB}/openPayment`, { PaymentID: payment.id, User: await actingUser() }),
      )
    },

    // Statements cover whole days, whatever times the period holds.
    async printDebtorStatement(_: Context<object>, id: string): Promise<void> {
      openDocument(
        withQuery(printing`debtor/${await storeDB()}/getMinistatement`, {
          ...wholeDays(period.range),
          id,
          User: await actingUser(),
        }),
      )
    },
    async excelDebtorStatement(_: Context<object>, id: string): Promise<void> {
      openDocument(
        withQuery(franchiseLegacy`account/exportStatement/${id}/${await storeDB()}`, wholeDays(period.range)),
      )
    },
    async exportCustomerList(
      _: Context<object>,
      filters: Omit<DebtorFilters, 'orderBy'> & { orderBy?: string | SortOrder },
    ): Promise<void> {
      openDocument(
        withQuery(franchiseLegacy`account/exportCustomerList/${await storeDB()}`, {
          ...filters,
          orderBy: sortText(filters.orderBy),
        }),
      )
    },
  },
})

/** Some stores keep telephone numbers without their plus sign. */
export function asKeptIn<Debtor extends Pick<DebtorRecord, 'CellNumber'>>(database: string, debtor: Debtor): Debtor {
  const { CellNumber } = debtor
  const hasNoPlus = settings.stripCellPlusStoreDBs.includes(database) && typeof CellNumber === 'string'
  return hasNoPlus ? { ...debtor, CellNumber: CellNumber.replace('+', '') } : debtor
}

/** The service reads some filters under two names. Only a true flag counts: forms also hold texts and numbers. */
function searchRequest({
  q,
  name,
  Name,
  tpin,
  contact,
  isCash,
  Limit,
  limit,
  onlyWithBalances,
  archived,
  orderBy,
}: DebtorFilters) {
  const text = name ?? Name ?? q ?? ''
  const rows = Number(Limit ?? limit ?? 50)
  return {
    name: text,
    Name: text,
    tpin: tpin ?? '',
    contact: contact ?? '',
    isCash: isCash === true,
    Limit: rows,
    limit: rows,
    onlyWithBalances: onlyWithBalances === true,
    archived: archived === true,
    orderBy: orderBy ?? 'Name asc',
  }
}

async function rowsOf<Row>(list: string, id: string): Promise<Row[]> {
  const address = backOffice`debtor/${await storeDB()}/${list}`
  return postForList(address, { ...period.range, id }, { orEmpty: true })
}
