import { subDays } from 'date-fns'
import { backOffice, getList } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { toDateText, withSeconds, type DateRange } from '@/core/values/dates'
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

/** The service wants times with seconds: those of a custom period, else the first and the last of the day. */
export function laybyBounds({ from, to }: Partial<DateRange>, today = new Date()): DateRange {
  const at = (bound: string, usualTime: string) => (bound.includes(':') ? withSeconds(bound) : `${bound} ${usualTime}`)
  return {
    from: at(from || toDateText(subDays(today, 30)), '00:00:00'),
    to: at(to || toDateText(today), '23:59:59'),
  }
}
