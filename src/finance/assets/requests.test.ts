/*
 * Asks the demo for its asset records after a customer has paid, and checks that the payment is
 * not among them.
 */
import { expect, it } from 'vitest'
import { receivePayment } from '@demo/sales/payments/customerPayments'
import { useDemo } from '@/testing/demo'
import { readAssetRecords } from './requests'

const demo = useDemo()

it('lists what was bought, not what customers have paid', async () => {
  const payment = { amount: 90, description: 'Part payment', PaidFrom: 'Main Safe', User: 'Chanda', pc: 'OFFICE-1' }
  receivePayment(demo.world.storeOf(undefined), { ...payment, customer: '1059' })
  // Keep this text equal to the reason that the demo books: a different wording would pass as
  // well.
  expect((await readAssetRecords()).map(({ reason }) => reason)).not.toContain('Customer 1059: Part payment')
})
