/*
 * Looks customers up and shapes what the services send about them. An id is turned into a customer
 * or a 404, a customer into a record, and an account into a statement with a running balance. All
 * of it reads the one set of accounts that the store has, and nothing is changed here.
 */
import { refuse } from '../serviceRoutes.ts'
import { accountsOf, totalOf } from './customerAccounts.data.ts'
import type { Customer } from './customers.data.ts'
import { cents, isWithin, type Period } from '../world/figures.ts'
import type { StoreData } from '../world/world.ts'

/** The period of a request, with the customer that some name beside it. */
export interface PeriodOf extends Period {
  id?: string
}

export function customerOf(store: StoreData, id: unknown): Customer {
  const customer = accountsOf(store).customers.find(id)
  if (!customer) throw refuse(404, `There is no customer ${id}`)
  return customer
}

export const nameOf = ({ Name, Surname = '' }: { Name: string; Surname?: string }) => `${Name} ${Surname}`.trim()

/** The customer as the services send it: with the whole currency and the balance. */
export function record(store: StoreData, { currency, broughtForward: _broughtForward, ...customer }: Customer) {
  // The stored currency id gives way to the whole currency, and `broughtForward` is held back
  // because `Balance` already contains it.
  const accounts = accountsOf(store)
  const Currency = accounts.currencyOf(customer.Id)
  return { ...customer, Currency, Symbol: Currency.Symbol, Balance: accounts.balance(customer.Id) }
}

export const statementColumns = ['Date', 'Document', 'Debit', 'Credit', 'Balance']

/** What was owed before the period, then every document of it with the balance behind it. */
export function statement(store: StoreData, { id = '', from = '', to = '~' }: PeriodOf): (string | number)[][] {
  // Only sales on account count, as in `balance`, so that statement and balance agree. The sort is
  // stable: at the same moment, sales stay ahead of payments.
  const movements = [
    ...accountsOf(store)
      .sales.where({ customer: id, PaymentType: 'On Account' })
      .map((sale) => ({
        date: sale.date,
        text: `${sale.credits ? 'Credit note' : 'Invoice'} ${sale.InvNum}`,
        amount: totalOf(sale.items),
      })),
    ...accountsOf(store)
      .payments.where({ customer: id })
      .map((payment) => ({
        date: payment.Date,
        text: `Payment ${payment.id}: ${payment.description}`,
        amount: -payment.amount,
      })),
  ].sort((one, other) => one.date.localeCompare(other.date))

  // Dates are compared as text, so sales and payments must write them alike.
  const before = movements.filter(({ date }) => date < from)
  let balance = cents(before.reduce((sum, { amount }) => sum + amount, customerOf(store, id).broughtForward))
  const rows: (string | number)[][] = [[from, 'Balance brought forward', '', '', balance]]
  // With 500 brought forward, an invoice of 200, a credit note of -50 and a payment of 300 leave
  // 700, 650 and 350.
  for (const { date, text, amount } of movements.filter(({ date }) => isWithin({ from, to }, date))) {
    balance = cents(balance + amount)
    rows.push([date, text, amount > 0 ? amount : '', amount < 0 ? -amount : '', balance])
  }
  return rows
}
