import { subMonths } from 'date-fns'
import type { RowAction } from '@/core/kit/list/rowActions'
import { useLoad, type Load } from '@/core/kit/load'
import { stillOpen } from '@/core/requests/stillOpen'
import { periods, readDate, toDateText, type DateRange } from '@/core/values/dates'
import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { period } from '@/core/values/period'
import { openTarget } from '@/shared/access/targets'
import type { SpendingRow } from './accountTotals'

/** Reads the entries of a kind of account, of the shared period unless another one is given. */
export type ReadEntries<Row extends SpendingRow> = (range?: DateRange) => Promise<Row[]>

export interface Spending<Row extends SpendingRow> {
  rows: Row[]
  /** The entries that can still be returned. */
  returnable: Set<Row['ledgerID']>
}

/**
 * A return is dated on the day it is made. So that of an earlier period's entry stands between that period and today, and
 * that of an entry dated ahead, such as the rent of January entered in December, some weeks before the period.
 */
export async function readSpending<Row extends SpendingRow>(
  read: ReadEntries<Row>,
  range = period.range,
): Promise<Spending<Row>> {
  const { to: tomorrow } = periods.today()
  const monthBefore = toDateText(subMonths(readDate(range.from) ?? new Date(), 1))
  const [rows, earlier, later] = await Promise.all([
    read(range),
    read({ from: monthBefore, to: range.from }),
    range.to < tomorrow ? read({ from: range.to, to: tomorrow }) : [],
  ])
  const returnsBefore = earlier.filter(({ amount }) => toNumber(amount) < 0)
  return { rows, returnable: leftToReturn([...returnsBefore, ...rows, ...later]) }
}

/** The entries of the shared period, for the screen that lists them. */
export const useSpending = <Row extends SpendingRow>(read: ReadEntries<Row>): Load<Spending<Row>> =>
  useLoad(() => readSpending(read), { rows: [], returnable: new Set<Row['ledgerID']>() })

/** The action of a row that takes its entry back, for whoever has the right. */
export function returning<Row extends SpendingRow>(
  records: Load<Spending<Row>>,
  takeBack: (row: Row) => Promise<void>,
): Omit<RowAction<Row>, 'label'> {
  return {
    danger: true,
    when: ({ ledgerID }) => records.value.returnable.has(ledgerID),
    run: (row) => openTarget({ key: 'ledgerReturn', run: () => takeBack(row) }),
  }
}

/** Fails when somebody has returned the entry since it was listed. */
export async function stillReturnable<Row extends SpendingRow>(
  read: ReadEntries<Row>,
  id: Row['ledgerID'],
  name: string,
): Promise<void> {
  await stillOpen(readSpending(read), ({ returnable }) => !returnable.has(id) && `${name} has been returned already.`)
}

/**
 * The entries that can still be returned. No service marks one that was: its return stands in the list too, with the amount
 * below 0 and the same words in its reason. Where two are alike, only the service knows which of them went back.
 *
 * What was booked after a return isn't what went back: next month's rent has the same words and amount, and so has a bill that
 * is entered anew under its right date. The numbers of the entries tell, since people choose the dates.
 */
export function leftToReturn<Row extends SpendingRow>(rows: readonly Row[]): Set<Row['ledgerID']> {
  const left = new Set<Row>()
  const returns = new Set<Row>()
  for (const row of [...rows].sort((one, other) => toNumber(one.ledgerID) - toNumber(other.ledgerID))) {
    const amount = toNumber(row.amount)
    if (amount > 0) left.add(row)
    const alike = amount < 0 ? [...left].filter((entry) => takesBack(row, entry)) : []
    if (!alike.length) continue
    returns.add(row)
    const theirs = [...returns].filter((back) => alike.some((entry) => takesBack(back, entry)))
    if (theirs.length < alike.length) continue
    // As many returns as entries: all of them went back.
    for (const entry of alike) left.delete(entry)
    for (const back of theirs) returns.delete(back)
  }
  return new Set([...left].map(({ ledgerID }) => ledgerID))
}

const takesBack = (back: SpendingRow, entry: SpendingRow) =>
  back.acc_name === entry.acc_name &&
  roundAmount(sumOf([back, entry], ({ amount }) => amount)) === 0 &&
  String(back.reason ?? '').endsWith(String(entry.reason ?? ''))
