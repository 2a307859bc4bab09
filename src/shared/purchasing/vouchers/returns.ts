import { confirmed } from '@/core/dialogs/questions'
import { quietly } from '@/core/failures/errorHandler'
import { stillOpen } from '@/core/requests/stillOpen'
import { periods } from '@/core/values/dates'
import { formatCurrency, formatQTY, phrase, roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { shortList } from '@/core/values/shortList'
import { isUncounted, joinedRows, lineOfVoucher } from '@/shared/capture/lines/lines'
import { isSet } from '@/core/values/flags'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import { batchKey } from '@/store/purchasing/batches'
import type { GrvCaptureRequest, GrvLine, OtherGrvExpense, VoucherRow } from '@/store/purchasing/stockReceive'
import type { SupplierGrvReturnRow } from '@/store/purchasing/suppliers'
import { dispatch } from '@/store/store'
import { readReturnsSince, readVouchersSince } from '../requests'
import { credits, deliveryIn, type NamedDelivery } from './credits'
import { possibleReturns, readWentBack } from './wentBack'

/** Goods that go back to their supplier: what still can, and the checks before they do. */

/** What of a delivery can still go back, as it was when the return was opened. */
export interface Returnable extends NamedDelivery {
  invoiceNumber: string
  lines: GrvLine[]
  otherExpenses: OtherGrvExpense[]
  /** The returns that were known by then. */
  earlier: SupplierGrvReturnRow[]
}

export async function readReturnable(supplier: string, grvNumber: number | string, decimals = 2): Promise<Returnable> {
  const [{ invoiceNumber, items, otherExpenses }, returns = []] = await Promise.all([
    dispatch('readGrv', grvNumber),
    quietly(latestReturns(supplier)),
  ])
  const earlier = await readWentBack(returns, [{ grvNumber, invoiceNumber }])
  const wentBack = earlier.filter(({ delivery }) => delivery).map(({ record }) => record)
  const linesOf = (rows: VoucherRow[] | undefined) =>
    joinedRows((rows ?? []).map((row) => lineOfVoucher(row, decimals)))
  return {
    grvNumber,
    invoiceNumber,
    lines: lessReturned(linesOf(items), linesOf(wentBack.flatMap((record) => record?.items ?? []))),
    // The other expenses went back with the first part of the goods.
    otherExpenses: wentBack.some((record) => record?.otherExpenses?.length) ? [] : (otherExpenses ?? []),
    earlier: earlier.map(({ row }) => row),
  }
}

/**
 * The delivery of a saved return, by the number that it was saved under. Where that names only an invoice, which came with
 * several deliveries, nobody but the user knows which one it is.
 */
export async function readReturnableOn(
  supplier: string,
  { savedGrv, credit }: { savedGrv: string; credit: string },
): Promise<Returnable | undefined> {
  const named = deliveryIn(credit)
  if (named) return readReturnable(supplier, named)
  const [delivery, another] = (await readVouchersSince(supplier, periods.lastDays(90).from)).filter(
    (row) =>
      isOwnStore(row) &&
      isSet(row.processed) &&
      toNumber(row.GrvNum) < toNumber(savedGrv) &&
      credits(credit, { invoiceNumber: row.InvNum }),
  )
  return delivery && !another ? readReturnable(supplier, delivery.GrvNum) : undefined
}

const latestReturns = (supplier: string) => readReturnsSince(supplier, periods.lastDays(90).from)

/** A colleague may have sent the same goods back since the return was opened. Then the screen reads again what is left. */
export async function stillToReturn(supplier: string, { earlier, ...delivery }: Returnable): Promise<void> {
  await stillOpen(quietly(latestReturns(supplier)), (returns = []) => {
    const isKnown = ({ GrvNum }: SupplierGrvReturnRow) => earlier.some((row) => row.GrvNum === GrvNum)
    const since = possibleReturns(returns, delivery).find((row) => !isKnown(row))
    return (
      since &&
      phrase`Goods went back to this supplier meanwhile, with GRV ${since.GrvNum} (${since.InvNum}). Check what is left.`
    )
  })
}

/** Nothing goes back twice, and nothing that never came. */
export function refuseExcess(items: GrvLine[], { lines, grvNumber }: Returnable): void {
  const excess = items.find((line) => quantityIn(items, line) > quantityIn(lines, line))
  if (!excess) return
  const left = quantityIn(lines, excess)
  throw new Error(
    left
      ? phrase`Only ${formatQTY(left).trim()} of ${excess.Description} can still go back with GRV ${grvNumber}.`
      : phrase`${excess.Description} has gone back already, or never came with GRV ${grvNumber}.`,
  )
}

/**
 * A return begins with all that came, also when it is saved for later. Whoever counts only the broken pieces and goes on would
 * send back the rest as well, and take the whole transport off its carrier's account, so whatever stayed as it was is named
 * first.
 */
export async function confirmedWhole(
  { items, otherExpenses = [] }: Pick<GrvCaptureRequest, 'items' | 'otherExpenses'>,
  offered: Pick<Returnable, 'lines' | 'otherExpenses'>,
  symbol?: string,
): Promise<boolean> {
  const untouched = items.filter((line) => isUncounted(line, offered.lines))
  const expenses = otherExpenses
    .filter(({ expensesCategory, price }) =>
      offered.otherExpenses.some((other) => other.expensesCategory === expensesCategory && other.price === price),
    )
    .map(
      ({ description, expensesCategory, price }) =>
        phrase`${description || expensesCategory}: ${formatCurrency(price, 2, symbol)}`,
    )
  if (!untouched.length && !expenses.length) return true
  const goods = untouched.map(
    ({ receivedQty, Description }) => phrase`${formatQTY(receivedQty).trim()} × ${Description}`,
  )
  return confirmed({
    title: 'Does all of this go back?',
    text: [...shortList(goods), ...expenses, 'Remove first what stays here.'].join('\n'),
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
