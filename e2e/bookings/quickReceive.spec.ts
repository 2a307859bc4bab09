/*
 * Describes a delivery of one item that is received straight from its stock page, through a dialog
 * and not through the full receiving form.
 */
import { choose } from '../steps.ts'
import { expect } from '../test.ts'
import { booking } from './booking.ts'

booking('a quick delivery', {
  write: /CreateGRV/,
  sends: { supplier: 'S001', items: [{ PLU: '6001000000377', qty: 1 }], refund: false, user: 'Chanda' },
  async fill(page) {
    // The item comes from the address: the same code is expected as PLU in the request. Its qty of
    // 1 is never typed, so it is the dialog's own starting value.
    await page.goto('/stock-edit?plu=6001000000377')
    await page.getByRole('button', { name: 'Quick Receive' }).click()
    await page.getByLabel('Invoice Number').fill('INV-77')
    // Looks inside the dialog, so that a Supplier field of the page behind it can't match. Chisomo
    // Milling is S001 in the request.
    await choose(page.getByRole('dialog'), 'Supplier', 'Chisomo Milling')
  },
  button: (page) => page.getByRole('button', { name: 'Submit' }),
  isKept: (page) => expect(page.getByLabel('Invoice Number')).toHaveValue('INV-77'),
  success: 'Quick GRV Created',
  colleagueWasFirst: null,
  lost: {
    shows: (page) => expect(page.getByLabel('Invoice Number')).toHaveValue('INV-77'),
    again: 'found',
  },
})
