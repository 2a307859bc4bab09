/*
 * Searches a list, opens an entry and returns by the "Back" button and then by the browser's
 * history, expecting the search and its rows as they were each time. Opening the same list from
 * the menu must start with an empty search.
 */
import { fromMenu, press, rows, typeOver } from '../steps.ts'
import { expect, test } from '../test.ts'

for (const [entry, label, text] of [
  ['Edit Customer', 'Customer Name', 'Phiri'],
  ['Edit Supplier', 'Supplier Name', 'Brite'],
  ['Edit Employee', 'Search users...', 'Joseph'],
] as const)
  test(`"${entry}" is as it was searched when one comes back to it, and fresh from the menu`, async ({
    page,
    signIn,
  }) => {
    await signIn()
    await page.goto('/stock')
    await fromMenu(page, entry)
    const search = page.getByLabel(label, { exact: true })
    await typeOver(search, text)
    await page.keyboard.press('Enter')
    const others = rows(page).filter({ hasNotText: text })
    await expect(others).toHaveCount(0)
    // The ways back are functions, so each runs in its own round, after an entry has been opened.
    for (const back of [() => press(page, 'Back'), () => page.goBack()]) {
      await rows(page, text).first().getByRole('button').first().click()
      await expect(search).toBeHidden()
      await back()
      await expect(search).toHaveValue(text)
      await expect(rows(page, text).first()).toBeVisible()
      await expect(others).toHaveCount(0)
    }
    await fromMenu(page, entry)
    await expect(search).toHaveValue('')
  })
