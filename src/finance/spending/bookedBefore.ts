import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { mayBeBooked } from '@/core/requests/repeats'
import { isSameCode, plainCode } from '@/core/values/codes'
import { displayDay, extractDatePart } from '@/core/values/dates'
import { phrase, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { rangeOf } from '@/core/values/period'
import { totalText } from '@/shared/currencies/totalText'
import { rateOfAccount } from '../ledger/entries'
import type { SpendingRow } from './accountTotals'
import { readSpending, type ReadEntries } from './returns'

interface Booking {
  /** Name of the account that it is booked on. */
  account: string | null | undefined
  /** In the base currency. */
  amount: number | string | undefined
  reason: string | undefined
}

/**
 * Two people may each enter one bill, or one of them after the telephone rang. The lists have no numbers of bills, so it is
 * known by its day, account, amount and words. One that was returned was entered anew on purpose.
 */
export async function bookedBefore(
  books: string,
  read: ReadEntries<SpendingRow>,
  date: string,
  ...bookings: Booking[]
): Promise<Doubt | undefined> {
  if (await mayBeBooked(books)) return undefined
  const day = extractDatePart(date)
  const range = rangeOf({ hasTimes: false, from: day, to: day }) ?? undefined
  const booked = await quietly(readSpending(read, range))
  const inBaseCurrency = ({ amount, symbol }: SpendingRow) => roundAmount(toNumber(amount) * rateOfAccount(symbol))
  const isAmong = (row: SpendingRow) =>
    bookings.some(
      ({ account, amount, reason }) =>
        isSameCode(row.acc_name, account) &&
        inBaseCurrency(row) === roundAmount(toNumber(amount)) &&
        // An asset's entry goes on with its serial number.
        plainCode(row.reason).startsWith(plainCode(reason)),
    )
  const before = booked?.rows.find((row) => booked.returnable.has(row.ledgerID) && isAmong(row))
  if (!before) return undefined
  return {
    title: 'Booked before?',
    text: phrase`"${before.reason}" of ${displayDay(before.date)} over ${totalText(before.amount, before.symbol)} was booked already (${before.user}).\nIs this another one?`,
    confirm: 'Book',
    cancel: "Don't Send",
  }
}
