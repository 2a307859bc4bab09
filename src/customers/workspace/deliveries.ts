/*
 * Carries out the two steps that change a customer's delivery notes: merging ticked ones to
 * invoice them, and turning one back into its quote. Both do their service call inside the
 * dialog's `work`, so it runs on confirmation, and both bring the lists up to date afterwards.
 * Once a merge has gone through it stays, so each later stop on the way to the invoice leaves a
 * merged note behind.
 */
import type { Ref } from 'vue'
import { ask, confirmed } from '@/core/dialogs/questions'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import type { RowKey } from '@/core/kit/list/listProps'
import { showInfo, showWarning } from '@/core/messages/messages'
import { goTo } from '@/core/navigation/router'
import { stillListed } from '@/core/requests/stillOpen'
import { isSet } from '@/core/values/flags'
import { sumOf } from '@/core/values/numbers'
import { shortList } from '@/core/values/shortList'
import type { DebtorDeliveryNoteRow } from '@/store/sales/deliveryNotes'
import { dispatch } from '@/store/store'
import type { DebtorAccount } from './account'

/** Merges the ticked notes into one, and goes on to invoice it. */
export async function invoiceDeliveries(account: DebtorAccount, ticked: Ref<RowKey[]>): Promise<void> {
  const notes = account.lists.delivery
  // Goes by the notes listed now: a ticked key whose note has left the list is dropped, and the
  // order is that of the list, not of the ticking.
  const chosen = notes.value.filter(({ currentsale }) => ticked.value.includes(currentsale))
  const saleNumbers = chosen.map(({ currentsale }) => currentsale)
  if (!saleNumbers.length) return void showWarning('Please select at least one delivery note')
  if (!(await dispatch('validateSecurityPermission', 'convertToInvoice'))) return

  const merging = await ask({
    title: 'Are you sure?',
    text: [
      'This will merge all selected delivery notes to be invoiced under one transaction!',
      // A search may hide some of them.
      ...shortList(chosen.map(({ currentsale, total }) => `#${currentsale}: ${account.converted(total)}`)),
      ...account.cautions(sumOf(chosen, ({ total }) => total)),
    ].join('\n'),
    icon: 'warning',
    confirm: 'Confirm!',
    cancel: 'Cancel',
    // Its answer is the number of the merged note, read below as `merging.result`.
    work: () => dispatch('mergeDeliveryNotes', { saleNumbers, customerID: account.id }),
  })
  if (!merging.confirmed) return
  // The ticked notes are gone now, whatever the stock says.
  ticked.value = []
  // Not awaited, as the stock check needs only the new number and not the list.
  void notes.run()

  const saleNumber = merging.result
  if (!saleNumber)
    return void showWarning(
      'The notes were merged, but the service named no number: choose the merged note to invoice it.',
    )
  // The prefix tells the user that the merge stands even if this call fails, so that nobody tries
  // to merge the same notes again.
  const stock = await withFailurePrefix(
    `The notes were merged as #${saleNumber}, but its stock was not checked`,
    dispatch('checkStockAvailability', saleNumber),
  )
  // The question is asked only when the stock falls short. Declining it skips the invoice page.
  if (isSet(stock.valid) || (await invoicesPart(stock.errorMessage)))
    await goTo({ name: 'invoice-delivery-note', query: { saleNumber } })
}

/** The goods have left with the note, so what the store's figures do cover can be invoiced. */
function invoicesPart(lack: string): Promise<boolean> {
  return confirmed({
    title: 'Stock not Available',
    text: `${lack}\nYou can lower the quantities: the rest goes on back order.`,
    icon: 'warning',
    confirm: 'Lower Quantities',
    cancel: 'Cancel',
    closeButton: true,
  })
}

/** Turns a note back into the quote that it was made of. */
export async function deleteDelivery(account: DebtorAccount, saleNumber: string): Promise<void> {
  const isQuoteAgain = await confirmed({
    title: 'Are you sure?',
    text: `This will convert The Entire Delivery Note back to its quote \nDelivery Note #${saleNumber}`,
    icon: 'warning',
    confirm: 'Confirm',
    cancel: 'Cancel',
    async work() {
      const isThis = (note: DebtorDeliveryNoteRow) => note.currentsale === saleNumber
      // The list is read again before the delete, because the note may have been invoiced or
      // deleted since the board was loaded.
      await stillListed(account.lists.delivery.readAgain(), isThis, `Delivery note ${saleNumber}`)
      await dispatch('deleteDeliveryNote', saleNumber)
    },
  })
  if (!isQuoteAgain) return
  showInfo(`Delivery Note #${saleNumber} credited successfully`)
  // Reloads the whole account and not just this list, since the note's quote comes back on another
  // board.
  await account.reload()
}
