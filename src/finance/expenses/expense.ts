import { currentTime } from '@/store/session/root'
import type { ExpenseForm, JobCard } from '@/store/finance/expenses'
import type { SupplierListRow } from '@/store/purchasing/suppliers'
import { toNumber } from '@/core/values/numbers'

/** An expense while it is being captured: choices as records, the date as the field writes it. */
export interface ExpenseDraft {
  account: { name: string } | null
  category: { name: string } | null
  supplier: SupplierListRow | null
  jobCard: JobCard | null
  inclusive: number | null
  exclusive: number | null
  hasVat: boolean
  invoiceNumber: string
  date: string
  reason: string
}

export const emptyExpense = (): ExpenseDraft => ({
  account: null,
  category: null,
  supplier: null,
  jobCard: null,
  inclusive: null,
  exclusive: null,
  hasVat: true,
  invoiceNumber: '',
  date: currentTime(),
  reason: '',
})

export function expenseToSend({
  account,
  category,
  supplier,
  jobCard,
  inclusive,
  exclusive,
  hasVat,
  invoiceNumber,
  date,
  reason,
}: ExpenseDraft): ExpenseForm {
  const paid = toNumber(inclusive)
  return {
    SupID: supplier?.SuppCode ?? null,
    InclAmount: paid,
    ExclAmout: hasVat ? toNumber(exclusive) : paid,
    invoiceNumber,
    PaidFrom: account?.name,
    jobCard: jobCard?.id ?? null,
    date: `${date.replaceAll('T', ' ')}:00`,
    Store: false,
    hasVat,
    Expense: category?.name,
    Reason: reason,
  }
}
