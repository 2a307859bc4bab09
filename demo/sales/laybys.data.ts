import { addDays } from 'date-fns'
import { toDateTimeText } from '../../src/core/values/dates.ts'
import { accountsOf } from './customerAccounts.data.ts'
import { cents } from '../world/figures.ts'
import { ofStore } from '../world/ofStore.ts'
import { Random } from '../world/random.ts'
import { Table } from '../world/table.ts'
import type { StoreData } from '../world/world.ts'

/** Somebody who pays goods off before taking them home. */
export interface LaybyCustomer {
  id: number
  Name: string
  Cell_Number: string
  TPIN: string
  createdby: string
  /** The customer account that it is linked to. */
  debtorId: string | null
}

/** Its amounts are in the store's own currency. */
export interface LaybySale {
  id: number
  customer: number
  salenumber: string
  date: string
  user: string
  pc: string
  /** Months to pay it off in. */
  terms: number
  amount: number
  /** When the last payment came; none while something is owed. */
  finalizeDate: string | null
}

export interface LaybyPayment {
  id: number
  sale: number
  date: string
  amount: number
}

export class Laybys {
  readonly customers = new Table<LaybyCustomer>([])
  readonly sales = new Table<LaybySale>([])
  readonly payments = new Table<LaybyPayment>([])

  paidOn({ id }: LaybySale): number {
    return cents(this.payments.where({ sale: id }).reduce((sum, { amount }) => sum + amount, 0))
  }
}

export const laybysOf = ofStore(() => new Laybys(), writeHistory)

/** Each customer has one sale that is paid off, one that is overdue, and one that has just begun. */
const usualSales = [
  { daysAgo: 170, terms: 3, quartersPaid: 4 },
  { daysAgo: 110, terms: 2, quartersPaid: 2 },
  { daysAgo: 0, terms: 3, quartersPaid: 1 },
]

/** The first three are linked to their accounts; the others have an account of their name waiting for it. */
function writeHistory(laybys: Laybys, store: StoreData): void {
  const random = new Random(store.seed * 43)
  const { firstCustomers } = accountsOf(store)
  const people = firstCustomers.filter(({ Surname }) => Surname).slice(0, 7)
  const daysBack = (days: number) => toDateTimeText(addDays(new Date(), -days))

  for (const [index, { Id, Name, Surname, CellNumber, vat }] of [firstCustomers[0]!, ...people].entries()) {
    const user = random.pick(['Joseph', 'Natasha'])
    const customer = laybys.customers.add({
      Name: `${Name} ${Surname}`.trim(),
      Cell_Number: CellNumber,
      TPIN: vat,
      createdby: user,
      debtorId: index < 3 ? Id : null,
    })
    for (const { daysAgo, terms, quartersPaid } of usualSales) {
      const paidDates = Array.from({ length: quartersPaid }, (_, quarter) => daysBack(daysAgo - quarter * 20))
      const sale = laybys.sales.add({
        customer: customer.id,
        salenumber: String(7000 + laybys.sales.nextId()),
        date: daysBack(daysAgo),
        user,
        pc: 'TILL-1',
        terms,
        amount: random.whole(8, 60) * 50,
        finalizeDate: quartersPaid === 4 ? paidDates.at(-1)! : null,
      })
      for (const date of paidDates) laybys.payments.add({ sale: sale.id, date, amount: sale.amount / 4 })
    }
  }
}
