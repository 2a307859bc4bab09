import { openDialog } from '@/core/dialogs/dialogs'
import { quietly } from '@/core/failures/errorHandler'
import { currencySymbol } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { openTarget } from '@/shared/access/targets'
import { rateOf } from '@/store/finance/currencies'
import { readBelowMinimum, readIncoming, readOrdered, type BelowMinimumRow, type BelowMinimumSource } from './requests'

export type { BelowMinimumRow }

/** With the orders or transfers that bring it already, where the rows are picked for another one. */
export type PickRow = BelowMinimumRow & { coming: string[] }

interface PickOptions extends BelowMinimumSource {
  /** What is on the document already is left out, or whoever ticks all of them would get it twice. */
  isListed: (plu: string) => boolean
  /**
   * What is still to come from the supplier or from another store is proposed only when asked for: between order and
   * delivery lie days. The same goes for what is on the way to the `receiver`.
   */
  isOrder?: boolean
  /** Amounts are shown and handed back in this currency; the store's own unless given. */
  currency?: { symbol: string; rate: number }
  pageSize?: number
  /** "SAVE" shows only while something is ticked. */
  needsTick?: boolean
}

/**
 * Asks the right, reads the items that are below their minimum and lets the user tick some. Nothing when the right was
 * refused or the dialog left. Fails when the items can't be read, so it belongs in a `useAction`.
 *
 *     const rows = await pickBelowMinimum({ receiver, isListed, needsTick: true })
 */
export async function pickBelowMinimum(options: PickOptions): Promise<BelowMinimumRow[] | undefined> {
  if (!(await openTarget({ key: 'addStock' }))) return undefined
  const {
    isListed,
    isOrder,
    supplier,
    receiver,
    currency: { symbol, rate } = { symbol: currencySymbol.value, rate: 1 },
    pageSize,
    needsTick,
  } = options
  const divisor = symbol === currencySymbol.value ? 1 : rateOf({ Rate: rate })
  const [below, ...coming] = await Promise.all([
    readBelowMinimum(options),
    isOrder && supplier ? readOrdered(supplier) : undefined,
    // A store without branches may order all the same.
    isOrder || receiver ? quietly(readIncoming(receiver?.StoreDB)) : undefined,
  ])
  const found = below.map((row) => ({
    ...row,
    PLU: String(row.PLU ?? ''),
    Description: row.Description ?? '',
    QTY: toNumber(row.QTY),
    InclCost: toNumber(row.InclCost) / divisor,
    SellingIncl: toNumber(row.SellingIncl) / divisor,
    coming: [...new Set(coming.flatMap((documents) => documents?.get(String(row.PLU)) ?? []))],
  }))
  const rows = found.filter(({ PLU }) => !isListed(PLU))
  const comingWords = receiver ? 'on the way' : 'on order or on the way'
  const props = { rows, comingWords, listedCount: found.length - rows.length, symbol, pageSize, needsTick }
  return openDialog(() => import('./BelowMinimumDialog.vue'), props, { keep: true })
}
