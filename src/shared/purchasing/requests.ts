import { addYears } from 'date-fns'
import { openDocument } from '@/core/navigation/documents'
import { backOffice, postForList, printing, withQuery } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { extractDatePart, periods, toDateText } from '@/core/values/dates'
import type {
  SupplierGrvReturnRow,
  SupplierGrvRow,
  SupplierOtherInvoiceRow,
  SupplierPaymentRow,
} from '@/store/purchasing/suppliers'

export async function exportSuppliers(Limit: number): Promise<void> {
  openDocument(withQuery(printing`creditor/${await storeDB()}/exportSupplierList`, { Limit }))
}

// What belongs to one document can lie in any period, and a cheque is often dated for a day to come.
export const everyVoucher = (supplier: string, since?: string) => every<SupplierGrvRow>('grvs', supplier, since)
export const everyReturn = (supplier: string, since?: string) =>
  every<SupplierGrvReturnRow>('grvreturns', supplier, since)
export const everyOtherInvoice = (supplier: string, since: string) =>
  every<SupplierOtherInvoiceRow>('otherInvoices', supplier, since)
export const everyPayment = (supplier: string, since: string) => every<SupplierPaymentRow>('payments', supplier, since)

async function every<Row>(list: string, id: string, since?: string): Promise<Row[]> {
  const address = backOffice`creditor/${await storeDB()}/${list}`
  const range = { from: since ? extractDatePart(since) : periods.ever().from, to: toDateText(addYears(new Date(), 1)) }
  return postForList(address, { ...range, id }, { orEmpty: true })
}
