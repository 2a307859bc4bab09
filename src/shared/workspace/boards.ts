import { useLoad } from '@/core/kit/load'
import { formatCurrency } from '@/core/values/format'

/** A step in the dealings with a supplier or a customer, with the boards that belong to it. */
export interface Stage<Id extends string = string> {
  label: string
  boards: readonly Board<Id>[]
}

export interface Board<Id extends string = string> {
  /** Names its slots in `AccountWorkspace`. */
  id: Id
  label: string
  title: string
  description: string
  /** What stands above its list. */
  list?: { title?: string; line?: string }
  /** Leaving it drops its filter and page. */
  startsAfresh?: boolean
}

/** What the lists of all boards have in common: `<RecordList v-bind="boardList" ... />`. */
export const boardList = { pageSizes: [10, 25, 50], exportOf: 'all' } as const

/** A board's rows. Each board loads by itself, so one that fails stops no other; the workspace starts them together. */
export function useBoardRows<Row>(read: () => Promise<Row[]>) {
  return useLoad<Row[]>(read, [], { immediate: false, ofPeriod: true })
}

/** How amounts in an account's own currency are shown: in a text, and in a list's column. */
export function amountsIn(symbol: () => string) {
  return {
    money: (amount: number) => formatCurrency(amount, 2, symbol()).trim(),
    moneyColumn: { format: 'number', decimals: 2, symbol } as const,
  }
}
