import { openDocument } from '@/core/navigation/documents'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { backOffice, del, getList, getRecord, onlineSales, post, printing } from '@/core/requests/http'
import { givenNumber } from '@/core/requests/replies'
import { stillOpen } from '@/core/requests/stillOpen'
import { period } from '@/core/values/period'
import { defineModule } from '@/store/registry'
import type { Context } from '@/store/store'

export interface DeliveryNoteLine {
  id: number | string
  Plu: string
  Description: string
  Qty: number
  /** Price of one. */
  Unit: number
  Discount: number
  Line: number
  /** Of the whole line. */
  VAT?: number | string
}

/** Goods handed to a customer and not invoiced yet. */
export interface DeliveryNoteRecord {
  id: number | string
  /** The sale number, by which a note is known everywhere. */
  CurrentSale: string
  CustID: string
  customerName: string
  contact?: string
  Date: string
  User: string
  Total: number
  PC?: string
  items: DeliveryNoteLine[]
}

/** A note in the list of one customer. */
export interface DebtorDeliveryNoteRow {
  currentsale: string
  date: string
  user: string
  total: number
}

export interface StockAvailability {
  valid: boolean
  /** What is missing, one item a line. */
  errorMessage: string
}

export interface DeliveryConversion {
  saleNumber: string | number
  reference: string
  customerID: string
  invoicedItems: DeliveryNoteLine[]
  /** What stays to be delivered. */
  backOrderItems: DeliveryNoteLine[]
}

/** A note in the list of a period. */
export interface DeliveryNoteRow {
  CurrentSale: string
  /** Of the customer. */
  Name: string
  Date: string
  User: string
  Total: number
  Symbol: string
  description: string
  delivery: boolean
  /** The note was invoiced, and can't be deleted any more. */
  processed?: boolean | number | string
}

/** Delivery notes: made from quotes, merged, and turned into invoices. */
export const deliveryNotesModule = defineModule({
  state: () => ({}),

  actions: {
    async getDeliveryNotes(
      _: Context<object>,
      filter: { limit: number | null; completed: boolean; name: string },
    ): Promise<DeliveryNoteRow[]> {
      return getList(backOffice`api/delivery/search`, { query: { ...period.range, ...filter, DB: await storeDB() } })
    },
    async convertQuoteToDeliveryNote(_: Context<object>, saleNumber: string | number): Promise<void> {
      await post(backOffice`deliveryNotes/${await storeDB()}/convertFromQuote`, {
        saleNumber,
        user: await actingUser(),
      })
    },
    async getDeliveryNotesByDebtor(_: Context<object>, debtorID: string): Promise<DebtorDeliveryNoteRow[]> {
      return getList(backOffice`deliveryNotes/${await storeDB()}/getByDebtor`, { query: { debtorID }, orEmpty: true })
    },
    async getDeliveryNoteBySaleNumber(_: Context<object>, saleNumber: string | number): Promise<DeliveryNoteRecord> {
      return getRecord(backOffice`deliveryNotes/${await storeDB()}/getBySaleNumber`, {
        query: { saleNumber },
        having: 'CurrentSale',
      })
    },
    /** Whether the store still holds what the note says, asked before it is invoiced. */
    async checkStockAvailability(
      { dispatch }: Context<object>,
      saleNumber: string | number,
    ): Promise<StockAvailability> {
      return checkStockFor(await dispatch('getDeliveryNoteBySaleNumber', saleNumber))
    },
    /** Returns the sale number of the note that holds them all, 0 where the service names none. */
    async mergeDeliveryNotes(
      context: Context<object>,
      notes: { saleNumbers: string[]; customerID: string },
    ): Promise<string | number> {
      await stillToInvoice(context, notes.customerID, notes.saleNumbers)
      const address = backOffice`deliveryNotes/${await storeDB()}/mergeDeliveryNotes`
      return givenNumber(await post(address, { ...notes, user: await actingUser() }))
    },
    /** Returns the number of the new invoice, 0 where the service names none. */
    async convertDeliveryToInvoice(context: Context<object>, conversion: DeliveryConversion): Promise<string | number> {
      await stillToInvoice(context, conversion.customerID, [conversion.saleNumber])
      const address = backOffice`deliveryNotes/${await storeDB()}/convertToInvoice`
      const books = `Invoice of delivery note ${conversion.saleNumber}`
      return givenNumber(await post(address, { ...conversion, user: await actingUser() }, { books }))
    },
    /** The service turns the note back into its quote. */
    async deleteDeliveryNote(_: Context<object>, saleNumber: string | number): Promise<void> {
      await del(backOffice`deliveryNotes/${await storeDB()}/${saleNumber}`, { query: { user: await actingUser() } })
    },
    async printDeliveryNote(_: Context<object>, saleNumber: string | number): Promise<void> {
      openDocument(printing`debtor/${await storeDB()}/printDeliveryNote/${saleNumber}`)
    },
  },
})

/** A customer's list holds the notes that wait for their invoice. */
async function stillToInvoice(
  { dispatch }: Context<object>,
  customerID: string,
  saleNumbers: (string | number)[],
): Promise<void> {
  // One without a customer stands in no list.
  if (!customerID) return
  await stillOpen(dispatch('getDeliveryNotesByDebtor', customerID), (waiting) => {
    const gone = saleNumbers.filter(
      (number) => !waiting.some(({ currentsale }) => String(currentsale) === String(number)),
    )
    return gone.length > 0 && `Invoiced, merged or deleted already: delivery note ${gone.join(', ')}.`
  })
}

/** Whether the store holds what stands on a note, be it as it was saved or with fewer goods. */
export async function checkStockFor(note: DeliveryNoteRecord): Promise<StockAvailability> {
  return post(
    onlineSales`invoice/${await storeDB()}/checkStockAvailability`,
    { ...note, PC: 'Online' },
    { as: 'read', expect: 'record', having: 'valid' },
  )
}
