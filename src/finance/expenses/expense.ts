import { withSeconds } from '@/core/values/dates'
import type { ExpenseForm, JobCard } from '@/store/finance/expenses'
import type { SupplierListRow } from '@/store/purchasing/suppliers'
import { currentTime } from '@/store/session/root'
import { amountsToSend, emptyVatPair, type VatPair } from '../spending/vatPair'

/** An expense while it is being captured. */
export interface ExpenseDraft {
  /** Name of the account that pays. */
  account: string | null
  /** Name of the expense account. */
  category: string | null
  supplier: SupplierListRow | null
  jobCard: JobCard | null
  amounts: VatPair
  invoiceNumber: string
  /** "yyyy-MM-ddTHH:mm" */
  date: string
  reason: string
  /** Chosen for petty cash; null for the first kind of account. */
  payoutType: string | null
  payoutNumber: string
}

/** Where the petty-cash service pays to, once the request is approved. */
export interface Payout {
  accountType: string
  accountNumber: string
}

export const emptyExpense = (): ExpenseDraft => ({
  account: null,
  category: null,
  supplier: null,
  jobCard: null,
  amounts: emptyVatPair(),
  invoiceNumber: '',
  date: currentTime(),
  reason: '',
  payoutType: null,
  payoutNumber: '',
})

/** With a payout it goes to the petty-cash service. */
export function expenseToSend(expense: ExpenseDraft, payout?: Payout): ExpenseForm {
  const { inclusive, exclusive } = amountsToSend(expense.amounts)
  const form = {
    SupID: expense.supplier?.SuppCode ?? null,
    InclAmount: inclusive,
    ExclAmout: exclusive,
    invoiceNumber: expense.invoiceNumber,
    PaidFrom: expense.account ?? undefined,
    jobCard: expense.jobCard?.id ?? null,
    date: withSeconds(expense.date),
    Store: false,
    hasVat: expense.amounts.hasVat,
    Expense: expense.category ?? undefined,
    Reason: expense.reason,
  }
  if (!payout) return form
  return {
    ...form,
    ...payout,
    subType: '',
    linked: true,
    pettyCash: true,
  }
}
