import { withSeconds } from '@/core/values/dates'
import { roundAmount } from '@/core/values/format'
import type { LedgerEntryLine, ManualLedgerEntry } from '@/store/finance/chartOfAccounts'

/** Lines get their numbers when they are sent. */
export type JournalLine = Omit<LedgerEntryLine, 'index'>

/** A line while it is being composed. */
export type NewLine = Omit<JournalLine, 'value'> & { value: number | null }

export const emptyLine = (): NewLine => ({ account: null, value: 0, chartType: null, debit: true })

/** A journal while it is being written. */
export interface Journal {
  reason: string
  /** "yyyy-MM-ddTHH:mm" */
  dateTime: string
  /** Id of the currency. */
  currency: number | null
  lines: JournalLine[]
}

/** Six decimals remove the float's noise and leave every real difference. */
export function totalsOf(lines: JournalLine[]): { debit: number; credit: number; balance: number } {
  const sum = (isDebit: boolean) =>
    lines.reduce((total, { debit, value }) => total + (debit === isDebit ? value : 0), 0)
  const [debit, credit] = [sum(true), sum(false)]
  return { debit, credit, balance: roundAmount(debit - credit, 6) || 0 }
}

/** The request that posts the journal, or what it still lacks. */
export function journalToSend({ reason, dateTime, currency, lines }: Journal): ManualLedgerEntry | string {
  if (!reason.trim()) return 'Please specify the reason for the entry'
  if (!dateTime) return 'Please specify the date of the entry'
  if (currency === null) return 'Please specify the Currency of the entry'
  // A line without an account would book one side only.
  if (lines.some(({ account }) => !account)) return 'An entry has no account. Delete it, and add it again with one'
  const enties = lines.map((line, index) => ({ ...line, index }))
  return { findeb: 'All', reason, currency, dateTime, enties, date: withSeconds(dateTime) }
}
