import { mdiCashMinus } from '@mdi/js'
import { openDialog } from '@/core/dialogs/dialogs'
import { dispatch } from '@/store/store'
import type { Tile } from '@/shared/tiles/TileMenu.vue'
import ExpenseDialog from './ExpenseDialog.vue'

/** Always pays directly. */
export const recordExpenseTile: Tile = {
  label: 'Record Expense',
  text: 'Pay out of a safe or an account',
  icon: mdiCashMinus,
  key: 'invoiceCapture',
  run: () => captureExpense(),
}

/**
 * Opens the capture of an expense, and answers its day once it is paid. With `payoutTypes` it becomes a request to petty cash.
 * What was typed outlives a closed dialog and a failed payment.
 */
export async function captureExpense(
  form: { confirm?: string; payoutTypes?: string[] } = {},
): Promise<string | undefined> {
  await dispatch('requireTaxLabels')
  return openDialog(ExpenseDialog, form, { keep: true })
}
