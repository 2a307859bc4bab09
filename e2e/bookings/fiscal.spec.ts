import { loadBatch, statusTab } from '../areaSteps/bulkInvoices.ts'
import { press, rows, typeOver } from '../steps.ts'
import { expect } from '../test.ts'
import { booking } from './booking.ts'

booking('a fiscal submission', {
  write: /zephra\/invoice/,
  sends: { invoiceId: expect.any(Number), currency: 'ZMW', rate: 1, refund: false },
  async fill(page) {
    await loadBatch(page, 1)
    await statusTab(page, 'Ready to Submit').click()
  },
  async button(page) {
    await page
      .getByRole('checkbox', { name: /\d[0-24-9]$/ })
      .first()
      .check()
    return page.getByRole('button', { name: 'Submit Invoices' })
  },
  async isKept(page) {
    await press(page, 'OK')
    await expect(statusTab(page, 'Ready to Submit (12)')).toBeVisible()
  },
  success: '1 invoice processed successfully',
  colleagueWasFirst: '1 invoice dealt with by somebody else meanwhile, and not sent again',
  lost: {
    async shows(page) {
      await press(page, 'OK')
      await expect(statusTab(page, 'Ready to Submit (11)')).toBeVisible()
    },
    again: 'gone',
  },
})

booking('an import', {
  write: /CreateGRV/,
  sends: { supplier: 'S001', items: [{ PLU: '6001000000377', qty: 300, InclCost: 1.3 }], isSmartInvoiceImport: true },
  async fill(page) {
    await page.goto('/smart-invoice-imports?supplierID=S001')
    await page.getByRole('button', { name: 'View', exact: true }).first().click()
    await typeOver(page.getByRole('combobox', { name: 'Item in stock' }).last(), '6001000000377')
    await page.getByRole('option', { name: '6001000000377' }).click()
  },
  async button(page) {
    await press(page, 'Proceed to GRV')
    return page.getByRole('button', { name: 'Receive It' })
  },
  isKept: (page) => expect(page.getByText('1 of 2 linked')).toBeVisible(),
  success: 'Do you want to Print GRV?',
  colleagueWasFirst: 'Import 2231943 has been received already.',
  lost: { shows: (page) => expect(page.getByText('1 of 2 linked')).toBeVisible(), again: 'told' },
})

booking("a supplier's e-invoice", {
  write: /CreateGRV/,
  sends: { supplier: 'S001', isSmartInvoice: true, refund: false, user: 'Chanda' },
  async fill(page) {
    await page.goto('/smart-invoice-grv?supplierID=S001')
    const card = page.getByRole('button', { name: /Invoice No. : #\d+0745/ })
    await card.waitFor()
    if (/unregistered/.test(await card.innerText())) {
      await card.click()
      await press(page, 'Assign To Item')
      await typeOver(page.getByRole('textbox', { name: 'Stock Code' }), '6001000000377')
      await page.keyboard.press('Enter')
      await page.getByRole('dialog').locator('[data-row]').first().dblclick()
      await expect(card).not.toContainText('unregistered')
    }
    await card.click()
  },
  button: (page) => page.getByRole('button', { name: 'Finalize GRV' }),
  isKept: (page) => expect(rows(page).first()).toBeVisible(),
  success: 'Do you want to Print GRV?',
  colleagueWasFirst: /Invoice \S+ has been received already\./,
  lost: { shows: (page) => expect(rows(page).first()).toBeVisible(), again: 'found' },
})
