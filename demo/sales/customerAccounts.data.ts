import { addDays, set, startOfDay, subMilliseconds } from 'date-fns'
import { toDateTimeText } from '../../src/core/values/dates.ts'
import { currenciesOf, type Currency } from '../finance/currencies.data.ts'
import { makeCustomers, type Customer } from './customers.data.ts'
import { writeLatestDocuments } from './latestDocuments.data.ts'
import { writeRegularCustomers } from './regularCustomers.data.ts'
import { cents, now } from '../world/figures.ts'
import { ofStore } from '../world/ofStore.ts'
import { Random } from '../world/random.ts'
import { Table } from '../world/table.ts'
import type { StoreData } from '../world/world.ts'

export interface SaleLine {
  id: number
  Plu: string
  Description: string
  Qty: number
  /** Price of one, with VAT. */
  Unit: number
  Discount: number
  /** Price of the whole line, with VAT. */
  Line: number
  VAT: number
  /** How it was to be prepared. What that costs is part of `Line`. */
  instructions?: { CookingNum: number; CookingMsg: string; Price: number; count: number }[]
}

/** An invoice, or a credit note with quantities and amounts below 0. Amounts are in the account's currency. */
export interface Sale {
  InvNum: string
  /** None when it was paid at the till. */
  customer: string | null
  date: string
  user: string
  PC: string
  PaymentType: string
  reference: string
  /** Where the goods went, if they left the country: then they carry no VAT. */
  exportCountry?: string
  items: SaleLine[]
  /** The invoice that a credit note takes back, wholly or in part. */
  credits?: string
  /** 1 when the fiscal service accepted it, 0 when it didn't. */
  sentToSmartInvoice: number
  smartInvoiceNumber: string
  /** Why the fiscal service won't accept it, however often it is sent. */
  fiscalRefusal?: { Code: string; Message: string }
  isSapInvoice: number
  isSage300Invoice: number
}

export interface CustomerPayment {
  id: number
  customer: string
  amount: number
  description: string
  PaidFrom: string
  Date: string
  User: string
  pc: string
  /** The invoice that it settled, where it was made for one. */
  invoice?: string
  /** The journal that brought the money into the safe; none for what was paid before the demo began. */
  groupID?: number
}

/** A quote or a delivery note. Its amounts are in the store's own currency. */
export interface OpenDocument {
  saleNumber: string
  customer: string
  reference: string
  date: string
  user: string
  processed: boolean
  items: SaleLine[]
  /** The quotes that a delivery note was made of: they come back when it is deleted. */
  quotes?: string[]
}

/** The customer accounts of a store. */
export const accountsOf = ofStore((store) => new CustomerAccounts(store), writeHistory)

/**
 * Customers on account with their documents and payments. The three months before today are written by the same steps as
 * what the services do later, so the figures always fit together.
 */
export class CustomerAccounts {
  readonly customers: Table<Customer>
  /** Those that the demo begins with: a past that is written later is theirs, and nobody's who came since. */
  readonly firstCustomers: readonly Customer[]
  readonly sales = new Table<Sale>([], 'InvNum')
  readonly payments = new Table<CustomerPayment>([])
  readonly quotes = new Table<OpenDocument>([], 'saleNumber')
  readonly deliveryNotes = new Table<OpenDocument>([], 'saleNumber')
  /** What dates a document that names no date. */
  clock = now
  readonly #store: StoreData
  #lastSale = 10_000
  #lastDocument = 5000

  constructor(store: StoreData) {
    this.#store = store
    this.customers = new Table(makeCustomers(store.seed), 'Id')
    this.firstCustomers = [...this.customers.rows]
  }

