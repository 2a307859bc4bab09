/*
 * Keeps what a store buys: suppliers, vouchers, orders, other invoices and payments, with a ledger
 * that shows what is owed. A final voucher, an invoice and a payment each write a ledger entry
 * that names its record, and taking back a payment or invoice removes the entry by that name.
 * Orders write none. Payments are also posted to the store's books and can be reversed there. The
 * history at the end is written through these same methods, oldest first, so its numbers and
 * balances follow the rules of everyday use.
 */
import { addDays, set } from 'date-fns'
import { toDateText, toDateTimeText } from '../../src/core/values/dates.ts'
import { refuse } from '../serviceRoutes.ts'
import { openedBooksOf } from '../finance/books.data.ts'
import type { StockItem } from '../catalogue/catalogue.data.ts'
import { currenciesOf, type Currency } from '../finance/currencies.data.ts'
import { cents, now } from '../world/figures.ts'
import { ofStore } from '../world/ofStore.ts'
import { Random } from '../world/random.ts'
import { consignmentSupplier, makeSuppliers, supplierOf, type Supplier } from './suppliers.data.ts'
import { Table } from '../world/table.ts'
import { taxLabels } from '../fiscal/taxLabels.data.ts'
import type { StoreData } from '../world/world.ts'

/** Amounts of vouchers, orders and payments are in the supplier's currency. */
export interface VoucherLine {
  PLU: string
  Description: string
  qty: number
  /**
   * Null for goods that don't expire.
   */
  expire: string | null
  /** With VAT. */
  InclCost: number
  /**
   * In the supplier's currency and unrounded, whereas `SellingIncl` is the shop's price in the
   * store's own.
   */
  selling: number
  SellingIncl: number
  /** Further price levels; 0 leaves the item's own. */
  prices?: number[]
}

export interface Voucher {
  GrvNum: number
  supplier: string
  InvNum: string
  /**
   * Text with a blank between day and time. It is compared as text, so the largest unit has to
   * come first.
   */
  date: string
  user: string
  pc: string
  /** False while it is saved for later. */
  processed: boolean
  items: VoucherLine[]
  /**
   * Each becomes an invoice of its own once the voucher is final; `totalOf` and `paid` don't
   * include them.
   */
  otherExpenses: ExtraCost[]
  /** The voucher whose goods went back with this one. */
  returns?: number
  /** What its sender named as the voucher before it. A return that was saved first ends up with itself there. */
  oldGrvNumber?: number
  /** The order that came with it. */
  purchaseOrder?: number
  /** How much of it. */
  paid: number
  isSmartInvoice: boolean
  /** Of the supplier's currency when the goods were received; none while it is saved for later. */
  rate?: number
}

/** What came on top of a delivery, such as its transport, in the currency of its supplier. */
interface ExtraCost {
  expensesCategory: string
  /** Who is owed it: the voucher's own supplier unless another is named. */
  supplier: string | null
  measurementOfQuantity: string | null
  description: string
  price: number
  isVat: boolean
}

export interface OrderLine {
  plu: string
  description: string
  qty: number
  /**
   * With VAT, like `InclCost` of a voucher line.
   */
  cost: number
  selling: number
}

export interface Order {
  /**
   * Drawn from the same counter as the number of an `OtherInvoice`, so the two never share one.
   */
  orderNum: number
  supplier: string
  description: string
  user: string
  created: string
  delivery: string
  approved: boolean
  /**
   * Null until the goods are received.
   */
  processedDate: string | null
  items: OrderLine[]
  /** Number of its record at the gate, 0 without one. */
  gateEntry: number
  /** How much of it, before the goods came. */
  paid: number
}

/** An invoice for something other than stock. */
export interface OtherInvoice {
  orderNum: number
  supplier: string
  description: string
  expenseType: string
  created: string
  user: string
  /**
   * Below 0 it is a credit, which lowers what the store owes.
   */
  Total: number
  hasVat: boolean
}

export interface SupplierPayment {
  id: number
  supplier: string
  /**
   * `returnPayment` finds the paid voucher or order by this text, such as "GRV 4201", so its
   * wording has to stay the same in both places.
   */
  Reason: string
  InvoiceNumber: string
  /**
   * In the supplier's currency; the books hold the converted amount.
   */
  Inclusive: number
  Date: string
  User: string
  PaidFrom: string
  /** The journal that took the money from the safe. */
  groupID: number
}

