import { addJournalLine, confirm, fillAsset, fillExpense, openMove } from '../areaSteps/cashBook.ts'
import { button, choose, field, rows, typeOver } from '../steps.ts'
import { expect, type Page } from '../test.ts'
import { booking } from './booking.ts'

/** Before the move. */
let pettyCash = 0
const balanceOf = async (page: Page, account: string) =>
  Number((await rows(page, account).innerText()).match(/K (-?[\d,.]+)/)![1]!.replaceAll(',', ''))

booking('a move of money', {
  write: /moveMoneyBetweenAccounts/,
  sends: { from: 'Main Safe', to: 'Petty Cash', amount: '250', transactionFee: 0, user: 'Chanda' },
  async fill(page) {
    await openMove(page)
    pettyCash = await balanceOf(page, 'Petty Cash')
  },
  button: (page) => confirm(page, 'Submit'),
  isKept: (page) => expect(field(page, 'Transfer Amount')).toHaveValue('250'),
  success: 'Movement Successful',
  colleagueWasFirst: null,
  lost: {
    async shows(page) {
      expect(await balanceOf(page, 'Petty Cash')).toBe(pettyCash + 250)
      await expect(field(page, 'Transfer Amount')).toHaveValue('250')
    },
    again: 'found',
  },
})

booking('the close of a safe', {
  write: /closeSafe/,
  sends: { chart_id: '1002', amount: '9000', user: 'Chanda' },
  async fill(page) {
    await page.goto('/view-safe?chartID=1002')
    await button(page, 'Safe Close / Finalize').click()
    await button(page, 'Close Safe / Finalize').click()
    await typeOver(field(page, 'Actual Balance'), '9000')
  },
  button: (page) => confirm(page, 'Process'),
  isKept: (page) => expect(field(page, 'Actual Balance')).toHaveValue('9000'),
  success: 'Success',
  colleagueWasFirst: /Money has moved, or the rate has changed: K 9,000 are expected now/,
  lost: {
    async shows(page) {
      await expect(page.getByText('Balance : K 9,000')).toBeVisible()
      await expect(page.getByRole('dialog')).toContainText(/Expected Balance\s*K 9,000/)
      await expect(field(page, 'Actual Balance')).toHaveValue('9000')
    },
    again: 'asks',
  },
})

booking('an expense', {
  write: /ExpensePayment/,
  sends: {
    PaidFrom: 'Petty Cash',
    Expense: 'Cleaning',
    InclAmount: '116',
    ExclAmout: 100,
    hasVat: true,
    User: 'Chanda',
  },
  async fill(page) {
    await page.goto('/viewExpenseRecords')
    await button(page, 'Record Expense').click()
    await fillExpense(page, 'Squeegees')
  },
  button: (page) => confirm(page, 'Submit'),
  isKept: (page) => expect(field(page, 'Exclusive Amount')).toHaveValue('100'),
  success: 'Payment Successful',
  colleagueWasFirst: null,
  lost: {
    async shows(page) {
      await expect(rows(page, 'Squeegees')).toBeVisible()
      await expect(field(page, 'Exclusive Amount')).toHaveValue('100')
    },
    again: 'found',
  },
})

booking('a fixed asset', {
  write: /create-record/,
  sends: {
    paidFrom: 'Bank Account',
    assetChart: 'Delivery Vehicles',
    inclAmount: '11600',
    exclAmout: 10000,
    user: 'Chanda',
  },
  async fill(page) {
    await page.goto('/finance-select')
    await button(page, /Capture Fixed Asset/).click()
    await fillAsset(page, 'Motorbike')
  },
  button: (page) => confirm(page, 'Process Payment'),
  isKept: (page) => expect(page.getByRole('combobox', { name: 'Fixed Asset' })).toHaveValue('Delivery Vehicles'),
  success: 'Payment Successful',
  colleagueWasFirst: null,
  // The menu behind shows no records.
  lost: { shows: (page) => expect(field(page, 'Invoice No.')).toHaveValue('INV-8'), again: 'found' },
})

