import { actingUser, requireSalesWriteUser, storeDB } from '@/core/currentSession'
import { encodeRecord } from '@/core/base64'
import { shown, shownAndAbsorbed } from '@/core/failures/errorHandler'
import { isRecord } from '@/core/flags'
import { openResponseFile } from '@/core/hosts/files'
import { backOffice, bulkInvoicing, del, franchise, franchiseLegacy, get, onlineSales, post, postForFile, withQuery } from '@/core/http'
import { openUrl } from '@/core/links'
import { whileLoading } from '@/core/loading'
import { throwErr } from '@/core/messages'
import { period } from '@/core/period'
import { ask } from '@/core/questions'
import type { CurrencyRecord } from '@/core/records'
import { settings } from '@/core/settings'
import { Storage, withoutPin } from '@/core/storage'
import type { Context } from './store'

/** Filters of the invoice search; null asks for all. */
export interface InvoiceFilters {
  InvNum?: string
  smartInvoiceNumber?: string
  SaleTotal?: number | null
  PaymentType?: string | null
  limit?: number | string | null
  isSmartInvoice?: boolean | null
  /** Sent only by stores that are linked to the system. */
  isSapInvoice?: boolean
  isSage300Invoice?: boolean
}

export interface InvoiceSearchRow {
  InvNum: string
  smartInvoiceNumber: string | null
  Total: number | string
  vatTotal: number | string
  PaymentType: string
  FullName: string | null
  Name: string | null
  /** Below 0 on a credit note. */
  TotalQty: number | string
  date: string
  user: string
  PC: string
  Symbol: string
  curRate: number
  CustomerID: string | null
  /** 1 when the fiscal service accepted it, 0 when it didn't. */
  sentToSmartInvoice: number | null
  isSapInvoice: boolean
  isSage300Invoice: boolean
  /** A list, or the same as text in several forms. */
  creditNoteNumbers: string | (string | number)[] | null
}

export interface InvoiceLine {
  Plu: string
  Description: string
  Qty: number
  unitPrice?: number
  SaleTotal?: number
  /** Price of one, with VAT. */
  Unit: number
  /** Price of the whole line, with VAT. */
  Line: number
  VAT: number
  Discount: number
  curRate?: number
  saleline?: number | string
  CookingMsg?: string
  CookingNum?: number | null
  instructions?: Record<string, unknown>[]
  [field: string]: unknown
}

export interface InvoiceLinesRecord {
  InvNum: string
  CustomerName: string | null
  CustomerID: string | null
  SaleDate?: string
  date?: string
  PaymentType: string
  total: number
  items: InvoiceLine[]
}

/** Posts an invoice to an accounting system again. */
export interface PostingRetry {
  invoiceNumber: string | number
  reason?: string
}

export interface QuoteFilters {
  Name?: string
  /** An employee's user name; the signed-in employee when empty. */
  User?: string | null
  customerName?: string
  quoteNumber?: string
  limit?: number | string
  orderBy?: SortOrder
  processed?: boolean
}

export interface SortOrder {
  field: string
  direction: 'asc' | 'desc'
}

export interface QuoteRow {
  saleNum: string
  /** The quote's reference. */
  Name: string
  customerName: string
  customerID: string
  created: string
  User: string
  Amount: number
  Symbol: string
  processed: boolean | number
}

/** A quote as the list of one customer holds it. */
export interface DebtorQuoteRow {
  saleNumber: string
  Name: string
  date: string
  user: string
  total: number
  customer: string
  customerName: string
  processed: boolean | number
}

/** The customer as the quote editor wants to know it. */
export interface QuoteEditorCustomer {
  Id?: string
  Name: string
  Surname?: string
  CellNumber?: string
  Balance?: number
  vat?: string
  DiscountType?: string
  DiscountAmount?: number | string
}

/** What the quote editor opens with: nothing for an empty quote, `quoteID` to go on with one. */
export interface QuoteStart {
  customerID?: string
  currency?: CurrencyRecord | number | string | null
  debtors?: QuoteEditorCustomer[]
  quoteID?: string
}

export interface CreditEntireInvoiceRequest {
  invoiceNumber: string | number
  customerID: string | number | null
  user?: string
  reference?: string
  refundReason?: string
  refundReasonCode?: string
  pc?: string
}

/** A sale that takes back some lines of an invoice. */
export interface RefundSaleRecord {
  /** The invoice that is credited. */
  invoice: string | number
  items: object[]
  refund: true
  total: number
  user?: string
  User?: string
  /** Another store than the current one. */
  storeDB?: string
  [field: string]: unknown
}

export interface InvoiceCredit {
  creditEntireInvoice: boolean
  data?: CreditEntireInvoiceRequest
  invoiceData?: RefundSaleRecord
}

/** The number of the credit note or invoice that a service made. */
export interface SaleReply {
  response?: { invoice?: string | number }
  [field: string]: unknown
}

