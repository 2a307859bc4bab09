import { booksOf } from '../../finance/books.ts'
import { cents } from '../../world/figures.ts'
import type { StoreData } from '../../world/world.ts'
import { accountsOf, type CustomerAccounts, type CustomerPayment } from '../customerAccounts.data.ts'

type Payment = Parameters<CustomerAccounts['pay']>[0]

/** The money goes into the safe, bank or account that the payment names. Its amount is in the account's currency. */
export function receivePayment(
  store: StoreData,
  payment: Payment,
  inKwacha = payment.amount * accountsOf(store).currencyOf(payment.customer).Rate,
): CustomerPayment {
  const { customer, description, PaidFrom: to, Date: date, User: user } = payment
  const reason = `Customer ${customer}: ${description}`
  const { groupID } = booksOf(store).post({ from: 'Debtors', to, amount: inKwacha, reason, user, date })
  return accountsOf(store).pay({ ...payment, groupID })
}

/** Kwacha lower an account in another currency by what they are worth in it. */
export function receiveKwacha(store: StoreData, payment: Payment): CustomerPayment {
  const { Rate } = accountsOf(store).currencyOf(payment.customer)
  return receivePayment(store, { ...payment, amount: cents(payment.amount / Rate) }, payment.amount)
}
