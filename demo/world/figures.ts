import { toDateTimeText } from '../../src/core/values/dates.ts'

export const cents = (amount: number) => Math.round(amount * 100) / 100
export const now = () => toDateTimeText(new Date())

export interface Period {
  from?: string
  to?: string
}

/** `to` is the day after the last one. */
export const isWithin = ({ from = '', to = '~' }: Period, date: string) => date >= from && date < to

/** Figures by size, everything else as people sort it. */
export function compared(one: unknown, other: unknown): number {
  return typeof one === 'number' && typeof other === 'number'
    ? one - other
    : String(one ?? '').localeCompare(String(other ?? ''), undefined, { numeric: true })
}
