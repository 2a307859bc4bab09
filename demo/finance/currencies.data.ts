/*
 * Defines two tables of a store, its currencies and its extra payment methods, each with the rows
 * it starts from. Accounts and payment methods refer to a currency by name, whereas a method
 * refers to its account by chart id, so those ids have to agree with the chart in the books.
 */
import type { Table } from '../world/table.ts'
import type { StoreData } from '../world/world.ts'

export interface Currency {
  id: number
  Name: string
  Symbol: string
  /** Base units per unit. */
  Rate: number
  /**
   * Marks the store's own currency, in which the ledger keeps its amounts. At a rate of 26.4, 10
   * dollars stand there as 264.
   */
  Base: boolean
  /** As the revenue authority names it. */
  code: string
}

export const currenciesOf = (store: StoreData): Table<Currency> =>
  store.table<Currency>('currencies', () => [
    { id: 1, Name: 'Kwacha', Symbol: 'K', Rate: 1, Base: true, code: 'ZMW' },
    { id: 2, Name: 'US Dollar', Symbol: '$', Rate: 26.4, Base: false, code: 'USD' },
    { id: 3, Name: 'Rand', Symbol: 'R', Rate: 1.45, Base: false, code: 'ZAR' },
  ])

export interface PaymentMethod {
  id: number
  name: string
  Name: string
  CurrencyName: string
  CurrencySymbol: string
  /**
   * An inactive method stays in the table and in the list that is served.
   */
  active: boolean
  /** Id of the account that its takings go to. */
  chartofaccount: number
}

/** Those that a store added to cash and card. */
export const paymentMethodsOf = (store: StoreData): Table<PaymentMethod> =>
  store.table<PaymentMethod>('paymentMethods', () => [
    {
      id: 1,
      name: 'Mobile Money',
      Name: 'Mobile Money',
      CurrencyName: 'Kwacha',
      CurrencySymbol: 'K',
      active: true,
      chartofaccount: 1102,
    },
    {
      id: 2,
      name: 'Bank Transfer',
      Name: 'Bank Transfer',
      CurrencyName: 'Kwacha',
      CurrencySymbol: 'K',
      active: true,
      chartofaccount: 1101,
    },
    {
      id: 3,
      name: 'Dollar Cash',
      Name: 'Dollar Cash',
      CurrencyName: 'US Dollar',
      CurrencySymbol: '$',
      active: true,
      chartofaccount: 1003,
    },
    {
      id: 4,
      name: 'Gift Voucher',
      Name: 'Gift Voucher',
      CurrencyName: 'Kwacha',
      CurrencySymbol: 'K',
      active: false,
      chartofaccount: 1201,
    },
  ])
