import { button, choose, field, rows, typeInto } from '../steps.ts'
import { expect, type Page } from '../test.ts'

export const confirm = (page: Page, name: string) =>
  page.locator('[role=dialog], [role=alertdialog]').getByRole('button', { name, exact: true })

export async function fillMove(page: Page, from: string, to: string, amount: string) {
  await button(page, 'Move Money Between Accounts').click()
  await choose(page, 'From Account', from)
  await choose(page, 'To Account', to)
  await field(page, 'Transfer Amount').fill(amount)
  await field(page, 'Reason for Transfer').fill('Change for the kiosk')
}

export async function fillExpense(page: Page, reason: string) {
  await choose(page, 'Payment Method / Account', 'Petty Cash')
  await choose(page, 'Expense Account / Category', 'Cleaning')
  await typeInto(page, 'Expense Amount', '116')
  await field(page, 'Invoice No.').fill('INV-7')
  await field(page, 'Expense Reason / Description').fill(reason)
}

export async function fillAsset(page: Page, reason: string) {
  await choose(page, 'Payment Method / Account', 'Bank Account')
  await choose(page, 'Fixed Asset', 'Delivery Vehicles')
  await field(page, 'Invoice No.').fill('INV-8')
  await page.getByRole('textbox', { name: /Description/ }).fill(reason)
  await page.getByRole('textbox', { name: /^(Inclusive|Asset) Amount/ }).fill('11600')
}

export async function addJournalLine(page: Page, type: string, account: string, amount: string, side = 'Debit') {
  await choose(page, 'Chart Type', type)
  await choose(page, 'Account', account)
  await choose(page, 'Type', side)
  await field(page, 'Amount').fill(amount)
  await field(page, 'Amount').press('Enter')
  await expect(rows(page, account)).toBeVisible()
}
