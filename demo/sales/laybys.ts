import type { Demo } from '../demo.ts'
import { isWithin } from '../world/figures.ts'
import { laybysOf } from './laybys.data.ts'

/** Goods that are put aside and paid off in parts. */
export function laybyServices({ backOffice }: Demo): void {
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