  currencyOf(customer: string | null): Currency {
    const { rows } = currenciesOf(this.#store)
    return rows.find(({ id }) => id === this.customers.find(customer)?.currency) ?? rows.find(({ Base }) => Base)!
  }

  /** What the customer owes, in the account's currency. */
  balance(id: string): number {
    const owed = this.sales.rows
      .filter((sale) => sale.customer === id && sale.PaymentType === 'On Account')
      .reduce((sum, sale) => sum + totalOf(sale.items), 0)
    const paid = this.payments.rows
      .filter(({ customer }) => customer === id)
      .reduce((sum, { amount }) => sum + amount, 0)
    return cents((this.customers.find(id)?.broughtForward ?? 0) + owed - paid)
  }

  sell(sale: Pick<Sale, 'customer' | 'user' | 'items'> & Partial<Sale>): Sale {
    this.#lastSale += 1
    const number = String(this.#lastSale)
    return this.sales.add({
      date: this.clock(),
      PC: 'Online',
      PaymentType: 'On Account',
      reference: '',
      isSapInvoice: 1,
      isSage300Invoice: 1,
      sentToSmartInvoice: 1,
      smartInvoiceNumber: `${this.#store.info.tpin}-${number}`,
      ...sale,
      InvNum: number,
    })
  }

  /** A document that becomes an invoice takes on the account's currency. */
  invoice(
    { customer, items }: Pick<OpenDocument, 'customer' | 'items'>,
    by: { user: string; reference: string; exportCountry?: string },
  ): Sale {
    const { Rate } = this.currencyOf(customer)
    return this.sell({
      customer,
      items: items.map((line) =>
        priced(
          { ...line, Unit: cents(line.Unit / Rate), Discount: cents(line.Discount / Rate) },
          line.VAT > 0 && !by.exportCountry,
        ),
      ),
      ...by,
    })
  }

  /** Takes back the quantities given by the id of their line, or everything that wasn't credited yet. */
  credit(
    invoice: Sale,
    by: { user: string; PC?: string; date?: string; reference?: string },
    quantities?: Map<number, number>,
  ): Sale | null {
    const items = invoice.items.flatMap((line) => {
      const left = line.Qty - this.#credited(invoice, line.id)
      const taken = Math.min(left, quantities ? (quantities.get(line.id) ?? 0) : left)
      return taken > 0 ? [share(line, -taken)] : []
    })
    if (items.length === 0) return null
    const { customer, PaymentType, PC } = invoice
    return this.sell({ customer, PaymentType, PC, items, credits: invoice.InvNum, ...by })
  }

  creditNotesOf(invoice: Sale): Sale[] {
    return this.sales.rows.filter(({ credits }) => credits === invoice.InvNum)
  }

  pay(payment: Omit<CustomerPayment, 'id' | 'Date'> & { Date?: string }): CustomerPayment {
    return this.payments.add({ Date: this.clock(), ...payment })
  }

  write(
    kind: 'quotes' | 'deliveryNotes',
    document: Pick<OpenDocument, 'customer' | 'user' | 'items'> & Partial<OpenDocument>,
  ): OpenDocument {
    this.#lastDocument += 1
    return this[kind].add({
      reference: '',
      date: this.clock(),
      processed: false,
      ...document,
      saleNumber: String(this.#lastDocument),
    })
  }

  #credited(invoice: Sale, line: number): number {
    return this.creditNotesOf(invoice)
      .flatMap(({ items }) => items)
      .filter(({ id }) => id === line)
      .reduce((sum, { Qty }) => sum - Qty, 0)
  }
}

export const totalOf = (items: SaleLine[]) => cents(items.reduce((sum, { Line }) => sum + Line, 0))
export const vatOf = (items: SaleLine[]) => cents(items.reduce((sum, { VAT }) => sum + VAT, 0))

/** Line price and VAT follow from quantity, price and discount. */
function priced(line: Omit<SaleLine, 'Line' | 'VAT'>, isTaxed: boolean): SaleLine {
  const Line = cents(line.Unit * line.Qty - line.Discount)
  return { ...line, Line, VAT: isTaxed ? cents(Line - Line / 1.16) : 0 }
}

function share(line: SaleLine, Qty: number): SaleLine {
  const part = Qty / line.Qty
  return {
    ...line,
    Qty,
    Discount: cents(line.Discount * part),
    Line: cents(line.Line * part),
    VAT: cents(line.VAT * part),
  }
}

const staff = ['Chanda', 'Bwalya', 'Joseph', 'Natasha']
const references = ['Weekly order', 'School lunch', 'Function', 'Month-end stock', 'LPO to follow']

/** A clock that is two minutes on at every look, for the hundred minutes before the demo began, or since midnight. */
function latestMinutes(opened: Date): () => string {
  const looks = 50
  const step = Math.min(120_000, (opened.getTime() - startOfDay(opened).getTime()) / looks)
  let look = 0
  return () => toDateTimeText(subMilliseconds(opened, step * Math.max(0, looks - look++)))
}

/** Day by day, so that numbers rise with the dates, as at a till. */
function writeHistory(accounts: CustomerAccounts, store: StoreData): void {
  const random = new Random(store.seed * 31)
  const buyers = accounts.customers.rows.filter(({ Archive, isCash }) => !Archive && !isCash).map(({ Id }) => Id)
  const goods = store.stock.rows.slice(0, 400)
  const latest = latestMinutes(store.opened)
  const end = latest()
  let date = ''

  for (let daysAgo = 90; daysAgo >= 0; daysAgo--) {
    const steps = [
      sellAtTill,
      sellAtTill,
      sellOnAccount,
      sellOnAccount,
      quote,
      sellAtTill,
      sellOnAccount,
      pay,
      deliver,
      sellOnAccount,
      credit,
      pay,
      sellAtTill,
      sellOnAccount,
      pay,
    ]
    steps.forEach((step, index) => {
      date = toDateTimeText(
        set(addDays(store.opened, -daysAgo), {
          hours: 8,
          minutes: index * 38 + random.whole(0, 30),
          seconds: random.whole(0, 59),
        }),
      )
      if (date < end) step()
    })
  }
  accounts.clock = latest
  writeRegularCustomers(accounts, store)
  writeLatestDocuments(accounts, store)
  accounts.clock = now

  function sellAtTill() {
    accounts.sell({
      customer: null,
      items: basket(1),
      PaymentType: random.pick(['Cash', 'Trellan', 'Card', 'Mobile Money']),
      PC: random.pick(['TILL-1', 'TILL-2']),
      ...happened(),
    })
  }
  function sellOnAccount() {
    const customer = random.pick(buyers)
    accounts.sell({
      customer,
      items: basket(accounts.currencyOf(customer).Rate),
      PC: random.pick(['TILL-1', 'OFFICE-1']),
      ...happened(),
    })
  }
  function credit() {
    const recent = accounts.sales.rows.slice(0, 60).filter(({ customer, credits }) => customer && !credits)
    if (recent.length && random.chance(0.4)) accounts.credit(random.pick(recent), { user: random.pick(staff), date })
  }
  /** Most pay what they owe, some a round part of it. */
  function pay() {
    const customer = random.pick(buyers)
    const owed = accounts.balance(customer)
    if (owed <= 0) return
    const amount = owed > 500 && random.chance(0.4) ? Math.floor(owed / 200) * 100 : owed
    accounts.pay({
      customer,
      amount,
      description: random.pick(['Payment received', 'Bank transfer', 'Cheque', 'Part payment']),
      PaidFrom: random.pick(['Main Safe', 'Bank Account', 'Mobile Money']),
      Date: date,
      User: random.pick(staff),
      pc: 'OFFICE-1',
    })
  }
  function quote() {
    const { user } = happened()
    accounts.write('quotes', {
      customer: random.pick(buyers),
      items: basket(1),
      reference: random.pick(references),
      date,
      user,
    })
  }
  function deliver() {
    const open = accounts.quotes.rows.find(({ processed }) => !processed)
    if (!open || random.chance(0.6)) return
    open.processed = true
    const { customer, reference, items, saleNumber } = open
    accounts.write('deliveryNotes', {
      customer,
      reference,
      items,
      quotes: [saleNumber],
      date,
      user: random.pick(staff),
      processed: random.chance(0.4),
    })
  }

  function happened() {
    const wasAccepted = random.chance(0.95)
    return {
      date,
      user: random.pick(staff),
      isSapInvoice: random.chance(0.9) ? 1 : 0,
      isSage300Invoice: random.chance(0.9) ? 1 : 0,
      ...(!wasAccepted && { sentToSmartInvoice: 0, smartInvoiceNumber: '' }),
    }
  }
  function basket(rate: number): SaleLine[] {
    return Array.from({ length: random.whole(1, 6) }, (_, id) => {
      const { PLU, Description, SellingIncl, TaxLabels } = random.pick(goods)
      const Qty = random.whole(1, 12)
      const Unit = cents(SellingIncl / rate)
      return priced(
        { id: id + 1, Plu: PLU, Description, Qty, Unit, Discount: random.chance(0.1) ? cents(Unit * Qty * 0.05) : 0 },
        TaxLabels === 'A',
      )
    })
  }
}
