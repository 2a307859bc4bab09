import type { Doubt } from '@/core/dialogs/doubts'
import { toNumber } from '@/core/values/numbers'
import { doubtAbout, isLikelySlip, type NewPrice } from '@/shared/itemFields/priceSlips'
import { rateOf } from '@/store/finance/currencies'
import { priceLevelKeys } from '@/store/purchasing/priceLevels'
import type { GrvLine, SupplierReceivingInfo } from '@/store/purchasing/stockReceive'
import { sellsIn } from './sellsIn'

type Supplier = Pick<SupplierReceivingInfo, 'symbol' | 'currencyRate'>

/**
 * A delivery sets the prices of its items, and with the first one those that were created without any go on sale, also where
 * only their quantity is typed.
 */
export function sellingPriceDoubt(lines: readonly GrvLine[], supplier: Supplier, confirm: string): Doubt | undefined {
  const slips = lines
    .filter((line) => !sellsIn(line))
    .flatMap((line) => {
      const [selling, ...levels] = newPrices(line, supplier)
      const isAsked = selling.price || selling.oldPrice ? isLikelySlip(selling) : line.isUnpriced
      return [...(isAsked ? [selling] : []), ...levels.filter(isLikelySlip)]
    })
  return doubtAbout(slips, confirm)
}

/** The selling price is in the supplier's currency, the further levels are in the store's. */
function newPrices(line: GrvLine, supplier: Supplier): [NewPrice, ...NewPrice[]] {
  const oldCost = toNumber(line.oldUnitCost)
  const cost = toNumber(line.unitCost)
  const selling = {
    name: line.Description,
    price: toNumber(line.selling),
    oldPrice: toNumber(line.oldSelling),
    cost,
    oldCost,
    symbol: supplier.symbol,
  }
  const levels = priceLevelKeys.map((key, index) => ({
    name: `${line.Description}, Price ${index + 1}`,
    price: toNumber(line[key]),
    oldPrice: toNumber(line.oldLevels?.[key]),
    cost: cost * rateOf({ Rate: supplier.currencyRate }),
    oldCost: oldCost * rateOf({ Rate: supplier.currencyRate }),
  }))
  return [selling, ...levels.filter(({ price }) => price)]
}
