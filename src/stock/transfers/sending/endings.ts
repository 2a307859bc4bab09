import { ask, confirmed } from '@/core/dialogs/questions'
import { failureText } from '@/core/failures/errorHandler'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import { whileLoading } from '@/core/messages/loading'
import { showSuccess } from '@/core/messages/messages'
import { returnTo } from '@/core/navigation/router'
import { commit, dispatch, getters } from '@/store/store'
import { sendDraft, type Draft } from '../draft'
import { takeEditLock } from '../editLock'
import { useGroupStores } from '../groupStores'
import { transferTotal } from '../lines'

/** The three ways in which composing ends. After a failure the working list is as it was. */

export function sendTransfer(draft: Draft): Promise<void> {
  return whileLoading(async () => {
    const documentNumber = await sendDraft(draft)
    // The stock has left, whatever becomes of its printed record: nobody may think of sending it again.
    showSuccess('Stock Sent Successfully')
    try {
      await useGroupStores().printRecord(documentNumber, draft.storeID)
    } finally {
      await returnTo({ name: 'stock-transfer' })
    }
  })
}

export async function saveTransfer({ storeID, documentNumber: saleNum }: Draft): Promise<void> {
  const answer = await whileSaving(
    ask({
      title: 'Transfer Description ?',
      icon: 'question',
      fields: [{ name: 'description', label: 'Description' }],
      confirm: 'Save',
      work: ({ description }) =>
        withFailurePrefix('Error ', dispatch('saveStockTransfer', { storeID, saleNum, description })),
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

async function update({ storeID, documentNumber: saleNum, stockSentId = '' }: Draft): Promise<void> {
  // A navigation that was called off has released the lock and left the screen open.
  await takeEditLock(stockSentId)
  const items = getters.getItemsToSend.map((line) => ({ ...line }))
  try {
    await dispatch('updateSentTransfer', { stockSentId, storeID, saleNum, items, total: transferTotal(items) })
  } catch (error) {
    throw new Error(`Update failed. The edit lock is still held; please retry. ${failureText(error)}`, { cause: error })
  }
}

function whileSaving<Answer>(question: Promise<Answer>): Promise<Answer> {
  commit('setIsSavingTransfer', true)
  return question.finally(() => commit('setIsSavingTransfer', false))
}
