import { itemsByCode } from '@/shared/itemFields/itemsByCode'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import { getters } from '@/store/store'
import { figured, lineOfItem, type LineRules, type LineSupplier } from './lines'

/**
 * The lines of a document that is opened, beside what their items cost and sell for today. Receiving goods sets their selling
 * prices too, and an order or a saved delivery can be older than the last change: so a price that nobody typed is the item's
 * own. Where an item can't be read, its line stays as it is. Tax labels and currencies must be there.
 */
export async function atShelfPrices<Line extends GrvLine>(lines: Line[], supplier: LineSupplier): Promise<Line[]> {
  const items = await itemsByCode([...new Set(lines.map(({ PLU }) => PLU))])
  const rules = { decimals: 5, taxLabels: getters.getTaxLabels }
  return lines.map((line) => {
    const item = items.get(line.PLU)
    return item ? besideShelf(line, lineOfItem(item, supplier, rules), rules) : line
  })
}

/** A line with the prices that its item has today, as another line tells them. */
export function besideShelf<Line extends GrvLine>(line: Line, today: GrvLine, rules: LineRules): Line {
  const { itemCurrency, oldSelling, oldLevels, isUnpriced } = today
  // The document of a supplier names only its own costs.
  const oldUnitCost = line.oldUnitCost || today.oldUnitCost
  return figured({ ...line, itemCurrency, oldSelling, oldLevels, oldUnitCost, isUnpriced }, rules)
}
