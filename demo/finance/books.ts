import { purchasesOf } from '../purchasing/purchases.data.ts'
import type { StoreData } from '../world/world.ts'
import { openedBooksOf, type Books } from './books.data.ts'

/** A store's accounts and every movement between them; three months of them when they are first asked for. */
export function booksOf(store: StoreData): Books {
  // Writing the history of purchases posts what suppliers were paid.
  purchasesOf(store)
  return openedBooksOf(store)
}
