import { subMonths } from 'date-fns'
import { isSameCode } from '@/core/values/codes'
import { extractDatePart, readDate, toDateText } from '@/core/values/dates'
import { isRefused } from '@/core/values/flags'
import { sumOf, toNumber } from '@/core/values/numbers'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import { readReturnsSince, readVouchersSince } from '../requests'
import { readWentBack } from '../vouchers/wentBack'

/** An invoice that came in several deliveries. */

interface Entry {
  date: string
  amount: number
}

/**
 * What is open on the other deliveries with the number of an invoice, but for payments that name only the invoice. A delivery
 * from long before came with another invoice.
 */
export async function readOthersOnInvoice(
  { supplier, invoice, voucher, date }: { supplier: string; invoice?: string; voucher?: number | string; date: string },
  paidFor: (grvNumber: number) => number,
): Promise<Entry[]> {
  const monthBefore = toDateText(subMonths(readDate(date) ?? new Date(), 1))
  const [vouchers, returns] = await Promise.all([
    readVouchersSince(supplier, monthBefore),
    readReturnsSince(supplier, monthBefore),
  ])
  const others = vouchers.filter(
    (row) =>
      isOwnStore(row) &&
      !isRefused(row.processed) &&
      isSameCode(row.InvNum ?? row.Reference, invoice) &&
      String(row.GrvNum) !== String(voucher),
  )
  if (!others.length) return []
  const numbers = [voucher ?? '', ...others.map(({ GrvNum }) => GrvNum)]
  const wentBack = await readWentBack(
    returns,
    numbers.map((grvNumber) => ({ grvNumber, invoiceNumber: invoice })),
  )
  if (wentBack.some(({ record }) => !record)) throw new Error('Not all that went back could be read')
  return others.map(({ GrvNum, Date: cameOn, created, Amount, Total, InclAmount }) => {
    const back = wentBack.filter(({ delivery }) => delivery?.grvNumber === GrvNum)
    const owed = toNumber(Amount ?? Total ?? InclAmount) - sumOf(back, ({ row }) => row.Amount)
    return { date: cameOn ?? created ?? date, amount: owed - paidFor(GrvNum) }
  })
}

/**
 * What is still owed on the invoice of a delivery: on this one and the others, less all that was paid for it. Infinite where
 * there are no others. Some suppliers give the same number each time, and cash is often rounded: what is less than 1 too much
 * or too little is for no other delivery, and what was paid before the first one came was for something else.
 */
export function leftOnInvoice(delivery: Entry, others: Entry[], payments: Entry[]): number {
  if (!others.length) return Infinity
  const deliveries = [delivery, ...others]
  const [first = ''] = deliveries.map(({ date }) => extractDatePart(date)).toSorted()
  const paid = payments.filter(({ date }) => date >= first).map(({ date, amount }) => ({ date, amount: -amount }))
  const left = [...deliveries, ...paid]
    .toSorted((one, other) => one.date.localeCompare(other.date))
    .reduce((sum, { amount }) => (Math.abs(sum + amount) < 1 ? 0 : sum + amount), 0)
  return Math.max(0, left)
}
