import { choose, field, figureIn, typeOver } from '../steps.ts'
import type { Page } from '../test.ts'

const balance = (page: Page) => page.getByRole('status', { name: 'Current Balance' })
export const owed = async (page: Page) => figureIn(await balance(page).innerText())

export async function openSupplier(page: Page, code: string, board = 'grv') {
  await page.goto(`/supplier-update?id=${code}&board=${board}`)
  await balance(page).waitFor()
}

export async function fillPayment(page: Page, amount: string, safe: string) {
  await typeOver(field(page, 'Payment Amount'), amount)
  await typeOver(field(page, 'Invoice No.'), 'INV-77')
  await choose(page, 'Payment Method', safe)
  await field(page, 'Payment Reason').fill('On account')
}