/** Fiscal invoices to print: a whole batch, or those named "store>number". */
export interface BulkInvoiceSelection {
  processed: boolean
  batch: string | number | null
  group: string | null
  auditNumbers: string[]
  customerName?: string
}

export interface BulkBatchStats {
  total: number
  success: number
  pending: number
  fail: number
  invoiceList: Record<string, unknown>[]
}

/** Invoices, quotes and credits: the part of the customer module that deals with sales documents. */
export const salesDocumentActions = {
  async getAllInvoices(_: Context<object>, filters: InvoiceFilters = {}): Promise<InvoiceSearchRow[]> {
    const rows = await shown(post<InvoiceSearchRow[]>(backOffice`other/${await storeDB()}/searchSales`, { ...period.range, ...filters }))
    return Array.isArray(rows) ? rows.map((row) => ({ ...row, isSapInvoice: wasPosted(row.isSapInvoice) })) : rows
  },
  async getInvoiceLines(_: Context<object>, invoice: string | number | { storeDB?: string; invNum: string | number }): Promise<InvoiceLinesRecord> {
    const { storeDB: database, invNum } = isRecord(invoice) ? invoice : { invNum: invoice }
    return shown(get(franchise`completedsale/${database || (await storeDB())}/getInvNum`, { query: { invoice: invNum } }))
  },
  async retrySapInvoice(_: Context<object>, retry: PostingRetry): Promise<{ success?: boolean }> {
    return postAgain('sap', retry)
  },
  async retrySageInvoice(_: Context<object>, retry: PostingRetry): Promise<{ success?: boolean }> {
    return postAgain('sage', retry)
  },
  async retrySage300Invoice(_: Context<object>, retry: PostingRetry): Promise<{ success?: boolean }> {
    return postAgain('sage300', retry)
  },

  async getAllQuotes(_: Context<object>, filters: QuoteFilters = {}): Promise<QuoteRow[]> {
    return searchQuotes(filters)
  },
  /** The same search; lists with a chosen user ask for it by this name. */
  async getAllQuotes2(_: Context<object>, filters: QuoteFilters = {}): Promise<QuoteRow[]> {
    return searchQuotes(filters)
  },
  async getQuotedTotal(_: Context<object>): Promise<number> {
    return shown(get(backOffice`debtor/${await storeDB()}/getQuotedTotal`, { query: { ...period.range, User: await actingUser() } }))
  },
  async getQuotesByDebtor(_: Context<object>, id: string): Promise<DebtorQuoteRow[]> {
    return shown(post(franchise`savetable/${await storeDB()}/search`, { Name: '', customerID: id }))
  },
  /** Opens the quote editor in a window of its own, for this employee and store. */
  async createQuote(_: Context<object>, { customerID, currency, debtors, quoteID }: QuoteStart = {}): Promise<void> {
    if (!settings.quoteEditorUrl) return throwErr('The address of the quote editor is not set up.')
    const account = await Storage.getMobileUser()
    const handoff = { user: await actingUser(), mobileUser: account && withoutPin(account), store: await Storage.getCurrentStore(), customerID, currency, debtors, quoteID }
    openUrl(`${settings.quoteEditorUrl}?quoteData=${encodeRecord(handoff)}`)
  },
  /** Asks for a reference. Answers the new invoice's number, or false when it was left or failed. */
  async convertQuoteToInvoice(_: Context<object>, saleNumber: string | number): Promise<string | number | false> {
    const address = backOffice`debtor/${await storeDB()}/convertQuoteToInvoice`
    const user = await actingUser()
    const { result } = await ask<SaleReply | undefined>({
      title: 'Reference',
      icon: 'question',
      fields: [{ name: 'reference', label: 'Reference' }],
      work: ({ reference }) => shownAndAbsorbed(post(address, { user, saleNumber, reference: reference ?? '' }), 'Conversion Failed', { surface: 'modal' }),
    })
    return result?.response?.invoice ?? false
  },
  async exportQuoteToInvoice({ dispatch }: Context<object>, quote: { exportCountry: string; saleNumber: string | number; reference: string | null }): Promise<void> {
    const reply = await shown(post<SaleReply>(backOffice`debtor/${await storeDB()}/convertQuoteToInvoice`, { user: await actingUser(), ...quote }))
    const invoice = reply?.response?.invoice
    if (invoice) void dispatch('printInvoice', { invoice, reprint: false })
  },
  async deleteQuote(_: Context<object>, saleNumber: string | number): Promise<void> {
    await shown(del(onlineSales`tables/${await storeDB()}/void/${saleNumber}`))
  },
  async exportQuotesList(_: Context<object>, filters: QuoteFilters): Promise<void> {
    openUrl(withQuery(franchiseLegacy`account/exportQuotes/${await storeDB()}`, { ...filters, orderBy: sortText(filters.orderBy) }))
  },

  /** Answers the number of the credit note. */
  async creditEntireInvoice(_: Context<object>, credit: CreditEntireInvoiceRequest): Promise<string | number | undefined> {
    const user = requireSalesWriteUser(await Storage.getCurrentUser(), 'debtor-module.creditEntireInvoice.creditEntireAccountInvoice')
    const address = onlineSales`invoice/${await storeDB()}/creditEntireAccountInvoice`
    const reply = await whileLoading(() => shown(post<SaleReply>(address, { ...credit, user, PC: 'Online' })))
    return reply?.response?.invoice
  },
  /** Answers the number of the credit note, or the reply as it came when it names none. */
  async creditPartialInvoice(_: Context<object>, sale: RefundSaleRecord): Promise<string | number | SaleReply> {
    const user = await refundUser(sale, 'debtor-module.creditPartialInvoice.invoiceMobile')
    const address = onlineSales`invoice/${sale.storeDB || (await storeDB())}/mobile`
    const reply = await whileLoading(() => shown(post<SaleReply>(withQuery(address, { android: true }), { ...sale, user })))
    return reply?.response?.invoice ?? reply
  },
  async processInvoiceCredit(_: Context<object>, { creditEntireInvoice, data, invoiceData }: InvoiceCredit): Promise<SaleReply | string | number> {
    if (creditEntireInvoice) return shown(post(onlineSales`invoice/${await storeDB()}/creditEntireAccountInvoice`, data))
    const user = await refundUser(invoiceData, 'debtor-module.processInvoiceCredit.invoiceMobile')
    return shown(post(onlineSales`invoice/${await storeDB()}/mobile`, { ...invoiceData, user }, { query: { android: true } }))
  },

  async getSmartZephraGroup(_: Context<object>): Promise<{ group: string }[]> {
    return shown(get(bulkInvoicing`zephra/groups`))
  },
  async getBatchesByRange(_: Context<object>, { group, limit }: { group: string; limit: number | string }): Promise<BulkBatchStats> {
    const { from, to } = period.range
    return shown(get(bulkInvoicing`zephra/stats`, { query: { group, from, to, limit } }))
  },
  async deleteBulkSingleInvoice(_: Context<object>, id: string | number): Promise<void> {
    await shown(post(bulkInvoicing`zephra/delete`, undefined, { query: { id } }))
  },
  async deleteBulkBatch(_: Context<object>, batch: string | number): Promise<void> {
    await shown(post(bulkInvoicing`zephra/delete-batch/${batch}`))
  },
  /** True once the document is handed over. */
  async printPDFInvs(_: Context<object>, selection: BulkInvoiceSelection): Promise<true | undefined> {
    try {
      const { data } = await postForFile(bulkInvoicing`zephra/download`, selection)
      await openResponseFile({ data: new Blob([data], { type: 'application/pdf' }), headers: { 'content-type': 'application/pdf' } }, 'Bulk_Invoices')
      return true
    } catch (error) {
      const message = error instanceof Error && error.message
      if (!message) return shown(Promise.reject(error))
      void ask({ title: 'Download Failed', text: `Error :: ${message}`, icon: 'error', confirm: 'OK', cancel: false })
    }
  },

  /** The service turns the note back into its quote. */
  async deleteDeliveryNote(_: Context<object>, saleNumber: string | number): Promise<void> {
    await shown(del(backOffice`deliveryNotes/${await storeDB()}/${saleNumber}`, { query: { user: await actingUser() } }))
  },
}

