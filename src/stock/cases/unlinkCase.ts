import { confirmed } from '@/core/dialogs/questions'
import { showSuccess } from '@/core/messages/messages'
import type { ItemCode } from '@/store/catalogue/stockItem'
import { dispatch } from '@/store/store'

/** Asks, and takes the single item out of its case. True when the case is free. */
export async function unlinkCase(plu: ItemCode): Promise<boolean> {
  if (
    !(await confirmed({
      title: 'Remove this case link?',
      text: `Case ${plu} will hold no item.`,
      confirm: 'Remove',
      danger: true,
    }))
  )
    return false
  await dispatch('deleteCaseLink', plu)
  showSuccess('Case link removed')
  return true
}
