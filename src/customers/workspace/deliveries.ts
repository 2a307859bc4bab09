import type { Ref } from 'vue'
import { ask, confirmed, type Question } from '@/core/dialogs/questions'
import { quietly } from '@/core/failures/errorHandler'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import type { RowKey } from '@/core/kit/list/listProps'
import { showInfo, showWarning } from '@/core/messages/messages'
import { goTo } from '@/core/navigation/router'
import { stillListed } from '@/core/requests/stillOpen'
import { isSet } from '@/core/values/flags'
import type { DebtorDeliveryNoteRow } from '@/store/sales/deliveryNotes'
import { dispatch } from '@/store/store'
import type { DebtorAccount } from './account'

const areYouSure = { title: 'Are you sure?', icon: 'warning', cancel: 'Cancel' } satisfies Question

/** Merges the ticked notes into one, and goes on to invoice it if the store holds its goods. */
export async function invoiceDeliveries(account: DebtorAccount, ticked: Ref<RowKey[]>): Promise<void> {
  const notes = account.lists.delivery
  const saleNumbers = notes.value
    .map(({ currentsale }) => currentsale)
    .filter((number) => ticked.value.includes(number))
  if (!saleNumbers.length) return void showWarning('Please select at least one delivery note')
  if (!(await dispatch('validateSecurityPermission', 'convertToInvoice'))) return

  const merge = await ask({
    ...areYouSure,
    text: 'This will merge all selected delivery notes to be invoiced under one transaction!',
    confirm: 'Confirm!',
    async work() {
      const lack = await lackOf(saleNumbers)
      return lack
        ? { lack }
        : { saleNumber: await dispatch('mergeDeliveryNotes', { saleNumbers, customerID: account.id }) }
    },
  })
  if (!merge.confirmed) return
  if (merge.result.lack) return tellLack(`${merge.result.lack}\nNothing was merged.`)
  // The ticked notes are gone now, whatever the stock says.
  ticked.value = []
  void notes.run()

  const { saleNumber } = merge.result
  if (!saleNumber)
    return void showWarning(
      'The notes were merged, but the service named no number: choose the merged note to invoice it.',
    )
  const stock = await withFailurePrefix(
    `The notes were merged as #${saleNumber}, but its stock was not checked`,
    dispatch('checkStockAvailability', saleNumber),
  )
  if (isSet(stock.valid)) await goTo({ name: 'invoice-delivery-note', query: { saleNumber } })
  else await tellLack(stock.errorMessage)
}

/**
 * Merging can't be taken back, and one note whose goods are missing would hold up the others for good. A check that fails
 * stops nobody: the merged note is checked again.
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

async function tellLack(text: string): Promise<void> {
  await ask({ title: 'Stock not Available', text, icon: 'warning', cancel: false, closeButton: true })
}

/** Turns a note back into the quote that it was made of. */
export async function deleteDelivery(account: DebtorAccount, saleNumber: string): Promise<void> {
  const isDeleted = await confirmed({
    ...areYouSure,
    text: `This will convert The Entire Delivery Note back to its quote \nDelivery Note #${saleNumber}`,
    confirm: 'Confirm',
    async work() {
      const isThis = (note: DebtorDeliveryNoteRow) => note.currentsale === saleNumber
      await stillListed(account.lists.delivery.readAgain(), isThis, `Delivery note ${saleNumber}`)
      await dispatch('deleteDeliveryNote', saleNumber)
    },
  })
  if (!isDeleted) return
  showInfo(`Delivery Note #${saleNumber} credited successfully`)
  await account.reload()
}
