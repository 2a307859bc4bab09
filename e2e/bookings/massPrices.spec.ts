/*
 * Describes changes to many products at once: new prices for two items, in each of the page's two
 * modes, and one setting for all products. The price case is written once and run over a table,
 * since the modes differ only in the address and the shape of the request. priceIn finds the price
 * fields by position for filling and for both checks.
 */
import { choose, press, rows, typeOver } from '../steps.ts'
import { expect, type Page } from '../test.ts'
import { booking } from './booking.ts'

/**
 * place counts from 0. The name is matched as a part, so "Price of" finds the field whatever item
 * name follows it.
 */
const priceIn = (page: Page, place: number) => rows(page).nth(place).getByRole('textbox', { name: 'Price of' })

// Both modes get the same two prices, but Optimized sends them as changes with newPrice, and
// Legacy as items with price. as const keeps each entry a tuple, so that write and sends have
// their own types when they are taken apart.
for (const [mode, write, sends] of [
  ['Optimized', /apply-chunk/, { createdBy: 'Chanda', changes: [{ newPrice: 777 }, { newPrice: 778 }] }],
  ['Legacy', /massUpdate\?/, { user: 'Chanda', items: [{ price: 777 }, { price: 778 }] }],
] as const) {
  booking(`a change of prices (${mode})`, {
    write,
    sends,
    async fill(page) {
      await page.goto('/mass-price-edit')
      await choose(page, 'Mode', mode)
      // Waits until the page names the chosen mode, so that the prices are typed into the form
      // that will send them.
      await expect(page.getByText(`${mode} mode:`)).toBeVisible()
      // The two values differ, so a request that swaps the items or sends one price twice doesn't
      // match.
      await typeOver(priceIn(page, 0), '777')
      await typeOver(priceIn(page, 1), '778')
    },
    button: (page) => page.getByRole('button', { name: 'Update Prices' }),
    // Each item has a read of its own, which is small. Both go out at once, so the user waits for one answer.
    readsBefore: 2,
    isKept: (page) => expect(priceIn(page, 1)).toHaveValue('778'),
    success: 'Prices Updated',
    colleagueWasFirst: null,
    lost: {
      // Nothing is pending any more, yet the field still shows 778, which is now the item's price
      // and not an unsaved entry.
      async shows(page) {
        await expect(page.getByText('0 pending changes')).toBeVisible()
        await expect(priceIn(page, 1)).toHaveValue('778')
      },
      again: 'gone',
    },
  })
}

booking('a setting for all products', {
  write: /massupdates/,
  sends: { allItems: true, flagUpdate: { askForPrice: true, scaleItem: false, hotKey: 0 } },
  async fill(page) {
    await page.goto('/MassStockUpdate?tab=settings')
    await page.getByLabel('Update All Products').check()
    await page.getByLabel('Ask for Price').check()
    // Scale Item is ticked and later unticked on purpose. The hotkey is typed as 12 in between,
    // and after the untick the request has to carry scaleItem: false and hotKey: 0, not 12.
    await page.getByLabel('Scale Item').check()
    await typeOver(page.getByLabel('Hotkey Button #'), '12')
    await page.getByLabel('Scale Item').uncheck()
  },
  // The first press only brings up a question. The click that sends the request is the one on
  // Update All, so that button is returned.
  async button(page) {
    await press(page, 'Update Stock Settings')
    return page.getByRole('button', { name: 'Update All' })
  },
  isKept: (page) => expect(page.getByLabel('Ask for Price')).toBeChecked(),
  success: 'Update Successful',
  alsoTold: ['Stock settings updated successfully!'],
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(page.getByLabel('Ask for Price')).toBeChecked(), again: 'asks' },
})
