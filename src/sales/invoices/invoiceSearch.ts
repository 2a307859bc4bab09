/*
 * Holds the state of the invoice search form, translates it into the filters of the store action
 * and runs the search. A search goes from newSearch through filtersOf to searchInvoices, which
 * also supplies a second, wider query by number.
 */
import type { InvoiceFilters, InvoiceSearchRow } from '@/store/sales/invoices'
import { dispatch } from '@/store/store'
import { orByNumberAlone, type Found } from '../byNumber'
import type { Systems } from './invoiceRows'

/** Whether an invoice has reached an outside system. */
type Reached = 'all' | 'yes' | 'no'

export interface InvoiceSearch {
  invoiceNumber: string
  smartInvoiceNumber: string
  payType: string | null
  saleTotal: number | null
  limit: number | null
  reached: Record<keyof Systems, Reached>
}

export function newSearch(): InvoiceSearch {
  return {
    invoiceNumber: '',
    smartInvoiceNumber: '',
    payType: '',
    saleTotal: null,
    limit: 10,
    reached: { smartInvoice: 'all', sap: 'all', sage300: 'all' },
  }
}

export function filtersOf({ reached, ...search }: InvoiceSearch, systems: Systems): InvoiceFilters {
  // Turns the three choices into a flag: 'all' gives undefined, 'yes' true and 'no' false. Smart
  // invoicing then sends null for 'all', whereas an accounting filter stays undefined and so drops
  // out of JSON, also when the store lacks that system.
  const wanted = (system: keyof Systems) => (reached[system] === 'all' ? undefined : reached[system] === 'yes')
  return {
    InvNum: search.invoiceNumber,
    smartInvoiceNumber: search.smartInvoiceNumber,
    SaleTotal: search.saleTotal,
    PaymentType: search.payType,
    limit: search.limit,
    isSmartInvoice: wanted('smartInvoice') ?? null,
    isSapInvoice: systems.sap ? wanted('sap') : undefined,
    isSage300Invoice: systems.sage300 ? wanted('sage300') : undefined,
  }
}

export async function searchInvoices(asked: InvoiceFilters): Promise<Found<InvoiceSearchRow>> {
  // The defaults cover only undefined. Of the two numbers, the invoice number wins when both are
  // filled in. The second query takes just the numbers and the limit from what was asked, not the
  // total, the payment type or the accounting filters.
  const { InvNum = '', smartInvoiceNumber = '', limit } = asked
  return orByNumberAlone(await dispatch('getAllInvoices', asked), InvNum || smartInvoiceNumber, (ever) =>
    dispatch('getAllInvoices', { ...ever, InvNum, smartInvoiceNumber, limit, isSmartInvoice: null }),
  )
}
