/*
 * Builds the menu of steps for a quote in the list and carries out two of them here, the payment
 * link and the email. Printing, editing, invoicing and deleting are left to the shared quote
 * actions, which get the quote in the form they expect. Steps that don't apply are marked as
 * hidden instead of being left out.
 */
import { ask } from '@/core/dialogs/questions'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import { copyText } from '@/core/hosts/clipboard'
import { showInfo } from '@/core/messages/messages'
import { requireConfigured } from '@/core/navigation/links/configuredPages'
import { settings } from '@/core/requests/settings'
import { periods } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { phrase } from '@/core/values/format'
import { totalText } from '@/shared/currencies/totalText'
import { readCautions } from '@/shared/customers/cautions'
import { emailDocument } from '@/shared/email/emailDocument'
import { deleteQuote, invoiceQuote, openQuoteEditor, printSteps, type ListedQuote } from '@/shared/quotes/quoteActions'
import type { QuoteStep } from '@/shared/quotes/QuoteOptions.vue'
import type { QuoteRow } from '@/store/sales/quotes'
import { dispatch, getters } from '@/store/store'
import { addressOfCustomer } from '../customerAddress'
import { signedPaymentLink } from './requests'

/** What can be done with a quote of the list. */
export function quoteSteps(quote: QuoteRow): QuoteStep[] {
  const { saleNum, customerID, User } = quote
  // A processed quote can still be printed and emailed, but editing, invoicing and deleting are
  // hidden.
  const isProcessed = isSet(quote.processed)
  const sendsLinks = getters.getCurrentStore?.StoreDB === settings.paymentLinkStoreDB
  const listed: ListedQuote = {
    number: saleNum,
    customer: quote.customerName,
    // Passed as a function, so the cautions are read when a step asks for them and not for each
    // row whose menu is built.
    cautions: () => readCautions(customerID, quote.Amount, quote.Symbol),
    async isWaiting() {
      // Asks the service again, because the row may be out of date by the time a step runs. The
      // search covers all periods, so an old quote is found as well.
      const found = await dispatch('getAllQuotes', { ...periods.ever(), quoteNumber: saleNum, User, processed: false })
      // Checks the number and the flag once more on each result, so only this very quote counts,
      // and only if it is still unprocessed. An empty result means that it no longer waits.
      return found.some((one) => one.saleNum === saleNum && !isSet(one.processed))
    },
  }
  return [
    ...printSteps(saleNum),
    { label: 'Send Payment Link', isHidden: !sendsLinks, staysOpen: true, run: () => copyPaymentLink(saleNum) },
    { label: 'Edit Quote', isHidden: isProcessed, run: () => openQuoteEditor(customerID, saleNum) },
    { label: 'Email Quote', run: () => emailQuote(quote) },
    { label: 'Convert to Invoice', isHidden: isProcessed, run: () => invoiceQuote(listed) },
    { label: 'Delete', isHidden: isProcessed, staysOpen: true, danger: true, run: () => deleteQuote(listed) },
  ]
}

async function copyPaymentLink(saleNum: string): Promise<void> {
  // Without a configured payment site there is nothing to link to, so it ends before the question
  // is asked.
  if (!requireConfigured('paymentSiteAddress')) return
  const { confirmed } = await ask({
    title: 'Send Payment Link',
    text: 'Please send the following link to the customer so they can make payments.',
    icon: 'info',
    confirm: 'Send',
    cancel: 'Cancel',
    // The link is signed and copied only when this work runs, not when the dialog opens. A failed
    // copy gets the prefix, so the user can tell which step went wrong.
    work: () => withFailurePrefix('The link was not copied', copyText(signedPaymentLink(saleNum))),
  })
  // Leaving the dialog copies nothing and so shows no message.
  if (confirmed) showInfo('Copied Link To Clipboard')
}

async function emailQuote({
  saleNum,
  customerID,
  User,
  created,
  customerName,
  Amount,
  Symbol,
}: QuoteRow): Promise<void> {
  // The customer's address is awaited before emailDocument is called. The note is made of four
  // lines, the last of which gives the amount in the quote's own currency symbol.
  await emailDocument({
    title: `Send Quote number: ${saleNum}`,
    documentType: 'quote',
    id: saleNum,
    address: await addressOfCustomer(customerID),
    note: [
      phrase`Created By : ${User}`,
      phrase`Created on : ${created}`,
      phrase`Customer Name: ${customerName}`,
      `Purchase Total : ${totalText(Amount, Symbol)}`,
    ].join('\n'),
    successText: 'Email(s) sent successfully',
  })
}
