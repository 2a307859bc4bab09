import { backOffice, getList } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { lastDayOf, toDateTimeText, withSeconds, type DateRange } from '@/core/values/dates'
import { period } from '@/core/values/period'

export interface DebtorLaybyRow {
  date: string
  salenumber: string | number
  user: string
  pc: string
  finalise?: boolean
  finalizeDate?: string | null
  terms: string | number
  paidAmount?: number | string
  saleAmount?: number | string
  currencySymbol?: string
}

export async function readLaybyItems(debtorId: string): Promise<DebtorLaybyRow[]> {
  const query = { ...laybyBounds(period.range), finalise: true }
  return getList(backOffice`layby/${await storeDB()}/sales/debtor/${debtorId}`, { query, orEmpty: true })
}

/** The service wants times with seconds, and takes the last one in: the end of the last day, unless a time was typed. */
export function laybyBounds(range: DateRange): DateRange {
  const { from, to } = range
  return {
    from: from.includes(':') ? withSeconds(from) : `${from} 00:00:00`,
    to: to.includes(':') ? withSeconds(to) : toDateTimeText(lastDayOf(range)!),
  }
}
