/*
 * Keeps a double-entry ledger for a store and fills it with a made-up past drawn from the store's
 * daily sales. A journal names two accounts; posting turns the names into chart ids and writes two
 * entries, one for each side, under a shared group number. Balances are not stored but summed from
 * the entries whenever they are asked for. The history is replayed from the oldest day on, because
 * the weekly banking reads what the safe holds by then.
 */
import { addDays, set, startOfDay } from 'date-fns'
import { toDateTimeText } from '../../src/core/values/dates.ts'
import { refuse } from '../serviceRoutes.ts'
import { currenciesOf, type Currency } from './currencies.data.ts'
import { cents, now } from '../world/figures.ts'
import { ofStore } from '../world/ofStore.ts'
import { Random } from '../world/random.ts'
import { Table } from '../world/table.ts'
import type { StoreData } from '../world/world.ts'

export type AccountType = 'Asset' | 'Equity' | 'Expense' | 'Liability' | 'Revenue'

export interface Account {
  /** The chart id. */
  id: number
  name: string
  type: AccountType
  /** Of the accounts that hold money. */
  kind: 'CASH' | 'BANK' | 'CHEQUE' | null
  /** Name of its currency. */
  currency: string
  isDefault: boolean
  /**
   * An archived account keeps its entries, but journals can no longer name it.
   */
  archived: boolean
  user: string
}

/** One side of a journal. Amounts are in the store's own currency. */
export interface Entry {
  id: number
  account: number
  date: string
  reason: string
  user: string
  /**
   * Carries no direction of its own: `debit` says which way the money went.
   */
  amount: number
  /** Money that came in; on an expense account, money spent. */
  debit: boolean
  /** Taken into a close of the safe. */
  closed: boolean
  /**
   * Shared by the two sides of one journal, which is how a reversal finds both.
   */
  groupID: number
}

export interface Journal {
  /** Names of the accounts. */
  from: string
  to: string
  amount: number
  reason: string
  user: string
  /**
   * Left out, the moment of posting is used.
   */
  date?: string
}

/** The books with only their own history, for the histories that post to them. Handlers use `booksOf`. */
export const openedBooksOf = ofStore((store) => new Books(store), writeHistory)

export class Books {
  readonly accounts: Table<Account>
  readonly entries = new Table<Entry>([])
  readonly #store: StoreData
  /**
   * Raised before use, so the first journal gets entries 70001 and 70002 in group 9001.
   */
  #lastEntry = 70_000
  #lastGroup = 9000

  constructor(store: StoreData) {
    this.#store = store
    this.accounts = new Table(makeAccounts())
  }

  /**
   * The match is exact, including case, and the first account that is not archived wins. Journals,
   * reversals and revaluations all pass through here, so each of them is refused when an account
   * cannot be named.
   */
  named(name: unknown): Account {
    const account = this.accounts.rows.find((row) => row.name === name && !row.archived)
    if (!account) throw refuse(400, name ? `There is no account called ${name}` : 'Please choose an account')
    return account
  }

