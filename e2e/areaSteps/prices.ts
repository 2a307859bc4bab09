/*
 * Finds an item in the price table and checks its selling price in the stock list.
 */
import { rows, typeOver } from '../steps.ts'
import { findInStock } from './stock.ts'
import { expect, type Page } from '../test.ts'

export const field = (page: Page, name: string) =>
  rows(page)
    .first()
    .getByRole('textbox', { name: `${name} of` })

export async function find(page: Page, plu: string) {
  // A search is dropped while the first page is loading.
  await expect(field(page, 'Price')).toBeVisible()
  // Listens before typing, since the reply could otherwise arrive unnoticed.
  const answered = page.waitForResponse((reply) => reply.url().includes(`search=${plu}`))
  await typeOver(page.getByPlaceholder('Search PLU or Description'), plu)
  await answered
  await expect(rows(page)).toHaveCount(1)
}

export async function expectPrice(page: Page, plu: string, price: number) {
  // The number is written as it stands: 12.5 expects `K 12.5`, not `K 12.50`.
  await expect((await findInStock(page, plu)).locator('[data-column=SellingIncl]')).toHaveText(`K ${price}`)
}