export interface LedgerEntry {
  ledgerId: number
  supplier: string
  date: string
  type: 'GRV' | 'GRV Return' | 'Invoice' | 'Payment' | 'Balance'
  reason: string
  /**
   * The direction lies in `debit`, so a credit of 50 is stored as 50 and not as -50.
   */
  amount: number
  /** Lowers what the store owes. */
  debit: boolean
  /** The record behind the entry, such as "grv-41"; an orphan has none. */
  document: string | null
}

/** A store's suppliers and all that it bought from them; three months of it when it is first asked for. */
export const purchasesOf = ofStore((store) => new Purchases(store), writeHistory)

/**
 * Records and ledger have to move together, so additions and withdrawals go through the methods
 * here rather than straight into the tables.
 */
export class Purchases {
  readonly suppliers: Table<Supplier>
  readonly vouchers = new Table<Voucher>([], 'GrvNum')
  readonly orders = new Table<Order>([], 'orderNum')
  readonly otherInvoices = new Table<OtherInvoice>([], 'orderNum')
  readonly payments = new Table<SupplierPayment>([])
  readonly ledger = new Table<LedgerEntry>([], 'ledgerId')
  readonly #store: StoreData
  /**
   * The numbers used last, so the first voucher is 4201 and the first order 1801. A number isn't
   * given out again after its record was removed.
   */
  #last = { voucher: 4200, order: 1800, payment: 600, ledger: 30_000 }

  constructor(store: StoreData) {
    this.#store = store
    this.suppliers = new Table(makeSuppliers(store.info), 'SuppCode')
  }

  /**
   * Refuses instead of answering undefined, so other methods call it just to check a code before
   * they change anything.
   */
  supplier(code: unknown): Supplier {
    const supplier = this.suppliers.find(code)
    if (!supplier) throw refuse(404, code ? `There is no supplier ${code}` : 'Please choose a supplier')
    return supplier
  }

