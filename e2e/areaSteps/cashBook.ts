/*
 * Fills in the cash book's forms in the browser and plays a lost connection. The steps for moves,
 * expenses and assets leave the form unsent, so that a test decides how it is sent, for instance
 * inside `loseAnswer`; a journal line is entered at once.
 */
import type { Route } from '@playwright/test'
import { button, choose, field, rows, typeInto, typeOver } from '../steps.ts'
import { expect, type Page } from '../test.ts'

/**
 * Looks in both kinds of dialog, and by the exact name, so that a button whose longer name
 * contains this one doesn't match.
 */
export const confirm = (page: Page, name: string) =>
  page.locator('[role=dialog], [role=alertdialog]').getByRole('button', { name, exact: true })

export async function fillMove(page: Page, from: string, to: string, amount: string) {
  await button(page, 'Move Money Between Accounts').click()
  await choose(page, 'From Account', from)
  await choose(page, 'To Account', to)
  await typeOver(field(page, 'Transfer Amount'), amount)
  await field(page, 'Reason for Transfer').fill('Change for the kiosk')
}

/** K 250 for the petty cash, ready to be sent. The root is that of the shells, whose addresses begin with "/#". */
export async function openMove(page: Page, root = '') {
  await page.goto(`${root}/safe-search`)
  await fillMove(page, 'Main Safe', 'Petty Cash', '250')
}

export async function fillExpense(page: Page, reason: string) {
  await choose(page, 'Payment Method / Account', 'Petty Cash')
  await choose(page, 'Expense Account / Category', 'Cleaning')
  await typeInto(page, 'Expense Amount', '116')
  await typeOver(field(page, 'Invoice No.'), 'INV-7')
  await field(page, 'Expense Reason / Description').fill(reason)
}

export async function fillAsset(page: Page, reason: string) {
  await choose(page, 'Payment Method / Account', 'Bank Account')
  await choose(page, 'Fixed Asset', 'Delivery Vehicles')
  await typeOver(field(page, 'Invoice No.'), 'INV-8')
  await page.getByRole('textbox', { name: /Description/ }).fill(reason)
  // The label may begin with either word; the pattern finds the field in both cases.
  await typeOver(page.getByRole('textbox', { name: /^(Inclusive|Asset) Amount/ }), '11600')
}

export async function addJournalLine(page: Page, type: string, account: string, amount: string, side = 'Debit') {
  await choose(page, 'Chart Type', type)
  await choose(page, 'Account', account)
  await choose(page, 'Type', side)
  await typeOver(field(page, 'Amount'), amount)
  // Enter adds the line. Waiting for its row keeps the next call from filling the fields too
  // early.
  await field(page, 'Amount').press('Enter')
  await expect(rows(page, account)).toBeVisible()
}

/** The service books it, and the line breaks before it answers. */
export async function loseAnswer(page: Page, address: string, send: () => Promise<void>) {
  // Kept in a constant because `unroute` takes away just the handler it is given.
  const book = async (route: Route) => {
    await route.fetch()
    await route.abort()
  }
  // Must be in place before `send`, or the request would go through untouched.
  await page.route(address, book)
  await send()
  await expect(page.getByText('This may have been saved all the same').last()).toBeVisible()
  // From here requests are answered again, so a test can go on to send once more.
  await page.unroute(address, book)
}
