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

// A supplier's entries from a day on. A cheque is often dated for a day to come, so there is no last day.
export const readVouchersSince = (supplier: string, day: string) => readSince<SupplierGrvRow>('grvs', supplier, day)
export const readReturnsSince = (supplier: string, day: string) =>
  readSince<SupplierGrvReturnRow>('grvreturns', supplier, day)
export const readOtherInvoicesSince = (supplier: string, day: string) =>
  readSince<SupplierOtherInvoiceRow>('otherInvoices', supplier, day)
export const readPaymentsSince = (supplier: string, day: string) =>
  readSince<SupplierPaymentRow>('payments', supplier, day)

async function readSince<Row>(list: string, id: string, day: string): Promise<Row[]> {
  const address = backOffice`creditor/${await storeDB()}/${list}`
  // Where a service leaves out the day of a document, the last months tell.
  const from = extractDatePart(day) || periods.lastDays(90).from
  const range = { from, to: toDateText(addYears(new Date(), 1)) }
  return postForList(address, { ...range, id }, { orEmpty: true })
}
