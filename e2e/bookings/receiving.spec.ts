import { answer, capture, field, press, receivingOpenings } from '../areaSteps/receiving.ts'
import { rows } from '../steps.ts'
import { expect, type Page } from '../test.ts'
import { booking } from './booking.ts'

const gate = receivingOpenings()['view-gate-entry']
const named = (name: string) => (page: Page) => page.getByRole('button', { name })

const lineIsKept = (page: Page) => expect(rows(page)).toHaveCount(1)

booking('a voucher', {
  write: /CreateGRV/,
  fill: capture,
  button: named('Finalize GRV'),
  isKept: lineIsKept,
  success: 'Do you want to Print GRV?',
})

booking('a new order', {
  write: /purchaseOrder\/\w+$/,
  fill: (page) => capture(page, false),
  button: named('Finalize Purchase Order'),
  isKept: lineIsKept,
  success: 'Purchase order successfully created.',
})

booking('a delivery through the gate', {
  session: { store: gate.store },
  write: /CreateGRV/,
  async fill(page) {
    await page.goto(gate.path)
    await field(page, 'Supplier Invoice No.').fill('INV-77')
  },
  button: named('Update & Receive Stock'),
  isKept: (page) => expect(field(page, 'Supplier Invoice No.')).toHaveValue('INV-77'),
  success: 'Do you want to Print GRV?',
})

booking('the payment of a new voucher', {
  write: /makeGRVPayment/,
  async fill(page) {
    await capture(page)
    await press(page, 'Finalize GRV')
    await answer(page, 'Do you want to Print GRV?', 'No')
    await answer(page, 'Pay for GRV?', 'Yes')
  },
  button: named('Make Payment'),
  isKept: (page) => expect(page.getByText('GRV No. :')).toBeVisible(),
  success: 'Payment Successful',
})
