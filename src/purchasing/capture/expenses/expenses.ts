/*
 * Adds, edits and deletes the other expenses held in the store. Each action first waits for the
 * user, then builds a new list from what the getter holds at that moment, and hands it to one
 * shared step that stores it and reports success. Dismissing the dialog or declining the question
 * leaves the store as it was.
 */
import { openDialog } from '@/core/dialogs/dialogs'
import { ask, confirmed } from '@/core/dialogs/questions'
import { phrase } from '@/core/values/format'
import type { OtherGrvExpense } from '@/store/purchasing/stockReceive'
import { dispatch, getters } from '@/store/store'

/** The other expenses of the voucher being captured. One is found by what it is, never by its place in the list. */

export interface ExpenseContext {
  /** Of the voucher's currency. */
  symbol: string
  /** Names of the suppliers that were chosen, by their code. */
  names: Map<string, string>
}

const form = () => import('./ExpenseDialog.vue')

export async function addExpense(context: ExpenseContext): Promise<void> {
  const expense = await openDialog(form, context, { keep: true })
  if (expense)
    await keep([...getters.getOtherExpenses, expense], 'Expense Added', 'The expense was added successfully!')
}

export async function editExpense(expense: OtherGrvExpense, context: ExpenseContext): Promise<void> {
  const edited = await openDialog(form, { ...context, expense })
  if (!edited) return
  // Matched by reference, so the caller must pass the very object that the getter's list holds. An
  // equal copy would match nothing.
  const expenses = getters.getOtherExpenses.map((other) => (other === expense ? edited : other))
  await keep(expenses, 'Expense Updated', 'The expense was updated successfully!')
}

export async function deleteExpense(expense: OtherGrvExpense): Promise<void> {
  const isSure = await confirmed({
    title: 'Are you sure?',
    text: phrase`${expense.description || expense.expensesCategory}\nDo you really want to delete this expense?`,
    icon: 'warning',
    confirm: 'Yes, delete it!',
    cancel: 'Cancel',
    danger: true,
  })
  const others = getters.getOtherExpenses.filter((other) => other !== expense)
  if (isSure) await keep(others, 'Deleted!', 'The expense has been deleted.')
}

/**
 * The message waits for the store. If the dispatch rejects, no success is shown and the error
 * reaches the caller.
 */
async function keep(expenses: OtherGrvExpense[], title: string, text: string): Promise<void> {
  await dispatch('setOtherExpenses', expenses)
  await ask({ title, text, icon: 'success', confirm: 'OK', cancel: false })
}
