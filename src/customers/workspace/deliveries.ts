import type { Ref } from 'vue'
import { ask } from '@/core/dialogs/questions'
import { quietly } from '@/core/failures/errorHandler'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import type { RowKey } from '@/core/kit/list/listProps'
import { showWarning } from '@/core/messages/messages'
import { goTo } from '@/core/navigation/router'
import { stillListed } from '@/core/requests/stillOpen'
import { isSet } from '@/core/values/flags'
import { sumOf } from '@/core/values/numbers'
import { deleteSalesDocument } from '@/shared/quotes/deletion'
import type { DebtorDeliveryNoteRow } from '@/store/sales/deliveryNotes'
import { dispatch } from '@/store/store'
import type { DebtorAccount } from './account'
import { readCautions } from '@/shared/customers/cautions'

/** Merges the ticked notes into one, and goes on to invoice it if the store holds its goods. */
export async function invoiceDeliveries(account: DebtorAccount, ticked: Ref<RowKey[]>): Promise<void> {
  const notes = account.lists.delivery
  const chosen = notes.value.filter(({ currentsale }) => ticked.value.includes(currentsale))
  const saleNumbers = chosen.map(({ currentsale }) => currentsale)
  if (!saleNumbers.length) return void showWarning('Please select at least one delivery note')
  if (!(await dispatch('validateSecurityPermission', 'convertToInvoice'))) return

  const merge = () => dispatch('mergeDeliveryNotes', { saleNumbers, customerID: account.id })
  const { confirmed, result } = await ask({
    title: 'Are you sure?',
    icon: 'warning',
    cancel: 'Cancel',
    text: [
      'This will merge all selected delivery notes to be invoiced under one transaction!',
      ...(await readCautions(
        account.id,
        sumOf(chosen, ({ total }) => total),
      )),
    ].join('\n'),
    confirm: 'Confirm!',
    async work() {
      const lack = await lackOf(saleNumbers)
      return lack ? { lack } : { saleNumber: await merge() }
    },
  })
  if (!confirmed) return
  const inPart = result.lack ? await askForPart(`${result.lack}\nNothing was merged.`, merge) : null
  if (inPart?.confirmed === false) return
  // The ticked notes are gone now, whatever the stock says.
  ticked.value = []
  void notes.run()

  const saleNumber = inPart ? inPart.result : result.saleNumber
  if (!saleNumber)
    return void showWarning(
      'The notes were merged, but the service named no number: choose the merged note to invoice it.',
    )
  if (!inPart) {
    const stock = await withFailurePrefix(
      `The notes were merged as #${saleNumber}, but its stock was not checked`,
      dispatch('checkStockAvailability', saleNumber),
    )
    if (!isSet(stock.valid) && !(await askForPart(stock.errorMessage)).confirmed) return
  }
  await goTo({ name: 'invoice-delivery-note', query: { saleNumber } })
}

/**
 * Merging can't be taken back, so it waits until the user knows which notes could be left out. A check that fails stops
 * nobody: the merged note is checked again.
 */
async function lackOf(saleNumbers: string[]): Promise<string> {
  const lacks = await Promise.all(
    saleNumbers.map(async (saleNumber) => {
      const stock = await quietly(dispatch('checkStockAvailability', saleNumber))
      return stock && !isSet(stock.valid) ? `Delivery note ${saleNumber}:\n${stock.errorMessage}` : ''
    }),
  )
  return lacks.filter(Boolean).join('\n')
}

/** The goods have left with the note, so what the store's figures do cover can be invoiced. */
function askForPart<Result>(lack: string, work?: () => Promise<Result>) {
  return ask({
    title: 'Stock not Available',
    text: `${lack}\nYou can lower the quantities: the rest goes on back order.`,
    icon: 'warning',
    confirm: 'Lower Quantities',
    cancel: 'Cancel',
    closeButton: true,
    work,
  })
}

/** Turns a note back into the quote that it was made of. */
export async function deleteDelivery(account: DebtorAccount, saleNumber: string): Promise<void> {
  async function work() {
    const isThis = (note: DebtorDeliveryNoteRow) => note.currentsale === saleNumber
    await stillListed(account.lists.delivery.readAgain(), isThis, `Delivery note ${saleNumber}`)
    await dispatch('deleteDeliveryNote', saleNumber)
  }
  const words = {
    text: `This will convert The Entire Delivery Note back to its quote \nDelivery Note #${saleNumber}`,
    confirm: 'Confirm',
    cancel: 'Cancel',
    success: `Delivery Note #${saleNumber} credited successfully`,
  }
  if (await deleteSalesDocument('Delivery Note', saleNumber, work, words)) await account.reload()
}
