import { openDialog } from '@/core/dialogs/dialogs'
import { confirmed } from '@/core/dialogs/questions'
import { quietly } from '@/core/failures/errorHandler'
import { showSuccess } from '@/core/messages/messages'
import { periods } from '@/core/values/dates'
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
import { dispatch } from '@/store/store'
import { readCautions } from '@/shared/customers/cautions'

/** What can be done with a customer's quote. One that was processed can only be printed. */
export function quoteSteps(quote: DebtorQuoteRow): QuoteStep[] {
  const { saleNumber, customer, customerName, processed } = quote
  if (isSet(processed)) return printSteps(saleNumber)
  const listed: ListedQuote = {
    number: saleNumber,
    customer: customerName,
    cautions: () => cautionsFor(quote),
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
      run: async () => {
        const props = { quote: listed, cautions: await listed.cautions() }
        return openDialog(() => import('./ExportQuoteForm.vue'), props, { keep: true })
      },
    },
    { label: 'Delete', danger: true, run: () => deleteQuote(listed) },
  ]
}

/** The list of one customer doesn't say which currency a quote is in. The search does. */
export async function cautionsFor({ saleNumber, user, customer, total }: DebtorQuoteRow): Promise<string[]> {
  const search = { ...periods.ever(), quoteNumber: saleNumber, User: user, processed: false }
  const found = (await quietly(dispatch('getAllQuotes', search)))?.find(({ saleNum }) => saleNum === saleNumber)
  return readCautions(customer, found?.Amount ?? total, found?.Symbol)
}

async function convertToDeliveryNote(quote: ListedQuote): Promise<boolean> {
  const isConverted = await confirmed({
    title: 'Are you sure ?',
    text: [`This step cannot be reversed (Sale No. : ${quote.number})`, ...(await quote.cautions())].join('\n'),
    confirm: 'Confirm',
    cancel: 'No , wait!',
    closeButton: true,
    async work() {
      await stillWaiting(quote)
      await dispatch('convertQuoteToDeliveryNote', quote.number)
    },
  })
  if (isConverted) showSuccess('Done')
  return isConverted
}
