import { isSet } from '@/core/values/flags'
import { checkStockFor, type DeliveryNoteRecord } from '@/store/sales/deliveryNotes'
import type { InvoicedLine } from './conversion'

/** What the store lacks for a note with these lines, one item a line; '' when it has them all. */
export async function lackFor(note: DeliveryNoteRecord, lines: InvoicedLine[]): Promise<string> {
  // The service gets a note as it knows one.
  const items = lines.map(({ index: _index, originalQty: _originalQty, ...line }) => line)
  const stock = await checkStockFor({ ...note, items })
  return isSet(stock.valid) ? '' : stock.errorMessage || 'Not everything is in stock.'
}
