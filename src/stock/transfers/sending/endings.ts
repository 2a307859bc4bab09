/*
 * Ends the composing of a transfer by sending, saving or updating it, then tells the user and
 * leaves the page. Each way calls `takeNews` first: sending and updating stop when it reports a
 * change, while saving goes on. The lines come from the shared working list in the store, and the
 * draft names the transfer they belong to. Success is shown only after the request has resolved,
 * so a rejection leaves the user on the page with the lines still there.
 */
import { isMeant } from '@/core/dialogs/doubts'
import { ask, confirmed } from '@/core/dialogs/questions'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import { showSuccess, showWarning } from '@/core/messages/messages'
import { returnTo } from '@/core/navigation/router'
import { isLeaving } from '@/store/stockWork/stockTransfer'
import { commit, dispatch, getters } from '@/store/store'
import { sendDraft, takeNews, whileSending, type Draft } from '../draft'
import { takeEditLock } from '../editLock'
import { useGroupStores } from '../groupStores'
import { transferTotal } from '../lines'
import { sendingDoubts } from '../sendingDoubts'

/** The three ways in which composing ends. After a failure the working list is as it was. */

/** No stock moves before somebody here has seen the lines. */
const changedMeanwhile = 'Somebody else has changed this transfer meanwhile. Check its lines, then'

export async function sendTransfer(draft: Draft): Promise<void> {
  // Comes before the doubts, so that these are asked about the lines as they are now.
  if (await takeNews(draft)) return void showWarning(`${changedMeanwhile} send it again.`)
  if (!(await isMeant(...(await sendingDoubts(draft))))) return
  const documentNumber = await sendDraft(draft)
  // The stock has left, whatever becomes of its printed record: nobody may think of sending it again.
  showSuccess('Stock Sent Successfully')
  try {
    if (documentNumber) await useGroupStores().printRecord(documentNumber, draft.storeID)
    else showWarning('The service named no number for the transfer, so its record is not printed.')
  } finally {
    // Runs also when printing fails, since the sent lines must not stay open for a second sending.
    // The failure still goes on to the caller afterwards.
    await returnTo({ name: 'stock-transfer' })
  }
}

export async function saveTransfer(draft: Draft): Promise<void> {
  const { storeID, documentNumber: saleNum } = draft
  const answer = await whileSaving(
    ask({
      title: 'Transfer Description ?',
      icon: 'question',
      fields: [{ name: 'description', label: 'Description', initial: draft.description }],
      confirm: 'Save',
      async work({ description }) {
        // The result is ignored on purpose: a change by somebody else doesn't stop a save. A
        // rejection does, and it comes without the prefix.
        await takeNews(draft)
        const save = () => dispatch('saveStockTransfer', { storeID, saleNum, description })
        await withFailurePrefix('Error ', whileSending(save))
      },
    }),
  )
  if (!answer.confirmed) return
  showSuccess('Saved Successfully')
  await returnTo({ name: 'stock-transfer' })
}

export async function updateTransfer(draft: Draft): Promise<void> {
  const isUpdated = await whileSaving(
    confirmed({
      title: 'Update sent transfer?',
      text: 'Changes will be applied to both stores. The destination will see the updated items.',
      confirm: 'Update',
      cancel: 'Cancel',
      work: () => update(draft),
    }),
  )
  if (!isUpdated) return
  showSuccess('Sent Transfer Updated Successfully')
  await returnTo({ name: 'not-received-transfer' })
}

async function update(draft: Draft): Promise<void> {
  const { storeID, documentNumber: saleNum, stockSentId = '' } = draft
  // A page that was about to close has given the lock up.
  await takeEditLock(stockSentId)
  // Thrown, not shown as a warning, because this runs as the dialog's work: a plain return would
  // end it as if the update had been made.
  if (await takeNews(draft)) throw new Error(`${changedMeanwhile} update it again.`)
  // Lines that aren't leaving are dropped and the others copied. The total is taken from this same
  // list, so the two agree in the request.
  const items = getters.getItemsToSend.filter(isLeaving).map((line) => ({ ...line }))
  const change = { stockSentId, storeID, saleNum, items, total: transferTotal(items) }
  await withFailurePrefix(
    'Update failed. The edit lock is still held; please retry.',
    dispatch('updateSentTransfer', change),
  )
}

/**
 * Keeps the flag up from the opening of the dialog until it settles. `finally` lowers it after a
 * confirmation, a cancel and a failure alike, and passes the answer or the rejection through.
 */
function whileSaving<Answer>(question: Promise<Answer>): Promise<Answer> {
  commit('setIsSavingTransfer', true)
  return question.finally(() => commit('setIsSavingTransfer', false))
}