/** An address holds a sort order as text: "Name asc". */
export function sortText(order: string | SortOrder | undefined): string | undefined {
  return typeof order === 'object' ? `${order.field} ${order.direction}` : order
}

/** This flag has its own rule: the text "true" doesn't count. */
const wasPosted = (flag: unknown) => flag === true || flag === 1 || flag === '1'

async function postAgain(system: 'sap' | 'sage' | 'sage300', { invoiceNumber, reason }: PostingRetry): Promise<{ success?: boolean }> {
  const reply = await shown(post<{ success?: boolean }>(onlineSales`invoice/${await storeDB()}/${system}/retry/${invoiceNumber}`, reason ? { reason } : undefined))
  if (reply?.success !== false) void ask({ title: 'Success', text: 'Invoice retry initiated successfully', icon: 'success', cancel: false, closeAfter: 2000 })
  return reply
}

async function searchQuotes(filters: QuoteFilters): Promise<QuoteRow[]> {
  const body = { ...period.range, ...filters, User: filters.User || (await actingUser()) }
  return shown(post(backOffice`debtor/${await storeDB()}/searchAllQuotes`, body))
}

async function refundUser(sale: RefundSaleRecord | undefined, context: string): Promise<string> {
  const named = sale?.user || sale?.User
  const checked = requireSalesWriteUser(named || (await Storage.getCurrentUser()), context)
  return named || checked
}
