import { quietly } from '@/core/failures/errorHandler'
import { dispatch, getters } from '@/store/store'
import { lineOfItem, listingOf, type LineSupplier } from './lines'

/**
 * What one piece of an item costs so far, in the supplier's currency. The document of a supplier names only its own costs,
 * so this tells an item that was linked to it by mistake. Tax labels and currencies must be there.
 */
export async function costSoFar(PLU: string, supplier: LineSupplier): Promise<number | undefined> {
  const listed = listingOf(PLU, supplier)?.InclCost
  if (listed) return listed
  const item = await quietly(dispatch('getItemByPLU', PLU))
  return (item && lineOfItem(item, supplier, { decimals: 5, taxLabels: getters.getTaxLabels }).unitCost) ?? undefined
}
