import { openDocument } from '@/core/navigation/documents'
import { markStale, readAgainIfStale } from '@/core/navigation/waiting/holding'
import { encodeRecord } from '@/core/values/base64'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { tellFailure } from '@/core/failures/errorHandler'
import {
  backOffice,
  del,
  franchise,
  franchiseLegacy,
  getNumber,
  onlineSales,
  post,
  postForList,
  withQuery,
} from '@/core/requests/http'
import { period } from '@/core/values/period'
import { ask } from '@/core/dialogs/questions'
import { defineModule } from '@/store/registry'
import { openConfiguredPage } from '@/core/navigation/links/configuredPages'
import { Storage, withoutPin } from '@/core/storage/storage'
import type { DebtorRecord } from './debtors'
import type { SaleReply } from './invoices'
import type { Context } from '@/store/store'

export interface QuoteFilters {
  /** In place of the shared period. */
  from?: string
  to?: string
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
  currency?: DebtorRecord['Currency']
  debtors?: QuoteEditorCustomer[]
  quoteID?: string
}

/** Quotes: searching, editing, and turning them into invoices. */
export const quotesModule = defineModule({
  state: () => ({}),

  actions: {
    async getAllQuotes(_: Context<object>, filters: QuoteFilters = {}): Promise<QuoteRow[]> {
      const body = { ...period.range, ...filters, User: filters.User || (await actingUser()) }
      return postForList(backOffice`debtor/${await storeDB()}/searchAllQuotes`, body)
    },
    /** The same search under a second name, used by lists that filter by user. */
    async getAllQuotes2({ dispatch }: Context<object>, filters: QuoteFilters = {}): Promise<QuoteRow[]> {
      return dispatch('getAllQuotes', filters)
    },
    async getQuotedTotal(_: Context<object>): Promise<number> {
      return getNumber(backOffice`debtor/${await storeDB()}/getQuotedTotal`, {
        query: { ...period.range, User: await actingUser() },
        orEmpty: true,
      })
    },
    async getQuotesByDebtor(_: Context<object>, id: string): Promise<DebtorQuoteRow[]> {
      return postForList(
        franchise`savetable/${await storeDB()}/search`,
        { Name: '', customerID: id },
        { orEmpty: true },
      )
    },
    /** Opens the quote editor in a window of its own, for this employee and store. */
    async createQuote(_: Context<object>, { customerID, currency, debtors, quoteID }: QuoteStart = {}): Promise<void> {
      const account = await Storage.getMobileUser()
      const handoff = {
        user: await actingUser(),
        mobileUser: account && withoutPin(account),
        store: await Storage.getCurrentStore(),
        customerID,
        currency,
        debtors,
        quoteID,
      }
      openConfiguredPage('quoteEditorUrl', { query: `quoteData=${encodeRecord(handoff)}` })
      window.addEventListener('focus', readAgain, { once: true })
    },
    /**
     * Asks for a reference. Returns the new invoice's number, 0 where the service names none, or false when the dialog was
     * left or the conversion failed.
     */
    async convertQuoteToInvoice(_: Context<object>, saleNumber: string | number): Promise<string | number | false> {
      const { result } = await ask({
        title: 'Reference',
        icon: 'question',
        fields: [{ name: 'reference', label: 'Reference', isCode: true }],
        work: ({ reference }) =>
          convert({ saleNumber, reference: reference ?? '' }).catch((failure: unknown) => {
            // A colleague may have invoiced it while the reference was typed.
            markStale()
            return tellFailure(failure, 'Conversion Failed', { surface: 'modal' })
          }),
      })
      return result ?? false
    },
    async exportQuoteToInvoice(
      { dispatch }: Context<object>,
      quote: { exportCountry: string; saleNumber: string | number; reference: string | null },
    ): Promise<void> {
      const invoice = await convert(quote)
      void dispatch('printInvoice', { invoice, reprint: false })
    },
    async deleteQuote(_: Context<object>, saleNumber: string | number): Promise<void> {
      await del(onlineSales`tables/${await storeDB()}/void/${saleNumber}`)
    },
    async exportQuotesList(_: Context<object>, filters: QuoteFilters): Promise<void> {
      openDocument(
        withQuery(franchiseLegacy`account/exportQuotes/${await storeDB()}`, {
          ...filters,
          orderBy: sortText(filters.orderBy),
        }),
      )
    },
  },
})

/** Whoever comes back from the editor sees the quotes as they are by then, and mails none with its old total. */
function readAgain(): void {
  markStale()
  void readAgainIfStale()
}

/** Returns the number of the invoice that the quote became, 0 where the service names none. */
async function convert(quote: { saleNumber: string | number; [field: string]: unknown }): Promise<string | number> {
  const address = backOffice`debtor/${await storeDB()}/convertQuoteToInvoice`
  const body = { user: await actingUser(), ...quote }
  const reply = await post<SaleReply | null>(address, body, { books: `Invoice of quote ${quote.saleNumber}` })
  return reply?.response?.invoice || 0
}

/** An address holds a sort order as text: "Name asc". */
export function sortText(order: string | SortOrder | undefined): string | undefined {
  return typeof order === 'object' ? `${order.field} ${order.direction}` : order
}
