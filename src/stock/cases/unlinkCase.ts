import { ask } from '@/core/dialogs/questions'
import { showSuccess } from '@/core/messages/messages'
import type { ItemCode } from '@/store/catalogue/stockItem'
import { dispatch } from '@/store/store'

/** Asks, and takes the single item out of its case. True when the case is free. */
export async function unlinkCase(plu: ItemCode): Promise<boolean> {
  const { confirmed } = await ask({
    title: 'Remove this case link?',
    text: `Case ${plu} will hold no item.`,
    confirm: 'Remove',
    danger: true,
    work: () => dispatch('deleteCaseLink', plu),
  })
  if (confirmed) showSuccess('Case link removed')
  return confirmed
}
