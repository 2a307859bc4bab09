import { quietly } from '@/core/failures/errorHandler'
import { pickBelowMinimum, type BelowMinimumRow } from '@/shared/belowMinimum/pickBelowMinimum'
import type { GrvLine, SupplierReceivingInfo } from '@/store/purchasing/stockReceive'
import { dispatch, getters } from '@/store/store'
import { lineOfItem, started } from './lines'

/** Lets the user tick what the supplier's items lack on the shelves, and answers lines that order it. */
export async function linesBelowMinimum(
  supplier: SupplierReceivingInfo,
  isListed: (plu: string) => boolean,
): Promise<GrvLine[]> {
  const { SuppCode, symbol, currencyRate } = supplier
  const currency = { symbol, rate: currencyRate }
  const rows = await pickBelowMinimum({ supplier: SuppCode, isOrder: true, isListed, currency, pageSize: 5 })
  return Promise.all((rows ?? []).map((row) => lineOfPick(row, supplier)))
}

/**
 * One of each. The picker's cost holds no VAT, and an order is received and owed at the costs that stand on it: so each is
 * priced like an item that was found. One that can't be read keeps the picker's cost.
 */
async function lineOfPick(
  { PLU, Description, QTY, InclCost, SellingIncl }: BelowMinimumRow,
  supplier: SupplierReceivingInfo,
): Promise<GrvLine> {
  const item = await quietly(dispatch('getItemByPLU', PLU))
  const priced = item && lineOfItem(item, supplier, { decimals: 2, taxLabels: getters.getTaxLabels })
  const { unitCost = InclCost, exclCost = InclCost, taxLabel, itemCurrency, oldLevels } = priced ?? {}
  const line = { PLU, Description, Description2: '', QTY, SellingIncl, taxLabel, itemCurrency, oldLevels }
  const picked = started({ ...line, receivedQty: 1, unitCost, exclCost, selling: SellingIncl }, 2)
  return unitCost && !SellingIncl ? { ...picked, markup: -100 } : picked
}
