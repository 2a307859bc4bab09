import { openCustomer } from '../areaSteps/customers.ts'
import { button, choose, rows } from '../steps.ts'
import { expect } from '../test.ts'
import { booking } from './booking.ts'

booking("an invoice's payment", {
  write: /accountInvoicePayment/,
  sends: { paidFrom: 'Main Safe', user: 'Chanda' },
  async fill(page) {
    await openCustomer(page, '1004')
    await button(rows(page).first(), /^Pay this invoice/).click()
    await choose(page, 'Account / Safe', 'Main Safe')
  },
  button: (page) => button(page, 'Continue'),
  isKept: (page) => expect(page.getByRole('alertdialog').or(page.getByRole('dialog'))).toContainText('Main Safe'),
  success: 'Payment Successful',
})

booking("a credit of an invoice's lines", {
  write: /invoice\/\w+\/mobile/,
  sends: { customer: '1004', refund: true, refundReason: '03', total: expect.any(Number), user: 'Chanda' },
  async fill(page) {
    await openCustomer(page, '1004')
    await button(rows(page).first(), /^Credit/).click()
    await button(page, 'Selected Items').click()
    await page.getByRole('dialog').locator('[data-row]').first().getByRole('checkbox').check()
    await button(page, 'Submit').click()
    await button(page, 'Confirm').click()
    await choose(page, 'Reason', 'Damaged')
  },
  button: (page) => button(page, 'Submit'),
  isKept: (page) => expect(page.getByRole('alertdialog').or(page.getByRole('dialog'))).toContainText('Damaged'),
  success: 'Invoice Credited Successfully',
})

booking("the reversal of a customer's payment", {
  write: /returnAccountPayment/,
  sends: { id: expect.any(Number), user: 'Chanda' },
  async fill(page) {
    await openCustomer(page, '1004', 'payments')
    await button(rows(page).first(), /^Delete/).click()
  },
  button: (page) => button(page, 'Yes, delete it!'),
  isKept: (page) => expect(button(page, 'Yes, delete it!')).toBeVisible(),
  success: 'Payment Credited Successfully',
})
