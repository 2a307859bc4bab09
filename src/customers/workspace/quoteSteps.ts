import { openDialog } from '@/core/dialogs/dialogs'
import { confirmed } from '@/core/dialogs/questions'
import { showSuccess } from '@/core/messages/messages'
import { isSet } from '@/core/values/flags'
import { deleteQuote, invoiceQuote, openQuoteEditor, printSteps } from '@/shared/quotes/quoteActions'
import type { QuoteStep } from '@/shared/quotes/QuoteOptions.vue'
import type { DebtorQuoteRow } from '@/store/sales/quotes'
import { dispatch } from '@/store/store'
import ExportQuoteForm from './ExportQuoteForm.vue'

/** What can be done with a customer's quote. One that was processed can only be printed. */
export function quoteSteps({ saleNumber, customer, processed }: DebtorQuoteRow): QuoteStep[] {
  if (isSet(processed)) return printSteps(saleNumber)
  return [
    ...printSteps(saleNumber),
    { label: 'Edit Quote', run: () => openQuoteEditor(customer, saleNumber) },
    { label: 'Convert to Delivery Note', run: () => convertToDeliveryNote(saleNumber) },
    { label: 'Convert to Invoice', run: () => invoiceQuote(saleNumber) },
    { label: 'Convert to Invoice (Export)', run: () => openDialog(ExportQuoteForm, { saleNumber }, { keep: true }) },
    { label: 'Delete', danger: true, run: () => deleteQuote(saleNumber) },
  ]
}

async function convertToDeliveryNote(saleNumber: string): Promise<boolean> {
  const isConverted = await confirmed({
    title: 'Are you sure ?',
    text: `This step cannot be reversed (Sale No. : ${saleNumber})`,
    confirm: 'Confirm',
    cancel: 'No , wait!',
    closeButton: true,
    work: () => dispatch('convertQuoteToDeliveryNote', saleNumber),
  })
  if (isConverted) showSuccess('Done')
  return isConverted
}
