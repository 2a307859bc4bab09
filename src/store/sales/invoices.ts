import { requireSalesWriteUser, storeDB } from '@/core/storage/currentSession'
import { isSet } from '@/core/values/flags'
import { isRecord } from '@/core/values/shapes'
import { backOffice, franchise, getRecord, onlineSales, post, postForList } from '@/core/requests/http'
import { period } from '@/core/values/period'
import { ask } from '@/core/dialogs/questions'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import type { Context } from '@/store/store'

/** Filters of the invoice search; null asks for all. */
export interface InvoiceFilters {
  /** In place of the shared period. */
  from?: string
  to?: string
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
  instructions?: object[]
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
  /** One of many: the caller tells how it went, and nothing else does. */
  isOfBatch?: boolean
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
  items: InvoiceLine[]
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

/** Invoices of the store, and the credits that take them back. */
export const invoicesModule = defineModule({
  state: () => ({}),

  actions: {
    async getAllInvoices(_: Context<object>, filters: InvoiceFilters = {}): Promise<InvoiceSearchRow[]> {
      const rows = await postForList<InvoiceSearchRow>(backOffice`other/${await storeDB()}/searchSales`, {
        ...period.range,
        ...filters,
      })
      return Array.isArray(rows) ? rows.map((row) => ({ ...row, isSapInvoice: wasPosted(row.isSapInvoice) })) : rows
    },
    async getInvoiceLines(
      _: Context<object>,
      invoice: string | number | { storeDB?: string; invNum: string | number },
    ): Promise<InvoiceLinesRecord> {
      const { storeDB: database, invNum } = isRecord(invoice) ? invoice : { invNum: invoice }
      return getRecord(franchise`completedsale/${database || (await storeDB())}/getInvNum`, {
        query: { invoice: invNum },
        having: 'items',
      })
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

    /** Returns the number of the credit note. */
    async creditEntireInvoice(
      _: Context<object>,
      credit: CreditEntireInvoiceRequest,
    ): Promise<string | number | undefined> {
      const user = requireSalesWriteUser(
        await Storage.getCurrentUser(),
        'debtor-module.creditEntireInvoice.creditEntireAccountInvoice',
      )
      const address = onlineSales`invoice/${await storeDB()}/creditEntireAccountInvoice`
      const reply = await post<SaleReply>(address, { ...credit, user, PC: 'Online' }, creditOf(credit.invoiceNumber))
      return reply?.response?.invoice
    },
    /** Returns the number of the credit note, or the reply as it came when it names none. */
    async creditPartialInvoice(_: Context<object>, sale: RefundSaleRecord): Promise<string | number | SaleReply> {
      const user = await refundUser(sale, 'debtor-module.creditPartialInvoice.invoiceMobile')
      const address = onlineSales`invoice/${sale.storeDB || (await storeDB())}/mobile`
      const query = { android: true }
      const reply = await post<SaleReply>(address, { ...sale, user }, { query, ...creditOf(sale.invoice) })
      return reply?.response?.invoice ?? reply
    },
    async processInvoiceCredit(
      _: Context<object>,
      { creditEntireInvoice, data, invoiceData }: InvoiceCredit,
    ): Promise<SaleReply | string | number> {
      if (creditEntireInvoice) {
        const address = onlineSales`invoice/${await storeDB()}/creditEntireAccountInvoice`
        return post(address, data, creditOf(data?.invoiceNumber))
      }
      const user = await refundUser(invoiceData, 'debtor-module.processInvoiceCredit.invoiceMobile')
      return post(
        onlineSales`invoice/${await storeDB()}/mobile`,
        { ...invoiceData, user },
        { query: { android: true }, ...creditOf(invoiceData?.invoice) },
      )
    },
  },
})

/**
 * One name for every credit of an invoice, whole or of whatever lines: after a lost answer the money may have been paid
 * out, so another one needs a question.
 */
export const creditName = (invoice: string | number | undefined) => `Credit of invoice ${invoice}`
const creditOf = (invoice: string | number | undefined) => ({ books: creditName(invoice) })

/** This flag has its own rule: the text "true" doesn't count. */
const wasPosted = (flag: unknown) => isSet(flag) && flag !== 'true'

async function postAgain(
  system: 'sap' | 'sage' | 'sage300',
  { invoiceNumber, reason, isOfBatch }: PostingRetry,
): Promise<{ success?: boolean }> {
  const address = onlineSales`invoice/${await storeDB()}/${system}/retry/${invoiceNumber}`
  // The reason names the button: another one would post the invoice a second time.
  const reply = await post<{ success?: boolean }>(address, reason ? { reason } : undefined, { books: address })
  if (isOfBatch) return reply
  void ask({
    title: 'Success',
    text: 'Invoice retry initiated successfully',
    icon: 'success',
    cancel: false,
    closeAfter: 2000,
  })
  return reply
}

async function refundUser(sale: RefundSaleRecord | undefined, context: string): Promise<string> {
  const named = sale?.user || sale?.User
  const checked = requireSalesWriteUser(named || (await Storage.getCurrentUser()), context)
  return named || checked
}
