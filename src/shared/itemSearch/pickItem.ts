import { openDialog } from '@/core/dialogs/dialogs'
import type { ItemCode } from '@/store/catalogue/stockItem'

/** A word to search for at once. Without one the search runs with its filters as they stand. */
export interface ItemSearch {
  word?: string
  mode?: 'code' | 'description'
}

/**
 * Opens the item search in a window of its own and answers the chosen item's code, or undefined when it was left.
 * The window keeps its filters and its list for the next opening on the same screen.
 *
 *     const plu = await pickItem()
 *     const plu = await pickItem({ word: scanned, mode: 'code' })
 *
 * The button beside each item reads "Edit", unless choosing it does something else.
 */
export function pickItem(search?: ItemSearch, action?: string): Promise<ItemCode | undefined> {
  return openDialog(() => import('./StockSearchModal.vue'), { search, action }, { keep: true })
}
