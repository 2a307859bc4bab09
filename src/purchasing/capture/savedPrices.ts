import { ask } from '@/core/dialogs/questions'
import { formatCurrency, phrase, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { shortList } from '@/core/values/shortList'
import { rateOf } from '@/store/finance/currencies'
import { margins } from '@/store/purchasing/batches'
import { atShelfPrices } from '@/store/purchasing/shelfPrices'
import type { GrvLine, SupplierReceivingInfo } from '@/store/purchasing/stockReceive'
import { dispatch } from '@/store/store'

type Supplier = Pick<SupplierReceivingInfo, 'symbol' | 'currencyRate'>

const isSaved = ({ savedShelfPrice }: GrvLine) => savedShelfPrice !== undefined
const isSame = (one: unknown, other: unknown) => roundAmount(toNumber(one)) === roundAmount(toNumber(other))

/**
 * What the item sold for when the voucher was saved, in the supplier's currency. The rate may have changed since, but a price
 * with more decimals than anybody can type was worked out from the shop's by the rate of that day.
 */
function priceThen({ selling, savedShelfPrice }: GrvLine, { currencyRate }: Pick<Supplier, 'currencyRate'>): number {
  const saved = toNumber(selling)
  return saved === roundAmount(saved, 5) ? toNumber(savedShelfPrice) / rateOf({ Rate: currencyRate }) : saved
}

/** The selling price that the voucher sets, where that isn't the shop's own. */
export function typedPrice(line: GrvLine, supplier: Supplier): number | undefined {
  const shopPrice = isSaved(line) ? priceThen(line, supplier) : line.oldSelling
  return isSame(line.selling, shopPrice) ? line.droppedPrice : roundAmount(toNumber(line.selling))
}

/**
 * The captured lines at today's selling prices, but for those that were typed. A saved voucher doesn't say which were. One
 * that was the item's own then was not; where even that can't be told, the user is asked.
 */
export async function atTodaysPrices(lines: GrvLine[], supplier: Supplier): Promise<GrvLine[]> {
  const then = (line: GrvLine) => priceThen(line, supplier)
  const compared = lines.map((line) =>
    isSaved(line)
      ? { ...line, oldSelling: isSame(line.selling, then(line)) ? toNumber(line.selling) : then(line) }
      : line,
  )
  const priced = await atShelfPrices({ dispatch }, compared, supplier.currencyRate)
  const isUnsure = (line: GrvLine) =>
    isSaved(line) && !isSame(line.selling, line.oldSelling) && isSame(then(line), line.oldSelling)
  const unsure = priced.filter(isUnsure)
  const takesShops = unsure.length > 0 && (await preferShopPrices(unsure, supplier))
  return priced.map((line) => {
    const asSaved = { ...line, savedShelfPrice: undefined }
    if (!takesShops || !isUnsure(line)) return asSaved
    const shopPriced = { ...asSaved, selling: line.oldSelling, droppedPrice: roundAmount(toNumber(line.selling)) }
    return { ...shopPriced, ...margins(shopPriced, 5) }
  })
}

async function preferShopPrices(lines: GrvLine[], { symbol }: Supplier): Promise<boolean> {
  const price = (amount: unknown) => formatCurrency(toNumber(amount), 2, symbol)
  const prices = lines.map(
    (line) =>
      phrase`${line.Description}: ${price(line.selling)} on this voucher, ${price(line.oldSelling)} in the shop`,
  )
  const { by } = await ask({
    title: 'Which selling prices hold?',
    text: shortList(prices).join('\n'),
    icon: 'question',
    confirm: "Keep the Shop's",
    deny: "Take the Voucher's",
    cancel: false,
    closable: false,
  })
  return by !== 'deny'
}
