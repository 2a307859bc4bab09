/*
 * Turns a customer's sales and payments within a period into rows for lists. Invoices and credit
 * notes live in the same table and are told apart by `credits`; `productsBought` takes both
 * together and sums them by product. Unlike the statement, these lists take in sales of every
 * payment type and don't refuse an unknown customer.
 */
import { accountsOf, totalOf, type Sale } from './customerAccounts.data.ts'
import { cents, isWithin, newestFirst } from '../world/figures.ts'
import type { StoreData } from '../world/world.ts'
import type { PeriodOf } from './customerRecords.ts'

export function invoiceRows(store: StoreData, query: PeriodOf) {
  return salesOf(store, query)
    .filter(({ credits }) => !credits)
    .map(({ InvNum, date, user, PC, items, PaymentType }) => ({
      TranactionID: InvNum,
      date,
      user,
      pc: PC,
      amount: totalOf(items),
      paymentType: PaymentType,
    }))
}

/**
 * Credit notes are stored with amounts below 0 and listed without the sign: -50 becomes 50.
 */
export function creditNoteRows(store: StoreData, query: PeriodOf) {
  return salesOf(store, query)
    .filter(({ credits }) => credits)
    .map(({ InvNum, date, user, PC, items }) => ({
      TranactionID: InvNum,
      Date: date,
      User: user,
      PC,
      Amount: -totalOf(items),
    }))
}

export function paymentRows(store: StoreData, { id, ...period }: PeriodOf) {
  const payments = accountsOf(store)
    .payments.where({ customer: id })
    .filter(({ Date }) => isWithin(period, Date))
  return newestFirst(payments, ({ Date }) => Date).map(({ customer: _customer, ...payment }) => payment)
}

/** Costs and values count in the store's own currency. */
export function productsBought(store: StoreData, query: PeriodOf) {
  const { Rate } = accountsOf(store).currencyOf(query.id ?? null)
  const products = new Map<
    string,
    { PLU: string; Description: string; qtySold: number; cost: number; soldValue: number }
  >()
  // Credit notes carry quantities below 0, so 10 sold and 4 taken back count as 6.
  for (const { Plu, Description, Qty, Line } of salesOf(store, query).flatMap(({ items }) => items)) {
    const { qtySold = 0, cost = 0, soldValue = 0 } = products.get(Plu) ?? {}
    // The cost is what the stock says now, not at the time of sale; a product no longer in stock
    // costs 0.
    const unitCost = store.stock.find(Plu)?.InclCost ?? 0
    products.set(Plu, {
      PLU: Plu,
      Description,
      qtySold: qtySold + Qty,
      cost: cents(cost + unitCost * Qty),
      soldValue: cents(soldValue + Line * Rate),
    })
  }
  // What was wholly taken back drops out.
  return [...products.values()]
    .filter(({ qtySold }) => qtySold !== 0)
    .sort((one, other) => other.soldValue - one.soldValue)
}

function salesOf(store: StoreData, { id, ...period }: PeriodOf): Sale[] {
  return accountsOf(store)
    .sales.where({ customer: id })
    .filter(({ date }) => isWithin(period, date))
}
