/*
 * Reads the state of an invoice row and turns it into badges. The small predicates decide on
 * quantity, total and fiscal flag, and statusBadges combines them with the systems that the store
 * uses. A badge that names a system in missingIn marks an invoice that can be sent there again.
 */
import type { Tone } from '@/core/kit/list/tones'
import { isSet } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { creditNoteNumbers } from '@/shared/refunds/returned'
import type { InvoiceSearchRow } from '@/store/sales/invoices'

/** The outside systems that the store's invoices go to. */
export interface Systems {
  smartInvoice: boolean
  sap: boolean
  sage300: boolean
}

export interface Badge {
  text: string
  /** For a card. */
  brief: string
  tone: Tone
  tooltip?: string
  /** The system that the invoice can be sent to again. */
  missingIn?: keyof Systems
}

/**
 * Goes by the quantity, which may come as text: '-2' makes a credit note, 'many' does not.
 * Crediting goes by the total instead, so an invoice with a total of 0 can't be credited.
 */
export const isCreditNote = ({ TotalQty }: InvoiceSearchRow) => toNumber(TotalQty) < 0
export const canBeCredited = ({ Total }: InvoiceSearchRow) => toNumber(Total) > 0
/** Any other value than 0 and 1 says that the sale has no fiscal status. */
export const hasFailed = ({ sentToSmartInvoice }: InvoiceSearchRow) => sentToSmartInvoice === 0

export function statusBadges(invoice: InvoiceSearchRow, systems: Systems): Badge[] {
  const creditNotes = creditNoteNumbers(invoice.creditNoteNumbers).join(', ')
  // Gives a badge either way, but only the one for an invoice that isn't posted carries missingIn.
  const posting = (system: keyof Systems, name: string, brief: string, isPosted: boolean): Badge =>
    isPosted
      ? { text: `${name} ✓`, brief: `${brief} ✓`, tone: 'good' }
      : { text: `Non-${name}`, brief: `Non-${brief} ✗`, tone: 'warning', missingIn: system }
  // The order here is the order on screen. The badge for success shows even when the store has no
  // smart invoicing, while the one for failure needs the system. The flag is compared strictly, so
  // the text '0' gives neither.
  const badges: (Badge | false)[] = [
    invoice.sentToSmartInvoice === 1 && { text: 'Smart Invoiced', brief: 'Smart', tone: 'good' },
    systems.smartInvoice &&
      hasFailed(invoice) && { text: 'Not Smart Invoiced', brief: 'Not Smart', tone: 'bad', missingIn: 'smartInvoice' },
    systems.sap && posting('sap', 'SAP', 'SAP', invoice.isSapInvoice),
    systems.sage300 && posting('sage300', 'Sage 300', 'S3', isSet(invoice.isSage300Invoice)),
    isCreditNote(invoice) && {
      text: 'Refund (Credit Note)',
      brief: 'Refund',
      tone: 'info',
      tooltip: `TotalQty: ${invoice.TotalQty}`,
    },
    creditNotes !== '' && {
      text: `Refunded by: ${creditNotes}`,
      brief: `Ref by: ${creditNotes}`,
      tone: 'info',
      tooltip: 'Refund invoice numbers',
    },
  ]
  // Conditions that did not hold left a false in the list, which is dropped here.
  return badges.filter((badge) => badge !== false)
}
