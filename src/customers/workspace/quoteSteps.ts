/*
 * Builds the menu of steps for a customer's quote and carries out the conversion to a delivery
 * note itself. The other steps go to shared quote actions or to the export form. They work on one
 * `ListedQuote`, whose two functions look up cautions and waiting state when they are called, not
 * when the menu is built.
 */
import { openDialog } from '@/core/dialogs/dialogs'
import { confirmed } from '@/core/dialogs/questions'
import { showSuccess } from '@/core/messages/messages'
import { isSet } from '@/core/values/flags'
import {
  deleteQuote,
  invoiceQuote,
  openQuoteEditor,
  printSteps,
  stillWaiting,
  type ListedQuote,
} from '@/shared/quotes/quoteActions'
import type { QuoteStep } from '@/shared/quotes/QuoteOptions.vue'
import type { DebtorQuoteRow } from '@/store/sales/quotes'
import { dispatch, getters } from '@/store/store'
import type { DebtorAccount } from './account'

/** What can be done with a customer's quote. One that was processed can only be printed. */
export function quoteSteps(account: DebtorAccount, quote: DebtorQuoteRow): QuoteStep[] {
  const { saleNumber, customer, customerName, processed, total } = quote
  // Returns before the steps that would change the quote are built.
  if (isSet(processed)) return printSteps(saleNumber)
  const listed: ListedQuote = {
    number: saleNumber,
    customer: customerName,
    // The service doesn't say which currency a quote is in. To a customer in the store's own it can be no other.
    cautions: () => account.cautions(account.currency.Symbol === getters.getBaseCurrency.Symbol ? total : 0),
    // Reads the quotes afresh. One that is gone and one that was processed meanwhile both answer
    // false.
    async isWaiting() {
      const quotes = await dispatch('getQuotesByDebtor', customer)
      return quotes.some((one) => one.saleNumber === saleNumber && !isSet(one.processed))
    },
  }
  return [
    ...printSteps(saleNumber),
    { label: 'Edit Quote', run: () => openQuoteEditor(customer, saleNumber) },
    { label: 'Convert to Delivery Note', run: () => convertToDeliveryNote(listed) },
    { label: 'Convert to Invoice', run: () => invoiceQuote(listed) },
    {
      label: 'Convert to Invoice (Export)',
      // The form takes the cautions as ready lines, so they are fetched before it opens.
      run: async () => {
        const props = { quote: listed, cautions: await listed.cautions() }
        return openDialog(() => import('./ExportQuoteForm.vue'), props, { keep: true })
      },
    },
    { label: 'Delete', danger: true, run: () => deleteQuote(listed) },
  ]
}

/**
 * Answers whether the quote was converted, so the step's caller can tell it from a question that
 * was left.
 */
async function convertToDeliveryNote(quote: ListedQuote): Promise<boolean> {
  const isConverted = await confirmed({
    title: 'Are you sure ?',
    text: [`This step cannot be reversed (Sale No. : ${quote.number})`, ...(await quote.cautions())].join('\n'),
    confirm: 'Confirm',
    cancel: 'No , wait!',
    closeButton: true,
    async work() {
      // Has to come before the conversion: the quote may have been processed elsewhere while the
      // question stood open.
      await stillWaiting(quote)
      await dispatch('convertQuoteToDeliveryNote', quote.number)
    },
  })
  if (isConverted) showSuccess('Done')
  return isConverted
}
