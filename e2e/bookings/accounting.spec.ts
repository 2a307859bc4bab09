import { typeOver } from '../steps.ts'
import { expect } from '../test.ts'
import { booking } from './booking.ts'

booking('a payment for the accounting package', {
  write: /payments\/create/,
  sends: { TotalAmt: 250, CustomerRef: { value: '58', name: 'Chainda Clinic' } },
  async fill(page) {
    await page.goto('/store/accounting/payments')
    await typeOver(page.getByLabel('Total Amount'), '250')
    await typeOver(page.getByLabel('Customer Ref Value'), '58')
    await page.getByLabel('Customer Name').fill('Chainda Clinic')
  },
  button: (page) => page.getByRole('button', { name: 'Create Payment' }),
  isKept: (page) => expect(page.getByLabel('Customer Ref Value')).toHaveValue('58'),
  success: 'Payment submitted successfully.',
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(page.getByLabel('Customer Ref Value')).toHaveValue('58'), again: 'asks' },
})