  /**
   * Falls back to the base currency when the supplier's isn't found, and relies on there being
   * one. An amount times `Rate` is in the store's own currency.
   */
  currencyOf({ currency }: Supplier): Currency {
    const { rows } = currenciesOf(this.#store)
    return rows.find(({ id }) => id === currency) ?? rows.find(({ Base }) => Base)!
  }

  /** What the store owes. */
  balance(code: string): number {
    // Summed afresh from the ledger, so an entry that was taken back no longer counts. An invoice
    // of 500 and a payment of 200 leave 300, in the supplier's currency.
    return cents(
      this.ledger.rows.reduce(
        (sum, { supplier, amount, debit }) => (supplier === code ? sum + (debit ? -amount : amount) : sum),
        0,
      ),
    )
  }

  /** The items that the supplier delivers. */
  listed(code: string): StockItem[] {
    // No supplier is stored with an item; `supplierOf` tells it from the description, so a new
    // description can move the item to another one.
    return this.#store.stock.rows.filter(({ Description, archived }) => !archived && supplierOf(Description) === code)
  }

  /**
   * Adds a voucher, final or saved for later. Only a final one reaches the ledger.
   */
  voucher(fields: Omit<Voucher, 'GrvNum' | 'date' | 'paid'> & Partial<Voucher>): Voucher {
    // Checked first, so an unknown supplier leaves no voucher behind.
    this.supplier(fields.supplier)
    // The fields follow the defaults, which lets the history set its own dates. The number follows
    // the fields so that an undefined one is still replaced; a number that is given doesn't move
    // the counter.
    const voucher = this.vouchers.add({
      date: now(),
      paid: 0,
      ...fields,
      GrvNum: fields.GrvNum ?? (this.#last.voucher += 1),
    })
    if (voucher.processed) this.#enterVoucher(voucher)
    return voucher
  }

  /** A voucher that was saved for later becomes final. */
  finalise(voucher: Voucher, fields: Partial<Voucher>): Voucher {
    // Finalising twice would enter the debt twice.
    if (voucher.processed) throw refuse(400, `GRV ${voucher.GrvNum} was finalised already`)
    Object.assign(voucher, fields)
    // Unless the fields set `processed`, the voucher is just updated and stays saved for later.
    if (voucher.processed) this.#enterVoucher(voucher)
    return voucher
  }

  /**
   * Nothing is owed before the goods come, so there is no ledger entry. The number stands last and
   * can't be set by the caller.
   */
  order(
    fields: Omit<Order, 'orderNum' | 'created' | 'approved' | 'processedDate' | 'gateEntry' | 'paid'> & Partial<Order>,
  ): Order {
    this.supplier(fields.supplier)
    return this.orders.add({
      created: now(),
      approved: false,
      processedDate: null,
      gateEntry: 0,
      paid: 0,
      ...fields,
      orderNum: (this.#last.order += 1),
    })
  }

  /**
   * Owed at once. A total of -50 is entered as a debit of 50.
   */
  otherInvoice(fields: Omit<OtherInvoice, 'orderNum'>): OtherInvoice {
    const { SuppCode } = this.supplier(fields.supplier)
    const invoice = this.otherInvoices.add({ ...fields, orderNum: (this.#last.order += 1) })
    this.#enter({
      supplier: SuppCode,
      type: 'Invoice',
      reason: invoice.description,
      amount: Math.abs(invoice.Total),
      debit: invoice.Total < 0,
      date: invoice.created,
      document: `invoice-${invoice.orderNum}`,
    })
    return invoice
  }

  /**
   * Books a payment in three places: the store's books, the payments and the supplier's ledger.
   */
  pay({
    supplier,
    amount,
    PaidFrom,
    ...payment
  }: {
    supplier: string
    amount: number
    PaidFrom: string
    Reason: string
    InvoiceNumber: string
    User: string
    Date?: string
  }): SupplierPayment {
    const payee = this.supplier(supplier)
    const date = payment.Date ?? now()
    // The journal comes first because the payment has to hold its `groupID`. Books are kept in the
    // store's currency, so 100 at a rate of 26 is posted as 2600, while the payment and the ledger
    // keep 100.
    const { groupID } = openedBooksOf(this.#store).post({
      from: PaidFrom,
      to: 'Creditors',
      amount: amount * this.currencyOf(payee).Rate,
      reason: `${payee.SupplierName}: ${payment.Reason}`,
      user: payment.User,
      date,
    })
    const paid = this.payments.add({
      ...payment,
      Date: date,
      supplier,
      Inclusive: amount,
      PaidFrom,
      groupID,
      id: (this.#last.payment += 1),
    })
    // Named after the payment's id, which is how `returnPayment` finds the entry again.
    this.#enter({
      supplier,
      type: 'Payment',
      reason: payment.Reason,
      amount,
      debit: true,
      date,
      document: `payment-${paid.id}`,
    })
    return paid
  }

  /** All that is left of it unless an amount is named. */
  payVoucher(voucher: Voucher, by: { PaidFrom: string; User: string; Date?: string }, InclAmount?: number): void {
    // Of a voucher over 500 with 200 paid, 300 is left.
    const left = cents(totalOf(voucher.items) - voucher.paid)
    if (left <= 0) throw refuse(400, `GRV ${voucher.GrvNum} is paid already`)
    // An amount of 0 or one that isn't a number also means all that is left.
    const amount = InclAmount || left
    this.pay({
      supplier: voucher.supplier,
      amount,
      Reason: `GRV ${voucher.GrvNum}`,
      InvoiceNumber: voucher.InvNum,
      ...by,
    })
    // After the payment, so one that is refused leaves this untouched.
    voucher.paid = cents(voucher.paid + amount)
  }

  /**
   * Works like `payVoucher`, but for goods that are still to come, which is why it asks for
   * approval first.
   */
  payOrder(order: Order, by: { PaidFrom: string; User: string }, InclAmount?: number): void {
    if (!order.approved) throw refuse(400, `Order ${order.orderNum} isn't approved yet`)
    const left = cents(totalOrdered(order.items) - order.paid)
    if (left <= 0) throw refuse(400, `Order ${order.orderNum} is paid already`)
    const amount = InclAmount || left
    this.pay({
      supplier: order.supplier,
      amount,
      Reason: `Purchase order ${order.orderNum}`,
      InvoiceNumber: '',
      ...by,
    })
    order.paid = cents(order.paid + amount)
  }

  /**
   * Undoes `pay` in all three places and then lowers `paid` on what it was for, so that this can
   * be paid again.
   */
  returnPayment(id: unknown, user: string): void {
    const payment = this.payments.remove(id)
    if (!payment) throw refuse(404, `There is no payment ${id}`)
    openedBooksOf(this.#store).reverse(payment.groupID, user)
    this.#takeBack(`payment-${payment.id}`)
    // The payment holds no key of what it paid, so its reason is compared with the wording of
    // `payVoucher` and `payOrder`. A payment for something else matches neither and is done by
    // now.
    const document =
      this.vouchers.rows.find(({ GrvNum }) => payment.Reason === `GRV ${GrvNum}`) ??
      this.orders.rows.find(({ orderNum }) => payment.Reason === `Purchase order ${orderNum}`)
    if (document) document.paid = cents(document.paid - payment.Inclusive)
  }

  /** Answers whether there was such an invoice. */
  returnInvoice(orderNum: unknown): boolean {
    const invoice = this.otherInvoices.remove(orderNum)
    if (invoice) this.#takeBack(`invoice-${invoice.orderNum}`)
    return invoice !== undefined
  }

  /** An entry that no record stands behind. */
  enterOrphan(entry: Omit<LedgerEntry, 'ledgerId' | 'document'>): void {
    // Without a document no withdrawal can match the entry, so it stays in the balance.
    this.#enter({ ...entry, document: null })
  }

  /**
   * Names are unique across kinds thanks to their prefix: "payment-601" can't remove
   * "invoice-601".
   */
  #takeBack(document: string): void {
    this.ledger.rows = this.ledger.rows.filter((entry) => entry.document !== document)
  }

  /**
   * Makes the voucher count: it enters the debt, fixes the rate and invoices the extra costs. It
   * must run once per voucher, which `voucher` and `finalise` see to.
   */
  #enterVoucher(voucher: Voucher): void {
    const { GrvNum, supplier, InvNum, date, user, items, otherExpenses, returns } = voucher
    const type = returns ? 'GRV Return' : 'GRV'
    this.#enter({
      supplier,
      type,
      reason: `${type} ${GrvNum}, invoice ${InvNum}`,
      amount: totalOf(items),
      debit: Boolean(returns),
      date,
      document: `grv-${GrvNum}`,
    })
    const { Rate } = this.currencyOf(this.supplier(supplier))
    // Kept on the voucher, as the currency's rate may change later.
    voucher.rate = Rate
    for (const { expensesCategory, supplier: other, description, price, isVat } of otherExpenses) {
      // An extra cost without a supplier of its own is owed to the one who delivered.
      const owed = this.supplier(other || supplier)
      // Converted through the store's currency: 20 at a rate of 26 is 520 for a haulier with rate
      // 1. For the voucher's own supplier the rates cancel out. On a return the total is negated
      // below, so the cost is credited.
      const amount = cents((price * Rate) / this.currencyOf(owed).Rate)
      this.otherInvoice({
        supplier: owed.SuppCode,
        description: `${description || expensesCategory} with ${InvNum || GrvNum}`,
        expenseType: expensesCategory,
        created: date,
        user,
        Total: returns ? -amount : amount,
        hasVat: isVat,
      })
    }
  }

  /**
   * The one place where entries are rounded and numbered.
   */
  #enter(entry: Omit<LedgerEntry, 'ledgerId'>): void {
    this.ledger.add({ ...entry, amount: cents(entry.amount), ledgerId: (this.#last.ledger += 1) })
  }
}

/**
 * With VAT and without extra costs. The sum is rounded once at the end, so small differences per
 * line don't add up.
 */
export const totalOf = (items: Pick<VoucherLine, 'qty' | 'InclCost'>[]) =>
  cents(items.reduce((sum, { qty, InclCost }) => sum + qty * InclCost, 0))
export const totalOrdered = (items: OrderLine[]) => cents(items.reduce((sum, { qty, cost }) => sum + qty * cost, 0))

/** Cost with VAT and selling price of an item in the currency of its supplier. Clients send the shop's price unrounded. */
export function priceFrom({ InclCost, SellingIncl, TaxLabels }: StockItem, { Rate }: Currency) {
  // The stock item's cost is without VAT here, so it is added before converting: 100 at a tax rate
  // of 0.16 and a currency rate of 1 gives 116.
  return { InclCost: cents((InclCost * (1 + taxRate(TaxLabels))) / Rate), selling: SellingIncl / Rate }
}

/**
 * A fraction such as 0.16, and 0 for an unknown label.
 */
export const taxRate = (label: string) => taxLabels.find(({ TaxLabel }) => TaxLabel === label)?.TaxRate ?? 0

/**
 * Goods of these departments get an expiry date in the history.
 */
const perishable = ['Dairy & Eggs', 'Butchery', 'Bakery', 'Fruit & Vegetables']
/**
 * The repeated name makes that receiver turn up more often.
 */
const receivers = ['Mutinta', 'Mutinta', 'Chanda']

/** Every supplier delivers on its weekday; what is due is paid on Fridays. */
function writeHistory(bought: Purchases, store: StoreData): void {
  // All draws come from this one generator, so a draw that is added, dropped or moved changes
  // everything written after it.
  const random = new Random(store.seed * 23)
  const suppliers = bought.suppliers.rows.filter(({ archived }) => !archived)
  // Worked out once, since listing a supplier's items goes through the whole stock.
  const ranges = new Map(suppliers.map(({ SuppCode }) => [SuppCode, bought.listed(SuppCode)]))
  // The moment that is being written. `at` sets it, and the functions below read it, so `at` has
  // to run before them.
  let date = ''
  // Tells whether the moment has come by the time the store opened, so that today gets no entries
  // from the future. The date is set either way.
  const at = (daysAgo: number, hours: number) => {
    date = toDateTimeText(
      set(addDays(store.opened, -daysAgo), { hours, minutes: random.whole(0, 59), seconds: random.whole(0, 59) }),
    )
    return date <= toDateTimeText(store.opened)
  }

  // One day before the first delivery, so opening balances lead the ledger.
  at(91, 8)
  for (const { SuppCode, currency } of suppliers) {
    // About half of the suppliers start with a debt. For currency 2 the amount is divided by 26 to
    // keep it of a like size: 2600 becomes 100.
    if (random.chance(0.5))
      bought.enterOrphan({
        supplier: SuppCode,
        type: 'Balance',
        reason: 'Balance brought forward',
        amount: Math.round(random.between(800, 6000) / (currency === 2 ? 26 : 1)),
        debit: false,
        date,
      })
  }
  // From the oldest day to today, so numbers rise with the dates.
  for (let daysAgo = 90; daysAgo >= 0; daysAgo--) {
    const weekday = addDays(store.opened, -daysAgo).getDay()
    // The supplier's Id picks the day: Id 8 leaves 2 and comes on Tuesdays, Id 12 leaves 0 and
    // comes on Saturdays. Sunday is 0 as well, hence the check that rules it out.
    for (const supplier of suppliers.filter(({ Id }) => Id % 6 === weekday % 6 && weekday > 0))
      if (at(daysAgo, 9)) deliver(supplier)
    if (weekday === 5 && at(daysAgo, 15)) payWhatIsDue(daysAgo)
  }
  writeOpenWork()
  writeConsignmentDay()

  function deliver(supplier: Supplier) {
    const items = lines(supplier)
    // A supplier whose items are all archived delivers nothing, and leaves no empty voucher.
    if (items.length === 0) return
    const InvNum = `INV${random.whole(10_000, 99_999)}`
    let purchaseOrder: number | undefined
    // Six in ten deliveries follow an order from two days before. It is written first because the
    // voucher needs its number, and it counts as received already.
    if (random.chance(0.6)) {
      // With a "T" for the blank the text is in ISO form, which Date reads as local time.
      const created = toDateTimeText(addDays(new Date(date.replace(' ', 'T')), -2))
      purchaseOrder = bought.order({
        supplier: supplier.SuppCode,
        description: `Weekly order ${toDateText(new Date(created.replace(' ', 'T')))}`,
        user: 'Chanda',
        created,
        delivery: date.slice(0, 10),
        approved: true,
        processedDate: date,
        items: ordered(items),
      }).orderNum
    }
    const voucher = bought.voucher({
      supplier: supplier.SuppCode,
      purchaseOrder,
      InvNum,
      date,
      user: random.pick(receivers),
      pc: 'OFFICE-1',
      processed: true,
      items,
      otherExpenses: [],
      isSmartInvoice: supplier.smart_inv,
    })
    // Some deliveries have breakage: an eighth of the first line goes back, so 5 of 40 pieces, and
    // at least 1. The return names the voucher that it belongs to.
    if (random.chance(0.08)) {
      const broken = { ...items[0]!, qty: Math.max(1, Math.round(items[0]!.qty / 8)) }
      bought.voucher({
        supplier: supplier.SuppCode,
        InvNum: `Credit on ${InvNum}`,
        date,
        user: 'Chanda',
        pc: 'OFFICE-1',
        processed: true,
        items: [broken],
        otherExpenses: [],
        isSmartInvoice: false,
        returns: voucher.GrvNum,
      })
    }
  }

  // Pays in full, supplier by supplier, what has passed its terms by that Friday.
  function payWhatIsDue(daysAgo: number) {
    for (const { SuppCode, Terms, currency } of suppliers) {
      // With terms of 30 days, a Friday 10 days ago reaches back to 40 days before the opening.
      // The bound has no time, so a voucher of that very day sorts after it and waits another
      // week.
      const dueBefore = toDateText(addDays(store.opened, -daysAgo - Terms))
      // Anything with a payment on it is skipped, as are returns and vouchers saved for later.
      const due = bought.vouchers.rows.filter(
        (voucher) =>
          voucher.supplier === SuppCode &&
          voucher.processed &&
          !voucher.returns &&
          !voucher.paid &&
          voucher.date < dueBefore,
      )
      for (const voucher of due)
        bought.payVoucher(voucher, {
          PaidFrom: currency === 2 ? 'Dollar Account' : 'Bank Account',
          User: 'Natasha',
          Date: date,
        })
    }
  }

  /** What waits for somebody this morning. */
  function writeOpenWork() {
    // Yesterday afternoon has passed in any case, so the answer needn't be checked.
    at(1, 16)
    // Suppliers without items would give empty orders.
    const waiting = suppliers.filter(({ SuppCode }) => ranges.get(SuppCode)!.length > 0)
    // Deliveries run from yesterday to five days ahead. The first three orders are approved, and
    // the first two have records at the gate, 300 and 301.
    waiting.slice(0, 7).forEach((supplier, index) => {
      const delivery = toDateText(addDays(store.opened, index - 1))
      const order = bought.order({
        supplier: supplier.SuppCode,
        description: index % 2 ? 'Month-end stock' : 'Weekly order',
        user: random.pick(['Chanda', 'Mutinta']),
        created: date,
        delivery,
        approved: index < 3,
        items: ordered(lines(supplier)),
      })
      if (index < 2) order.gateEntry = 300 + index
    })
    // Vouchers saved for later: neither they nor their transport are owed until they are
    // finalised. The transport of 450 is converted, so at a rate of 26 it is 17.
    for (const supplier of waiting.slice(-2)) {
      bought.voucher({
        supplier: supplier.SuppCode,
        InvNum: `INV${random.whole(10_000, 99_999)}`,
        date,
        user: 'Mutinta',
        pc: 'OFFICE-1',
        processed: false,
        items: lines(supplier),
        isSmartInvoice: false,
        otherExpenses: [
          {
            expensesCategory: 'Fuel & Transport',
            supplier: supplier.SuppCode,
            measurementOfQuantity: 'None',
            description: 'Delivery from the depot',
            price: Math.round(450 / bought.currencyOf(supplier).Rate),
            isVat: false,
          },
        ],
      })
    }
    const stationer = suppliers.at(-1)!.SuppCode
    for (const [description, Total] of [
      ['Receipt books and files', 640],
      ['Printer toner', 1850],
      ['Price-label rolls', 420],
    ] as const) {
      bought.otherInvoice({
        supplier: stationer,
        description,
        expenseType: 'Packaging',
        created: date,
        user: 'Chanda',
        Total,
        hasVat: true,
      })
    }
    // Lowers the supplier's balance although no payment is recorded for it.
    bought.enterOrphan({
      supplier: suppliers[0]!.SuppCode,
      type: 'Payment',
      reason: 'Payment 5512, entered twice',
      amount: 1250,
      debit: true,
      date,
    })
    // A store may have no such supplier with items, and then goes without an import order.
    const importer = waiting.find(({ currency }) => currency === 2)
    if (importer) {
      const delivery = toDateText(addDays(store.opened, 21))
      const order = { description: 'Import order', user: 'Chanda', created: date, delivery, approved: true }
      bought.order({ ...order, supplier: importer.SuppCode, items: ordered(lines(importer)) })
    }
  }

  /** The growers have had a bit of everything today, so that no board of theirs is empty in any month. */
  function writeConsignmentDay() {
    // Nothing has come later than now, not even just after midnight.
    if (!at(0, 6)) date = toDateTimeText(store.opened)
    const growers = bought.supplier(consignmentSupplier)
    const items = lines(growers)
    if (items.length === 0) return
    const [supplier, user] = [consignmentSupplier, 'Chanda']
    const delivery = { supplier, date, user, pc: 'OFFICE-1', processed: true, otherExpenses: [], isSmartInvoice: false }
    // Its number is needed for the return of 2 pieces that follows.
    const { GrvNum } = bought.voucher({ ...delivery, InvNum: 'MG-2210', items })
    bought.voucher({ ...delivery, InvNum: 'Credit on MG-2210', items: [{ ...items[0]!, qty: 2 }], returns: GrvNum })
    const tomorrow = toDateText(addDays(store.opened, 1))
    bought.order({
      supplier,
      user,
      description: 'Weekend produce',
      created: date,
      delivery: tomorrow,
      items: ordered(items),
    })
    const crates = { description: 'Hire of crates', expenseType: 'Packaging', Total: 380, hasVat: false }
    bought.otherInvoice({ supplier, user, created: date, ...crates })
    // Equals the hire of crates above, so the two cancel out in the balance. Its reason matches no
    // voucher or order, so nothing is marked as paid.
    const payment = { amount: 380, PaidFrom: 'Bank Account', Reason: 'Crates', InvoiceNumber: 'MG-2204' }
    bought.pay({ supplier, User: 'Natasha', Date: date, ...payment })
  }

  // Draws a plausible delivery. The supplier has to be among those in `ranges`, which leaves out
  // archived ones.
  function lines(supplier: Supplier): VoucherLine[] {
    const range = ranges.get(supplier.SuppCode)!
    const currency = bought.currencyOf(supplier)
    // Four to eleven draws, but no more than there are items. The set drops repeats, so fewer
    // lines can come out.
    const chosen = new Set(
      Array.from({ length: Math.min(range.length, random.whole(4, 11)) }, () => random.pick(range)),
    )
    return [...chosen].map((item) => {
      // Counted from the moment being written, so goods of old deliveries can have expired by now.
      const days = perishable.includes(item.Department) ? random.whole(6, 40) : 0
      // The quantity follows from a sum to spend: 2000 on an item that costs 80 gives 25. Dear
      // goods come at least once.
      return {
        PLU: item.PLU,
        Description: item.Description,
        qty: Math.max(1, Math.round(random.between(500, 3200) / item.InclCost)),
        expire: days ? toDateText(addDays(new Date(date.replace(' ', 'T')), days)) : null,
        SellingIncl: item.SellingIncl,
        ...priceFrom(item, currency),
      }
    })
  }
}

/**
 * Takes over cost and quantity unchanged, so an order and the delivery made from it have the same
 * total.
 */
const ordered = (items: VoucherLine[]): OrderLine[] =>
  items.map(({ PLU, Description, qty, InclCost, selling }) => ({
    plu: PLU,
    description: Description,
    qty,
    cost: InclCost,
    selling,
  }))

/**
 * Takes any value, since codes come from requests; only the exact code matches.
 */
export const isOnConsignment = (code: unknown) => code === consignmentSupplier
