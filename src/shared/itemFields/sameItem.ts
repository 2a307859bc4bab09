/*
 * Looks for a stored item with the same whole name under another code, and returns the doubt to
 * put to the user. It opens no question itself, and a search that yields nothing counts as no
 * match.
 */
import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { isSameCode } from '@/core/values/codes'
import { isSet } from '@/core/values/flags'
import { phrase } from '@/core/values/format'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { dispatch } from '@/store/store'
import { asSecond, isSameName } from '../accounts/createdBefore'

/** What has no barcode gets a new code each time, so nothing else shows that a colleague has created the tomatoes already. */
export async function sameItem(item: StockItemRecord, code: string): Promise<Doubt | undefined> {
  const found = (await quietly(dispatch('miniSearchStock', item.Description))) ?? []
  // The search goes by Description alone, so both parts of the name are compared here. Skipping
  // the item's own code keeps it from being its own double.
  const known = found.find(
    (other) => !isSet(other.archived) && !isSameCode(other.PLU, code) && isSameName(wholeName(other), wholeName(item)),
  )
  if (!known) return undefined
  return asSecond(
    phrase`${wholeName(known)} (${known.PLU}) exists already.\nA second one would have a price and a stock of its own.`,
  )
}

const wholeName = ({ Description, Description2 }: Pick<StockItemRecord, 'Description' | 'Description2'>) =>
  [Description, Description2].filter(Boolean).join(' ')
