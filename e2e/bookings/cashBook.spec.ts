import { addJournalLine, confirm, fillAsset, fillExpense, fillMove } from '../areaSteps/cashBook.ts'
import { button, field, rows } from '../steps.ts'
import { expect } from '../test.ts'
import { booking } from './booking.ts'

booking('a move of money', {
  write: /moveMoneyBetweenAccounts/,
  async fill(page) {
    await page.goto('/safe-search')
    await fillMove(page, 'Main Safe', 'Petty Cash', '250')
  },
  button: (page) => confirm(page, 'Submit'),
  isKept: (page) => expect(field(page, 'Transfer Amount')).toHaveValue('250'),
  success: 'Movement Successful',
})

booking('the close of a safe', {
  write: /closeSafe/,
  async fill(page) {
    await page.goto('/view-safe?chartID=1002')
    await button(page, 'Safe Close / Finalize').click()
    await button(page, 'Close Safe / Finalize').click()
    await field(page, 'Actual Balance').fill('900')
  },
  button: (page) => confirm(page, 'Process'),
  isKept: (page) => expect(field(page, 'Actual Balance')).toHaveValue('900'),
  success: /^Success$/,
})

booking('an expense', {
  write: /ExpensePayment/,
  async fill(page) {
    await page.goto('/finance-select')
    await button(page, /Record Expense/).click()
    await fillExpense(page, 'Mops')
  },
  button: (page) => confirm(page, 'Process Payment'),
  isKept: (page) => expect(field(page, 'Exclusive Amount')).toHaveValue('100'),
  success: 'Payment Successful',
})

booking('a fixed asset', {
  write: /create-record/,
  async fill(page) {
    await page.goto('/finance-select')
    await button(page, /Capture Fixed Asset/).click()
    await fillAsset(page, 'Motorbike')
  },
  button: (page) => confirm(page, 'Process Payment'),
  isKept: (page) => expect(page.getByRole('dialog')).toContainText('Delivery Vehicles'),
  success: 'Payment Successful',
})

booking('a journal', {
  write: /manualEntry/,
  async fill(page) {
    await page.goto('/create-manual-ledger-entry')
    await field(page, 'Reason').fill('Accrual')
    await addJournalLine(page, 'Expense', 'Rent', '500')
    await addJournalLine(page, 'Liability', 'Creditors', '500', 'Credit')
  },
  button: (page) => button(page, 'Process Entries'),
  isKept: (page) => expect(rows(page)).toHaveCount(2),
  success: 'Entries processed successfully',
})

booking('a store cash-up', {
  write: /performStoreCashup/,
  async fill(page) {
    await page.goto('/storeCashups')
    await button(page, 'Last 7 Days').click()
    await rows(page).first().getByRole('checkbox').check()
  },
  button: (page) => button(page, 'Finalize'),
  isKept: (page) => expect(page.getByText('1 selected')).toBeVisible(),
  success: /Finalized as Group/,
})