  /**
   * A currency name that is not in the table falls back to the base currency, so one row has to be
   * marked as base.
   */
  currencyOf({ currency }: Account): Currency {
    const { rows } = currenciesOf(this.#store)
    return rows.find(({ Name }) => Name === currency) ?? rows.find(({ Base }) => Base)!
  }

  /** Answers the entry on the receiving side, by which an expense is known. */
  post({ from, to, amount, ...journal }: Journal): Entry {
    // Written as a negation so that NaN, which `Number` makes of unreadable input, is refused too;
    // `amount <= 0` would let it through.
    if (!(amount > 0)) throw refuse(400, 'The amount must be above 0')
    // Both names are resolved before a number is used or a row added, so a refused account leaves
    // no half-written journal.
    const giving = this.named(from).id
    const receiving = this.named(to).id
    const groupID = (this.#lastGroup += 1)
    const entry = { ...journal, date: journal.date ?? now(), amount: cents(amount), closed: false, groupID }
    this.entries.add({ ...entry, id: (this.#lastEntry += 1), account: giving, debit: false })
    return this.entries.add({ ...entry, id: (this.#lastEntry += 1), account: receiving, debit: true })
  }

  /** The money goes back the way it came. */
  reverse(groupID: number, user: string): void {
    // Nothing is deleted: the return is a new journal with a group of its own, and the old entries
    // stay.
    const sides = this.entries.where({ groupID })
    // Entries hold chart ids while `post` takes names, so the ids are turned back into names.
    const nameOf = (debit: boolean) =>
      this.accounts.find(sides.find((side) => side.debit === debit)?.account)?.name ?? ''
    const { amount, reason } = sides[0]!
    // The receiver now gives. Rent of 38,500 paid from Bank Account comes back from Rent to Bank
    // Account.
    this.post({ from: nameOf(true), to: nameOf(false), amount, reason: `Returned: ${reason}`, user })
  }

  /**
   * The balance is debits less credits, so money accounts grow with what they receive, while
   * Sales, which only gives in the history, runs below zero.
   */
  totals(account: number): { in: number; out: number; balance: number } {
    const sum = (debit: boolean) =>
      cents(
        this.entries.rows.reduce(
          (total, entry) => (entry.account === account && entry.debit === debit ? total + entry.amount : total),
          0,
        ),
      )
    return { in: sum(true), out: sum(false), balance: cents(sum(true) - sum(false)) }
  }
}

function makeAccounts(): Account[] {
  // Ids count up from the first of each group: Dollar Safe is 1003 and Mobile Money 1102. Payment
  // methods and the history refer to such ids, so add new names at the end of a group.
  const groups: [firstId: number, type: AccountType, kind: Account['kind'], names: string[]][] = [
    [1001, 'Asset', 'CASH', ['Main Safe', 'Petty Cash', 'Dollar Safe', 'Rand Safe']],
    [1101, 'Asset', 'BANK', ['Bank Account', 'Mobile Money', 'Dollar Account']],
    [1201, 'Asset', 'CHEQUE', ['Cheques Received']],
    [
      1301,
      'Asset',
      null,
      ['Delivery Vehicles', 'Refrigeration', 'Shop Fittings', 'Tills & Computers', 'Debtors', 'Stock'],
    ],
    [2001, 'Liability', null, ['Creditors', 'VAT Payable', 'Branch Transfers']],
    [3001, 'Equity', null, ['Capital', 'Retained Earnings']],
    [4001, 'Revenue', null, ['Sales', 'Other Income']],
    [
      5001,
      'Expense',
      null,
      [
        'Rent',
        'Wages',
        'Electricity',
        'Fuel & Transport',
        'Repairs & Maintenance',
        'Cleaning',
        'Airtime & Internet',
        'Packaging',
        'Security',
        'Bank Charges',
        'Cash Over & Short',
      ],
    ],
  ]
  // The start of the name decides the currency, and the texts must equal the names in the currency
  // table. Only the first account of each money group is a default: 1001, 1101 and 1201.
  return groups.flatMap(([firstId, type, kind, names]) =>
    names.map((name, index) => ({
      id: firstId + index,
      name,
      type,
      kind,
      currency: name.startsWith('Dollar') ? 'US Dollar' : name.startsWith('Rand') ? 'Rand' : 'Kwacha',
      isDefault: index === 0 && kind !== null,
      archived: false,
      user: 'Admin',
    })),
  )
}

/**
 * `day` is the day of the month. All of them occur even in February, so no month skips a bill.
 */
const spending = [
  { day: 1, account: 'Rent', from: 'Bank Account', amount: 38_500, reason: 'Shop rent' },
  { day: 27, account: 'Wages', from: 'Bank Account', amount: 126_400, reason: 'Wages of the month' },
  { day: 5, account: 'Security', from: 'Bank Account', amount: 9200, reason: 'Night guards' },
  { day: 12, account: 'Electricity', from: 'Bank Account', amount: 14_300, reason: 'Prepaid units' },
]

/**
 * One is bought on the 1st of each month, by month number modulo 3: January takes the till,
 * February the shelving, March the freezer, April the till again.
 */
const equipment = [
  { account: 'Tills & Computers', amount: 14_500, reason: 'Till with scanner (TL-20931)' },
  { account: 'Shop Fittings', amount: 8700, reason: 'Shelving for the bakery' },
  { account: 'Refrigeration', amount: 23_200, reason: 'Chest freezer (CF-5502)' },
]

const smallSpending = [
  {
    account: 'Fuel & Transport',
    reasons: ['Diesel for the delivery van', 'Taxi to the market', 'Puncture repaired'],
    upTo: 1200,
  },
  { account: 'Repairs & Maintenance', reasons: ['Freezer door seal', 'Light bulbs', 'Plumber'], upTo: 1600 },
  { account: 'Cleaning', reasons: ['Detergent and mops', 'Refuse collection'], upTo: 400 },
  { account: 'Airtime & Internet', reasons: ['Internet bundle', 'Airtime for managers'], upTo: 600 },
  { account: 'Packaging', reasons: ['Carrier bags', 'Till rolls', 'Scale labels'], upTo: 900 },
]

function writeHistory(ledger: Books, store: StoreData): void {
  const random = new Random(store.seed * 17)
  // Shared by the two helpers below: `at` sets it and `post` reads it, so the time has to be set
  // before posting.
  let date = ''
  const post = (from: string, to: string, amount: number, reason: string, user = 'Chanda') => {
    // Drops what would lie after the store's opening moment, such as the evening takings of the
    // last day if it opened that morning. The dates are compared as text.
    if (date <= toDateTimeText(store.opened)) ledger.post({ from, to, amount, reason, user, date })
  }
  const at = (daysAgo: number, hours: number, minutes = random.whole(0, 59)) =>
    (date = toDateTimeText(set(addDays(store.opened, -daysAgo), { hours, minutes, seconds: random.whole(0, 59) })))

  at(90, 7)
  post('Capital', 'Bank Account', 420_000, 'Brought forward')
  post('Capital', 'Main Safe', 18_000, 'Brought forward')
  post('Capital', 'Dollar Account', 158_400, 'Brought forward')
  post('Capital', 'Refrigeration', 286_000, 'Cold room and display fridges')
  for (const [index, { day: text, sales: takings }] of store.sales.entries()) {
    // The last row of sales is the opening day itself: of 90 rows, the first lies 89 days back and
    // the last 0.
    const daysAgo = store.sales.length - 1 - index
    const day = addDays(store.opened, -daysAgo)

    for (const { account, from, amount, reason } of spending.filter((bill) => bill.day === day.getDate())) {
      at(daysAgo, 9)
      post(from, account, amount, reason, 'Natasha')
    }
    if (day.getDate() === 1) {
      // Midnight is never later than the opening moment, so this purchase is kept even on the last
      // day.
      date = toDateTimeText(startOfDay(day))
      const { account, amount, reason } = equipment[day.getMonth() % equipment.length]!
      post('Bank Account', account, amount, reason, 'Natasha')
    }
    if (day.getDay() === 1) {
      at(daysAgo, 10)
      // On Mondays, whole thousands above a float of 20,000 go to the bank: a safe of 47,650 sends
      // 27,000 and keeps 20,650. The day's own takings are posted further down and do not count
      // yet.
      const banked = Math.floor((ledger.totals(1001).balance - 20_000) / 1000) * 1000
      // A safe below 21,000 gives 0 or less, which `post` would refuse.
      if (banked > 0) post('Main Safe', 'Bank Account', banked, 'Cash banked')
      post('Main Safe', 'Petty Cash', 5000, 'Petty cash of the week')
    }
    if (random.chance(0.75)) {
      const { account, reasons, upTo } = random.pick(smallSpending)
      at(daysAgo, 12)
      post(
        'Petty Cash',
        account,
        random.between(upTo / 6, upTo),
        random.pick(reasons),
        random.pick(['Chanda', 'Bwalya']),
      )
    }
    at(daysAgo, 19)
    // The three shares add up to 1: takings of 10,000 split into 5200, 3000 and 1800. Takings must
    // be above 0, or the ledger refuses them.
    post('Sales', 'Main Safe', takings * 0.52, `Cash sales ${text}`, 'Bwalya')
    post('Sales', 'Bank Account', takings * 0.3, `Card sales ${text}`, 'Bwalya')
    post('Sales', 'Mobile Money', takings * 0.18, `Mobile money sales ${text}`, 'Bwalya')
  }
}
