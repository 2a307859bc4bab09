/*
 * Takes an invoice from the permission check to a booked credit. The choice between whole and by
 * lines becomes an `Extent`, and both ways end in the same confirming and booking step, which the
 * items dialog reaches through its `credit` callback. The credit notes read at the start travel
 * along, to be held against the state just before booking. An undefined result ends the flow
 * without message, print or reload.
 */
import { openDialog } from '@/core/dialogs/dialogs'
import { ask, confirmed } from '@/core/dialogs/questions'
import { isUnconfirmed } from '@/core/failures/errorHandler'
import { showSuccess } from '@/core/messages/messages'
import { requireSalesWriteUser } from '@/core/storage/currentSession'
import type { DebtorAccount } from '@/customers/workspace/account'
import { mayRefund } from '@/shared/refunds/permission'
import { sendRefundSale } from '@/shared/refunds/credits'
import { readReturned, stillCreditable, type Returned } from '@/shared/refunds/returned'
import { creditNoteNumber, reasonFields, refundReasons, type RefundReason } from '@/shared/refunds/refundSale'
import type { DebtorInvoiceRow } from '@/store/sales/debtors'
import { dispatch, getters } from '@/store/store'
import { creditToSend, type Credited, type CreditLine } from './creditLines'
import InvoiceItemsDialog from './InvoiceItemsDialog.vue'

/** The service lists a credit note a moment after it has named it. */
const bookingDelay = 1000

/** Credits an invoice of this store, whole or by lines, and opens the credit note. */
export async function creditInvoice(account: DebtorAccount, invoice: DebtorInvoiceRow): Promise<void> {
  if (!(await mayRefund())) return
  const returned = await readReturned(invoice.TranactionID, invoice.date)
  const credited = await creditAsChosen(account, invoice, returned)
  // Tests the object and not its number: a booked credit whose note has no number is `{
  // creditNote: null }` and goes on from here.
  if (!credited) return

  showSuccess('Invoice Credited Successfully')
  // Printing isn't awaited, so the lists are reloaded while it runs. Without a number there is
  // nothing to ask the printer for.
  if (credited.creditNote) void dispatch('printInvoice', { invoice: credited.creditNote, reprint: false })
  // The wait has to come before the reload, or the lists could be read without the new note.
  await untilListed()
  await account.reload()
}

type Extent = 'entire' | CreditLine[]

/** An invoice of which some went back can't be credited whole any more. */
async function creditAsChosen(
  account: DebtorAccount,
  invoice: DebtorInvoiceRow,
  returned: Returned,
): Promise<Credited | undefined> {
  // Binds what was read above, so that the dialog has to hand over only the lines.
  const credit = (extent: Extent) => confirmAndCredit(account, invoice, returned, extent)
  const chooseLines = () =>
    openDialog(InvoiceItemsDialog, { invoice: invoice.TranactionID, returned, money: account.money, credit })
  if (returned.creditNotes.length) return chooseLines()
  const { by } = await ask({
    title: 'Credit Selection',
    text: 'Do you want to credit the entire invoice or just selected items?',
    icon: 'question',
    confirm: 'Entire Invoice',
    deny: 'Selected Items',
    cancel: 'Cancel',
  })
  // Here "deny" is a real choice, the second button. Leaving the question gives neither value, and
  // so undefined.
  if (by === 'deny') return chooseLines()
  return by === 'confirm' ? credit('entire') : undefined
}

/** Asks for certainty and the reason, and books the credit. Undefined when either question was left. */
async function confirmAndCredit(
  account: DebtorAccount,
  invoice: DebtorInvoiceRow,
  returned: Returned,
  extent: Extent,
): Promise<Credited | undefined> {
  const what = extent === 'entire' ? 'the ENTIRE invoice' : 'only the selected items'
  if (
    !(await confirmed({
      title: 'Are you sure?',
      text: `Invoice ${invoice.TranactionID}\nThis will credit ${what}!`,
      icon: 'warning',
      confirm: 'Confirm',
      cancel: 'Cancel',
      danger: true,
    }))
  )
    return

  const credit = await ask({
    title: 'Provide a Reason',
    confirm: 'Submit',
    fields: [
      {
        name: 'code',
        label: 'Reason',
        kind: 'choice',
        options: refundReasons.map(({ code, description }) => ({ value: code, title: description })),
        placeholder: 'Select a reason...',
        required: 'Please select a reason!',
      },
    ],
    // The check stands outside the `try`: when it fails nothing was sent yet, so there is no
    // booking to wait for.
    work: async ({ code }) => {
      // The options are made from the same list and a choice is required, so the code is found.
      const reason = refundReasons.find((one) => one.code === code)!
      await stillCreditable(invoice.TranactionID, invoice.date, returned.creditNotes)
      try {
        return await sendCredit(account, invoice, extent, reason, returned.creditNotes)
      } catch (error) {
        // The boards are read again now, and shall show the credit if it was booked after all.
        if (isUnconfirmed(error)) await untilListed()
        // Thrown on even after the wait, since an unconfirmed booking must not pass for a
        // successful one.
        throw error
      }
    },
  })
  // Wrapped in an object, because a bare null number would look like a question that was left.
  return credit.confirmed ? { creditNote: credit.result } : undefined
}

const untilListed = () => new Promise((resolve) => setTimeout(resolve, bookingDelay))

/** Answers the number of the credit note, where the service names it. */
async function sendCredit(
  account: DebtorAccount,
  { TranactionID: invoice, pc, date, paymentType }: DebtorInvoiceRow,
  extent: Extent,
  reason: RefundReason,
  earlier: readonly string[],
): Promise<string | number | null> {
  const user = requireSalesWriteUser(getters.getCurrentUser, 'debtor-workspace.creditInvoice')
  // A whole credit sends no amounts, only the invoice number and the reason. Lines go to another
  // call, with their items and sums.
  if (extent === 'entire') {
    const data = { invoiceNumber: invoice, reference: '', user, customerID: account.id, ...reasonFields(reason), pc }
    return creditNoteNumber(await dispatch('processInvoiceCredit', { creditEntireInvoice: true, data }))
  }
  const amounts = creditToSend(extent, account.currency)
  return sendRefundSale({ invoice, customer: account.id, date, paymentType, PC: pc, user, reason, ...amounts }, earlier)
}
