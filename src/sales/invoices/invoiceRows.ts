import type { Tone } from '@/core/kit/list/tones'
import { isSet } from '@/core/values/flags'
import { currencySymbol, formatCurrency } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { InvoiceSearchRow } from '@/store/sales/invoices'

/** The outside systems that the store's invoices go to. */
export interface Systems {
  smartInvoice: boolean
  sap: boolean
  sage300: boolean
}

export interface Badge {
  text: string
  tone: Tone
  tooltip?: string
}

export const isCreditNote = ({ TotalQty }: InvoiceSearchRow) => toNumber(TotalQty) < 0
export const canBeCredited = ({ Total }: InvoiceSearchRow) => toNumber(Total) > 0
/** Any other value than 0 and 1 says that the sale has no fiscal status. */
export const hasFailed = ({ sentToSmartInvoice }: InvoiceSearchRow) => sentToSmartInvoice === 0
export const totalText = ({ Total, Symbol }: InvoiceSearchRow) =>
  formatCurrency(toNumber(Total), 2, Symbol || currencySymbol.value)

export function statusBadges(invoice: InvoiceSearchRow, systems: Systems): Badge[] {
  const creditNotes = creditNoteNumbers(invoice.creditNoteNumbers).join(', ')
  const posting = (system: string, isPosted: boolean): Badge =>
    isPosted ? { text: `${system} ✓`, tone: 'good' } : { text: `Non-${system}`, tone: 'warning' }
  const badges: (Badge | false)[] = [
    invoice.sentToSmartInvoice === 1 && { text: 'Smart Invoiced', tone: 'good' },
    systems.smartInvoice && hasFailed(invoice) && { text: 'Not Smart Invoiced', tone: 'bad' },
    systems.sap && posting('SAP', invoice.isSapInvoice),
    systems.sage300 && posting('Sage 300', isSet(invoice.isSage300Invoice)),
    isCreditNote(invoice) && { text: 'Refund (Credit Note)', tone: 'info', tooltip: `TotalQty: ${invoice.TotalQty}` },
    creditNotes !== '' && { text: `Refunded by: ${creditNotes}`, tone: 'info', tooltip: 'Refund invoice numbers' },
  ]
  return badges.filter((badge) => badge !== false)
}

/** They come as a list, as the JSON of a list or of a text, or with commas between them. */
export function creditNoteNumbers(sent: unknown): string[] {
  const pieces = Array.isArray(sent) ? sent : String(sent || '').split(',')
  return pieces
    .map((piece) => String(piece ?? '').replace(/^[\s["]+|[\s\]"]+$/g, ''))
    .filter((number) => number && number !== 'null')
}
