import { cents } from '../world/figures.ts'
import type { StoreData } from '../world/world.ts'
import type { CustomerAccounts } from './customerAccounts.data.ts'
import { withAmounts } from './latestDocuments.data.ts'

/** In Cairo Road: one in rand, one in kwacha, one in dollars, and one who also buys in Kabwata. */
const regulars = ['1001', '1004', '1007', '1008']

/** Whatever the day, these customers have something on every board. */
export function writeRegularCustomers(accounts: CustomerAccounts, store: StoreData): void {
  const stocked = store.stock.rows.filter(({ TaxLabels, QTY }) => TaxLabels === 'A' && QTY >= 20).slice(2, 5)
  if (stocked.length < 3) return
  const goods = (...lines: [item: number, Qty: number][]) =>
    lines.map(([item, Qty], index) => {
      const { PLU, Description, SellingIncl } = stocked[item]!
      return withAmounts({ id: index + 1, Plu: PLU, Description, Qty, Unit: SellingIncl, Discount: 0 })
    })

  for (const customer of regulars) {
    const by = { user: 'Bwalya', reference: '' }
    accounts.credit(accounts.invoice({ customer, items: goods([2, 1]) }, by), by)
    accounts.invoice({ customer, items: goods([0, 12], [1, 6]) }, by)
    accounts.invoice({ customer, items: goods([1, 4], [2, 2]) }, by)
    // One product stands on two lines, and one was weighed.
    accounts.invoice({ customer, items: goods([0, 3], [1, 1.5], [0, 2]) }, by)
    const amount = cents(100 / accounts.currencyOf(customer).Rate)
    accounts.pay({ customer, amount, description: 'Deposit', PaidFrom: 'Bank Account', User: by.user, pc: 'OFFICE-1' })

    const document = { customer, user: by.user }
    accounts.write('deliveryNotes', {
      ...document,
      reference: 'More than is in stock',
      items: goods([0, stocked[0]!.QTY + 40], [1, stocked[1]!.QTY + 24]),
    })
    accounts.write('deliveryNotes', { ...document, reference: 'Breakfast', items: goods([2, 2]) })
    for (const reference of ['Wedding', 'Conference', 'Picnic'])
      accounts.write('quotes', { ...document, reference, items: goods([0, 2], [1, 3]) })
  }
}
