/*
 * Opens a customer at a board and switches between boards, which are grouped under stage tabs.
 */
import { rows } from '../steps.ts'
import type { Page } from '../test.ts'

export const balance = (page: Page) => page.getByRole('status', { name: 'Current Balance' })

export async function openCustomer(page: Page, id: string, board = 'invoices') {
  await page.goto(`/debtor-update?id=${id}&board=${board}`)
  // Needs a board with at least one row; on an empty one this wait times out.
  await rows(page).first().waitFor()
}

export async function showBoard(page: Page, stage: string, board: string) {
  await page.getByRole('tab', { name: stage }).click()
  await page.getByRole('group', { name: 'Board' }).getByRole('button', { name: board }).click()
}
