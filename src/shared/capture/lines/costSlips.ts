import { isFarOff } from '@/shared/slips/farOff'
import { formatCurrency, phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { shortList } from '@/core/values/shortList'
import type { Doubt } from '@/core/dialogs/doubts'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import { sellsFor } from './sellsIn'

type PricedLine = Pick<GrvLine, 'Description' | 'unitCost' | 'oldUnitCost' | 'selling' | 'itemCurrency'>

/**
 * Whether a typed cost looks like that of a carton or of the whole line, or is one piece's where the line's was asked for.
 * The selling price tells: a cost that puts such a slip right suits it again. An ingredient has none.
 */
export function isCostSlip(line: Omit<PricedLine, 'Description'>): boolean {
  const [cost, oldCost, selling] = [toNumber(line.unitCost), toNumber(line.oldUnitCost), sellsFor(line)]
  // Nobody is paid for taking goods.
  if (cost < 0 && oldCost >= 0) return true
  const isLoss = (amount: number) => amount > selling && isFarOff('loss', selling, amount)
  if (isLoss(cost) && !isLoss(oldCost)) return true
  const suitsPrice = cost <= selling && !isFarOff('cost', cost, selling)
  return isFarOff('cost', cost, oldCost) && !suitsPrice
}

/** The supplier would be owed these costs, and the items worth them. */
export function costDoubt(
  lines: readonly PricedLine[],
  symbol: string | undefined,
  confirm: string,
): Doubt | undefined {
  const slips = lines.filter(isCostSlip)
  if (!slips.length) return undefined
  const money = (amount: unknown) => formatCurrency(toNumber(amount), 2, symbol)
  const inWords = (line: PricedLine) => {
    const { Description, unitCost, oldUnitCost } = line
    const before = toNumber(oldUnitCost) ? ` in place of ${money(oldUnitCost)}` : ''
    const sold = sellsFor(line) ? `, and sells for ${money(sellsFor(line))}` : ''
    return phrase`${Description}: each costs ${money(unitCost)}${before}${sold}`
  }
  return {
    title: slips.length === 1 ? 'Is this cost right?' : 'Are these costs right?',
    text: shortList(slips.map(inWords)).join('\n'),
    confirm,
    cancel: 'Back',
  }
}
