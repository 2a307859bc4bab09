import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { mayBeBooked } from '@/core/requests/repeats'
import { isSameCode, plainCode } from '@/core/values/codes'
import { displayDay } from '@/core/values/dates'
import { phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { totalText } from '@/shared/currencies/totalText'
import type { SpendingRow } from './accountTotals'
import { leftToReturn } from './returns'

interface Booking {
  /** Name of the account that it is booked on. */
  account: string | null | undefined
  amount: number | string | undefined
  reason: string | undefined
}

/**
 * Two people may each enter one bill, or one of them after the telephone rang. The lists have no numbers of bills, so it is
 * known by its day, account, amount and words. One that was returned was entered anew on purpose.
 */
export async function bookedBefore(
  books: string,
  readDay: () => Promise<SpendingRow[]>,
  ...bookings: Booking[]
): Promise<Doubt | undefined> {
  if (await mayBeBooked(books)) return undefined
  const rows = (await quietly(readDay())) ?? []
  const left = leftToReturn(rows)
  const isAmong = (row: SpendingRow) =>
    bookings.some(
      ({ account, amount, reason }) =>
        isSameCode(row.acc_name, account) &&
        toNumber(row.amount) === toNumber(amount) &&
        // An asset's entry goes on with its serial number.
        plainCode(row.reason).startsWith(plainCode(reason)),
    )
  const before = rows.find((row) => left.has(row.ledgerID) && isAmong(row))
  if (!before) return undefined
  return {
    title: 'Booked before?',
    text: phrase`"${before.reason}" of ${displayDay(before.date)} over ${totalText(before.amount, before.symbol)} was booked already (${before.user}).\nIs this another one?`,
    confirm: 'Book',
    cancel: "Don't Send",
  }
}
