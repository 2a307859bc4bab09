import type { Doubt } from '@/core/dialogs/doubts'
import { confirmed } from '@/core/dialogs/questions'
import { stillOpen } from '@/core/requests/stillOpen'
import { formatCurrency, formatQTY, phrase, roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { shortList } from '@/core/values/shortList'
import { isUncounted, joinedRows, lineOfVoucher } from '@/shared/capture/lines/lines'
import { isSet } from '@/core/values/flags'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import { batchKey } from '@/store/purchasing/batches'
import type {
  GrvCaptureRequest,
  GrvLine,
  GrvRecord,
  OtherGrvExpense,
  VoucherRow,
} from '@/store/purchasing/stockReceive'
import { dispatch } from '@/store/store'
import { creditOn, credits, isReturnOf } from './credits'
import { everyReturn, everyVoucher } from '../requests'

/** Goods that go back to their supplier: what still can, and the checks before they do. */

/** What of a delivery can still go back. */
export interface Offered {
  lines: GrvLine[]
  otherExpenses: OtherGrvExpense[]
}

export interface Returnable extends Offered {
  invoiceNumber: string
}

export async function readReturnable(supplier: string, grvNumber: number | string, decimals = 2): Promise<Returnable> {
  const delivery = await dispatch('readGrv', grvNumber)
  return leftOf(delivery, await readReturns(supplier, delivery.invoiceNumber, { of: grvNumber }), decimals)
}

/** A saved return names only its invoice, which may have come in several deliveries. What stands on it goes back now. */
export async function readReturnableOnInvoice(
  supplier: string,
  reference: string,
  savedReturn: unknown,
): Promise<Returnable | null> {
  const credited = (await everyVoucher(supplier)).filter(
    (row) => isOwnStore(row) && isSet(row.processed) && row.InvNum && credits(reference, row.InvNum),
  )
  // "Credit on INV 9 B" begins like one on "INV 9".
  const invoiceNumber = credited.map(({ InvNum }) => InvNum!).toSorted((one, other) => other.length - one.length)[0]
  if (!invoiceNumber) return null
  const deliveries = await Promise.all(
    credited.filter(({ InvNum }) => InvNum === invoiceNumber).map(({ GrvNum }) => dispatch('readGrv', GrvNum)),
  )
  const delivered = {
    invoiceNumber,
    items: deliveries.flatMap(({ items }) => items),
    otherExpenses: deliveries.flatMap(({ otherExpenses }) => otherExpenses ?? []),
  }
  return leftOf(delivered, await readReturns(supplier, invoiceNumber, { except: savedReturn }), 2)
}

function leftOf(
  { invoiceNumber, items, otherExpenses }: Pick<GrvRecord, 'invoiceNumber' | 'items' | 'otherExpenses'>,
  earlier: GrvRecord[],
  decimals: number,
): Returnable {
  const linesOf = (rows: VoucherRow[] | undefined) =>
    joinedRows((rows ?? []).map((row) => lineOfVoucher(row, decimals)))
  return {
    invoiceNumber,
    lines: lessReturned(linesOf(items), linesOf(earlier.flatMap((voucher) => voucher.items))),
    // They went back with the first part of the goods.
    otherExpenses: earlier.some((voucher) => voucher.otherExpenses?.length) ? [] : (otherExpenses ?? []),
  }
}

type Returned = Pick<GrvCaptureRequest, 'invoiceNumber' | 'items' | 'oldGrvNumber'>

/** Before goods go back: nothing does twice, and nothing that never came. */
export const stillReturnable = (supplier: string, grvNumber: number | string, returned: Returned) =>
  refuseExcess(readReturnable(supplier, grvNumber), `GRV ${grvNumber}`, returned)

/** The same for a return that was saved, with the number that it was saved under: "Credit on INV-9". */
export const savedStillReturnable = (supplier: string, reference: string, returned: Returned) =>
  refuseExcess(readReturnableOnInvoice(supplier, reference, returned.oldGrvNumber), 'this invoice', returned)

function refuseExcess(
  reading: Promise<Returnable | null>,
  source: string,
  { invoiceNumber, items }: Returned,
): Promise<Returnable | null> {
  return stillOpen(reading, (delivery) => {
    // Where its delivery isn't found, the service knows what may go back.
    if (!delivery) return null
    if (!credits(invoiceNumber, delivery.invoiceNumber))
      return `Please begin the number with "${creditOn(delivery.invoiceNumber)}" and a space: by this it is known what went back.`
    const excess = items.find((line) => quantityIn(items, line) > quantityIn(delivery.lines, line))
    if (!excess) return null
    const left = quantityIn(delivery.lines, excess)
    return left
      ? phrase`Only ${formatQTY(left).trim()} of ${excess.Description} can still go back with ${source}.`
      : phrase`${excess.Description} has gone back already, or never came with ${source}.`
  })
}

/** A part that somebody else sent back since this return was begun would be credited twice, and enough may be left for that. */
export function sentBackMeanwhile(items: GrvLine[], offered: GrvLine[], left: GrvLine[]): Doubt | undefined {
  const gone = [...new Map(items.map((line) => [line.PLU, line])).values()].flatMap((line) => {
    const quantity = roundAmount(quantityIn(offered, line) - quantityIn(left, line), 5)
    return quantity > 0 ? phrase`${formatQTY(quantity).trim()} × ${line.Description}` : []
  })
  if (!gone.length) return undefined
  return {
    title: 'Did these go back already?',
    text: ['Sent back since this return was begun:', ...shortList(gone)].join('\n'),
    confirm: 'Send Back More',
    cancel: 'Cancel',
  }
}

/**
 * A return begins with all that came, also when it is saved for later. Whoever counts only the broken pieces and goes on would
 * send back the rest as well, and take the whole transport off its carrier's account, so whatever stayed as it was is named
 * first.
 */
export async function confirmedWhole(
  { items, otherExpenses = [] }: Pick<GrvCaptureRequest, 'items' | 'otherExpenses'>,
  offered: Offered,
  symbol?: string,
): Promise<boolean> {
  const untouched = items.filter((line) => isUncounted(line, offered.lines))
  const costs = otherExpenses
    .filter(({ expensesCategory, price }) =>
      offered.otherExpenses.some((cost) => cost.expensesCategory === expensesCategory && cost.price === price),
    )
    .map(
      ({ description, expensesCategory, price }) =>
        phrase`${description || expensesCategory}: ${formatCurrency(price, 2, symbol)}`,
    )
  if (!untouched.length && !costs.length) return true
  const goods = untouched.map(
    ({ receivedQty, Description }) => phrase`${formatQTY(receivedQty).trim()} × ${Description}`,
  )
  return confirmed({
    title: 'Does all of this go back?',
    text: [...shortList(goods), ...costs, 'Remove first what stays here.'].join('\n'),
    icon: 'warning',
    confirm: 'Send It Back',
    cancel: 'Cancel',
  })
}

function quantityIn(lines: GrvLine[], { PLU }: GrvLine): number {
  const ofItem = lines.filter((line) => line.PLU === PLU)
  return roundAmount(
    sumOf(ofItem, (line) => line.receivedQty),
    5,
  )
}

/** Those that are saved for later count: their goods stand ready to go. */
async function readReturns(
  supplier: string,
  invoiceNumber: string,
  { of, except }: { of?: number | string; except?: unknown },
): Promise<GrvRecord[]> {
  const [returns, vouchers] = await Promise.all([everyReturn(supplier), everyVoucher(supplier)])
  const came = vouchers.find((row) => isOwnStore(row) && String(row.GrvNum) === String(of))?.Date ?? ''
  const numbers = [...returns, ...vouchers]
    .filter((row) => isReturnOf(row, { GrvNum: of, InvNum: invoiceNumber, Date: came }))
    .map(({ GrvNum }) => GrvNum)
    .filter((number) => String(number) !== String(except))
  return Promise.all([...new Set(numbers)].map((number) => dispatch('readGrv', number)))
}

/** What went back comes off its own batch first, and then off the others of its item. */
export function lessReturned(delivered: GrvLine[], returned: GrvLine[]): GrvLine[] {
  const left = new Map(delivered.map((line) => [line, toNumber(line.receivedQty)]))
  for (const back of returned) {
    let open = toNumber(back.receivedQty)
    const isBatch = (line: GrvLine) => batchKey(line) === batchKey(back)
    const sameItem = delivered.filter(({ PLU }) => PLU === back.PLU)
    for (const line of [...sameItem.filter(isBatch), ...sameItem.filter((other) => !isBatch(other))]) {
      const taken = Math.min(open, left.get(line)!)
      left.set(line, roundAmount(left.get(line)! - taken, 5))
      open = roundAmount(open - taken, 5)
    }
  }
  return delivered.flatMap((line) => {
    const [came, receivedQty] = [toNumber(line.receivedQty), left.get(line)!]
    if (receivedQty === came) return line
    if (receivedQty === 0) return []
    const wentBack = `Returned before: ${formatQTY(came - receivedQty).trim()} of ${formatQTY(came).trim()}`
    return { ...line, receivedQty, lineCost: toNumber(line.unitCost) * receivedQty, Description2: wentBack }
  })
}
