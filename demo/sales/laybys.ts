/*
 * Answers the back office's requests about lay-by customers, their sales and their payments. Each
 * handler reads the tables that laybysOf keeps for the store and shapes the rows for its screen;
 * what was paid is summed from the payments each time and not stored on the sale. The link to a
 * customer account is the one thing changed here, and the lookup by debtor depends on it.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { cents, isWithin } from '../world/figures.ts'
import type { StoreData } from '../world/world.ts'
import { customerOf } from './customerRecords.ts'
import { laybysOf } from './laybys.data.ts'

/** Goods that are put aside and paid off in parts. */
export function laybyServices({ backOffice }: Demo): void {
  // The link stays out of the answer. The map makes a new array, so reversing it leaves the order
  // of the table alone.
  backOffice.get('layby/:db/customers', ({ store }) =>
    laybysOf(store)
      .customers.rows.map(({ debtorId: _link, ...customer }) => customer)
      .reverse(),
  )
  backOffice.post('layby/:db/customers/:id/debtor-link', ({ store, params, body }) => {
    // Keeps the Id of the account that was found, not the value that was sent.
    laybyCustomerOf(store, params.id).debtorId = customerOf(store, body.debtorId).Id
    return { success: true }
  })
  // A sale counts as processed once it has a finalizeDate; a query without processed=true gets the
  // open ones. With 1000 sold and two payments of 250, remainingAmount is 500. An open sale has no
  // invoiceNumber or status, since spreading null adds nothing.
  backOffice.get('layby/:db/sales/customer/:id', ({ store, params, query }) => {
    const laybys = laybysOf(store)
    return laybys.sales
      .where({ customer: laybyCustomerOf(store, params.id).id })
      .filter(({ finalizeDate }) => Boolean(finalizeDate) === (query.processed === 'true'))
      .map((sale) => ({
        id: sale.id,
        salenumber: sale.salenumber,
        date: sale.date,
        amount: sale.amount,
        remainingAmount: cents(sale.amount - laybys.paidOn(sale)),
        SalesPerson: sale.user,
        terms: sale.terms,
        ...(sale.finalizeDate && { invoiceNumber: `L${sale.salenumber}`, status: 'Paid' }),
      }))
  })
  backOffice.get('layby/:db/payments/customer/:id', ({ store, params }) => {
    const { sales, payments } = laybysOf(store)
    const customer = laybyCustomerOf(store, params.id)
    return sales.where({ customer: customer.id }).flatMap((sale) =>
      payments.where({ sale: sale.id }).map(({ id, date, amount }) => ({
        id,
        createdDate: date,
        paymentAmount: amount,
        soldAmount: sale.amount,
        debtor_id: customer.debtorId,
        difference: 0,
      })),
    )
  })
  // Starts from the customer account, so it covers every lay-by customer linked to it. An account
  // without a link gives an empty list, not a 404.
  backOffice.get('layby/:db/sales/debtor/:id', ({ store, params, query }) => {
    const laybys = laybysOf(store)
    return laybys.customers
      .where({ debtorId: params.id })
      .flatMap(({ id }) => laybys.sales.where({ customer: id }))
      .filter(({ date }) => isWithin(query, date))
      .map((sale) => ({
        date: sale.date,
        salenumber: sale.salenumber,
        user: sale.user,
        pc: sale.pc,
        finalise: Boolean(sale.finalizeDate),
        finalizeDate: sale.finalizeDate,
        terms: sale.terms,
        paidAmount: laybys.paidOn(sale),
        saleAmount: sale.amount,
        currencySymbol: 'K',
      }))
  })
}

/**
 * Handlers use the id of the record found here, so an unknown customer ends in a 404 and not in an
 * empty list.
 */
function laybyCustomerOf(store: StoreData, id: unknown) {
  const customer = laybysOf(store).customers.find(id)
  if (!customer) throw refuse(404, `There is no lay-by customer ${id}`)
  return customer
}
