import { addDays } from 'date-fns'
import { toDateText, toDateTimeText } from '../../src/core/values/dates.ts'

/** Adding 0 makes a plain 0 of what was just below it. */
export const cents = (amount: number) => Math.round(amount * 100) / 100 + 0
export const now = () => toDateTimeText(new Date())

export interface Period {
  from?: string
  to?: string
}

/** `to` is the day after the last one. */
export const isWithin = ({ from = '', to = '~' }: Period, date: string) => date >= from && date < to

/** The days of a period as a document shows them. A period with times ends when it says. */
export const daysOf = ({ from = '', to = '' }: Period): [label: string, day: string][] => [
  ['From', from],
  ['To', /^\d{4}-\d\d-\d\d$/.test(to) ? toDateText(addDays(new Date(`${to}T00:00`), -1)) : to],
]

/** Also where one was dated back. */
export const newestFirst = <Row>(rows: Row[], dateOf: (row: Row) => string): Row[] =>
  rows.toSorted((one, other) => dateOf(other).localeCompare(dateOf(one)))

/** Figures by size, everything else as people sort it. */
export function compared(one: unknown, other: unknown): number {
  return typeof one === 'number' && typeof other === 'number'
    ? one - other
    : String(one ?? '').localeCompare(String(other ?? ''), undefined, { numeric: true })
}