booking('a journal', {
  write: /manualEntry/,
  sends: {
    user: 'Chanda',
    enties: [
      { account: 'Rent', value: 500, debit: true },
      { account: 'Creditors', value: 500, debit: false },
    ],
  },
  async fill(page) {
    await page.goto('/create-manual-ledger-entry')
    await field(page, 'Reason').fill('Accrual')
    await addJournalLine(page, 'Expense', 'Rent', '500')
    await addJournalLine(page, 'Liability', 'Creditors', '500', 'Credit')
  },
  button: (page) => button(page, 'Process Entries'),
  isKept: (page) => expect(rows(page)).toHaveCount(2),
  success: 'Entries processed successfully',
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(rows(page)).toHaveCount(2), again: 'found' },
})

booking('a store cash-up', {
  write: /performStoreCashup/,
  sends: { cashupNumbers: [expect.any(Number)], user: 'Chanda' },
  async fill(page) {
    await page.goto('/storeCashups')
    await button(page, 'Last 7 Days').click()
    await rows(page).first().getByRole('checkbox').check()
  },
  button: (page) => button(page, 'Finalize'),
  isKept: (page) => expect(page.getByText('1 selected')).toBeVisible(),
  success: /Finalized as Group/,
  colleagueWasFirst: /Finalized by somebody else meanwhile: cash-up \d+/,
  lost: { shows: (page) => expect(button(page, 'Finalize')).toBeHidden(), again: 'gone' },
})

booking('the return of an expense', {
  write: /returnExpense/,
  sends: { id: expect.any(Number), user: 'Chanda' },
  async fill(page) {
    await page.goto('/viewExpenseRecords')
    await button(page, 'Last 7 Days').click()
    await rows(page).first().getByRole('button', { name: 'Delete' }).click()
  },
  button: (page) => confirm(page, 'Yes, delete it!'),
  isKept: (page) => expect(confirm(page, 'Yes, delete it!')).toBeVisible(),
  success: 'Expense Credited Successfully',
  // Only the service knows whether it was returned.
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(rows(page, 'Returned: ')).toHaveCount(1), again: 'asks' },
})

booking('the return of a fixed asset', {
  write: /returnByLedgerId/,
  sends: { id: expect.any(Number), requestBy: 'Chanda' },
  async fill(page) {
    await page.goto('/AssetRecords')
    await button(page, 'This Year').click()
    await button(rows(page).first(), /^Return/).click()
  },
  button: (page) => confirm(page, 'Yes, return it!'),
  isKept: (page) => expect(confirm(page, 'Yes, return it!')).toBeVisible(),
  success: 'Successfully returned',
  // Only the service knows whether it was returned.
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(rows(page, 'Returned: ').first()).toBeVisible(), again: 'asks' },
})

booking("a correction of a till's float", {
  write: /float\/\w+$/,
  sends: { Float: 777.5, Authorisedby: 'Chanda' },
  async fill(page) {
    await page.goto('/Float-screen')
    await button(page, 'Last 7 Days').click()
    await rows(page).first().getByRole('button', { name: 'Edit Float' }).click()
    await typeOver(field(page, 'Float Amount'), '777.5')
  },
  button: (page) => confirm(page, 'Update'),
  isKept: (page) => expect(field(page, 'Float Amount')).toHaveValue('777.5'),
  success: /K 777\.5/,
  alsoTold: ['Float amount updated successfully'],
  colleagueWasFirst: /Chanda has changed it to K 777\.5 meanwhile/,
  lost: {
    async shows(page) {
      await expect(rows(page, 'K 777.5')).toHaveCount(1)
      await expect(field(page, 'Float Amount')).toHaveValue('777.5')
    },
    again: 'told',
  },
})

booking('a request for petty cash', {
  session: { employee: '106' },
  write: /expense-requests\/create/,
  sends: { userId: 5106, amount: 116, accountType: 'MTN_DEPOSIT', expenseType: 'Cleaning' },
  async fill(page) {
    await page.goto('/viewExpenseRecords')
    await expect(page.getByLabel('Petty Cash Integrated')).toBeChecked()
    await button(page, 'Record Expense').click()
    await fillExpense(page, 'Soap')
    await choose(page, 'Supplier', 'Chisomo Milling')
    await choose(page, 'Account Type', 'MTN Money')
  },
  button: (page) => confirm(page, 'Submit'),
  isKept: (page) => expect(field(page, 'Exclusive Amount')).toHaveValue('100'),
  success: 'Payment Request Sent for Approval',
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(field(page, 'Exclusive Amount')).toHaveValue('100'), again: 'asks' },
})
