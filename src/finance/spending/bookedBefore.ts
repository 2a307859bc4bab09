import type { Doubt } from '@/core/dialogs/doubts'
import { isSameCode, plainCode } from '@/core/values/codes'
import { displayDate } from '@/core/values/dates'
import { phrase, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { rateOfAccount } from '../ledger/entries'
import type { SpendingRow } from './accountTotals'
import { isOpposite } from './returns'

export interface Booking {
  /** Name of the account that it is booked on. */
  account: string | null
  /** In the base currency. */
  amount: number
  reason: string
}

/**
 * Two people may each enter one bill, or one of them after the telephone rang. `entries` are those of its day. One that was
 * returned was entered anew on purpose.
 */
export function bookedBefore(
  entries: readonly SpendingRow[] = [],
  bookings: readonly Booking[],
  /** As many of the entries are known to be others, though they look alike. */
  others = 0,
): Doubt | undefined {
  const alike = entries.filter(
    (row) => bookings.some((booking) => isSame(row, booking)) && !entries.some((other) => isOpposite(row, other)),
  )
  const last = alike.toSorted((one, other) => String(one.date).localeCompare(String(other.date))).at(-1)
  if (!last || alike.length <= others) return undefined
  // A journal can put several lines on the expenses, which are one booking.
  const count = bookings.length === 1 && alike.length > 1 ? ` ${alike.length} such entries stand there.` : ''
  const facts = [displayDate(last.date), last.user].filter(Boolean).join(', ')
  return {
    title: 'Booked before?',
    text: phrase`"${last.reason}" was booked already (${facts}).${count}\nIs this another one?`,
    confirm: 'Book',
    cancel: "Don't Send",
  }
}

const isSame = (row: SpendingRow, { account, amount, reason }: Booking) =>
  isSameCode(row.acc_name, account) &&
  roundAmount(toNumber(row.amount) * rateOfAccount(row.symbol)) === roundAmount(amount) &&
  // An asset's entry goes on with its serial number.
  plainCode(row.reason).startsWith(plainCode(reason))
