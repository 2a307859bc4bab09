import { openDialog } from '@/core/dialogs/dialogs'
import { ask } from '@/core/dialogs/questions'
import { stillOpen } from '@/core/requests/stillOpen'
import { phrase } from '@/core/values/format'
import { dispatch } from '@/store/store'
import { deleteSalesDocument } from './deletion'
import QuoteOptions, { type QuoteHeading, type QuoteStep } from './QuoteOptions.vue'

/** A quote by its number. Only the lists know whether it still waits to be processed, each in its own way. */
export interface ListedQuote {
  number: string
  /** The name. */
  customer: string
  /** What speaks against invoicing it. */
  cautions: () => string[] | Promise<string[]>
  isWaiting: () => Promise<boolean>
}

/** Fails when somebody else was first. */
export async function stillWaiting({ number, isWaiting }: ListedQuote): Promise<void> {
  await stillOpen(isWaiting(), (waits) => !waits && `Quote ${number} has been processed or deleted already.`)
}

/**
 * Shows what can be done with a quote, and does what is chosen. True when the quote has changed, so that its list
 * loads again. Call it from a row action or a `useAction`, which tell a failure.
 *
 *     const steps = [...printSteps(number), { label: 'Convert to Invoice', run: () => invoiceQuote(number) }]
 *     if (await showQuoteOptions({ number, customer, total }, steps)) await quotes.run()
 */
export async function showQuoteOptions(quote: QuoteHeading, steps: QuoteStep[]): Promise<boolean> {
  const rest = await openDialog(QuoteOptions, { quote, steps })
  return (await rest?.()) === true
}

export function printSteps(saleNumber: string): QuoteStep[] {
  return [
    { label: 'Print Quote', staysOpen: true, run: () => dispatch('printQuote', saleNumber) },
    { label: 'Print Picking Slip', staysOpen: true, run: () => dispatch('printPickingSlip', saleNumber) },
  ]
}

/** Opens the quote editor for a customer: with a new quote, or with the one that is named. */
export async function openQuoteEditor(customerID: string, quoteID?: string): Promise<void> {
  const customer = await dispatch('getDebtorByID', customerID)
  const { Id, Name, Surname, CellNumber, Balance, vat, DiscountType, DiscountAmount } = customer
  await dispatch('createQuote', {
    quoteID,
    customerID: Id ?? customerID,
    currency: customer.Currency,
    debtors: [{ Id, Name, Surname, CellNumber, Balance, vat, DiscountType, DiscountAmount }],
  })
}

/** Asks, converts, and opens the invoice. True when the quote was converted. */
export async function invoiceQuote(quote: ListedQuote): Promise<boolean> {
  const { confirmed } = await ask({
    title: 'Are you sure?',
    text: [
      phrase`Quote ${quote.number} (${quote.customer})`,
      'This will process the Quote as an Invoice!',
      ...(await quote.cautions()),
    ].join('\n'),
    icon: 'warning',
    confirm: 'Confirm',
    work: () => stillWaiting(quote),
  })
  const invoice = confirmed && (await dispatch('convertQuoteToInvoice', quote.number))
  if (invoice === false) return false
  void dispatch('printInvoice', { invoice, reprint: false })
  return true
}

/** Checks the right, asks, and deletes. True when the quote is gone. */
export function deleteQuote(quote: ListedQuote): Promise<boolean> {
  return deleteSalesDocument('Quote', quote.number, async () => {
    await stillWaiting(quote)
    await dispatch('deleteQuote', quote.number)
  })
}
