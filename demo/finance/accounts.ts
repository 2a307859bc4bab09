/*
 * Serves the accounts of a store and the movements between them: lists of safes, banks and expense
 * accounts, their balances and entries, transfers, entries by hand and the closing of a safe.
 * Money moves by posting journals to the store's books, and balances are read back from there as
 * totals, not kept on the account. Journals name their accounts, which is why names must be
 * unique, while requests mostly give ids that are turned into names first. Transfers between
 * branches and closes of safes also leave a record in tables of their own, from which the reports
 * are made.
 */
import { addDays } from 'date-fns'
import { toDateText } from '../../src/core/values/dates.ts'
import { buildStores } from '../world/stores.ts'
import type { Demo } from '../demo.ts'
import { spreadsheet } from '../printout.ts'
import { refuse, type Body } from '../serviceRoutes.ts'
import { booksOf } from './books.ts'
import { currenciesOf } from './currencies.data.ts'
import type { Account, AccountType } from './books.data.ts'
import { cents, isWithin, newestFirst, now } from '../world/figures.ts'
import type { StoreData, World } from '../world/world.ts'

/** The chart of accounts, its safes and banks, and the money that moves between them. */
export function accountServices({ backOffice, franchiseLegacy, world }: Demo): void {
  backOffice.get('chartOfAccounts/:db/getAllPaymentSafes', ({ store }) => namesOf(safesOf(store)))
  backOffice.get('chartOfAccounts/:db/searchSafes', ({ store, query: { safeName = '', currency } }) =>
    namesOf(
      safesOf(store).filter((account) => (!currency || account.currency === currency) && holds(account.name, safeName)),
    ),
  )
  // Accounts without a kind are no safes and are left out even for the type All. Archived ones are
  // listed only when `archive` is the text true, and then alone.
  backOffice.get('chartOfAccounts/:db/getSafeByType', ({ store, query }) =>
    booksOf(store)
      .accounts.rows.filter(({ kind }) => kind && [kind, 'All'].includes(query.type!))
      .filter(({ archived }) => archived === (query.archive === 'true'))
      .map((account) => safeRow(store, account)),
  )
  backOffice.get('chartOfAccounts/:db/getAccountsByType/:type', ({ store, params, query }) =>
    accountsOfType(store, params.type, query.archived).map(accountRow),
  )
  backOffice.get('chartOfAccounts/:db/getAccounts/:type', ({ store, params, query }) =>
    namesOf(
      accountsOfType(store, params.type).filter(({ currency }) => !query.Currency || currency === query.Currency),
    ),
  )
  backOffice.get('chartOfAccounts/:db/searchExpenseAccounts', ({ store, query }) =>
    namesOf(accountsOfType(store, 'Expense').filter(({ name }) => holds(name, query.accountName ?? ''))),
  )
  // Here `to` is the last day itself.
  backOffice.get('chartOfAccounts/:db/branch-records', ({ store, query }) =>
    transfersOf(store)
      .rows.filter(({ created }) => isWithin({ from: query.from, to: `${query.to ?? ''}~` }, created))
      .reverse()
      .slice(0, Number(query.limit) || undefined),
  )
  backOffice.post('chartOfAccounts/:db/createExpense', ({ store, body }) => saveAccount(store, 'Expense', body))
  backOffice.post('chartOfAccounts/:db/manualEntry', ({ store, body }) => enterByHand(store, body))
  backOffice.post('chartOfAccounts/:db/move-money-to-branch', ({ store, body }) => moveToBranch(world, store, body))
  backOffice.post('chartOfAccounts/:db', ({ store, body }) => saveSafe(store, body))

  backOffice.get('safeFunctions/:db/getSafeDetails', ({ store, query }) => safeDetails(store, query.chartID))
  // `debit` of 1 asks for what came in, and anything else for what went out. Entries from before
  // the last close are hidden unless `closed` is the text true.
  backOffice.get('safeFunctions/:db/getSafeTransactions', ({ store, query }) =>
    newestFirst(booksOf(store).entries.where({ account: Number(query.chartID) }), ({ date }) => date)
      .filter(
        ({ date, debit, closed }) =>
          isWithin(query, date) && debit === (query.debit === '1') && (query.closed === 'true' || !closed),
      )
      .map(({ account: _account, debit: _debit, closed, ...entry }) => ({ ...entry, closed: closed ? '1' : '0' })),
  )
  backOffice.get('safeFunctions/:db/getTransactionParties', ({ store, query }) =>
    parties(store, Number(query.chartID), query),
  )
  backOffice.post(
    'safeFunctions/:db/moveMoneyBetweenAccounts',
    ({ store, body: { from, to, amount, reason, date, user, transactionFee } }) => {
      // The fee is a journal of its own, posted after the transfer, so the amount that arrives is
      // not reduced by it.
      booksOf(store).post({ from, to, amount: Number(amount), reason, user, date })
      postFee(store, { from, transactionFee, reason, user, date })
      return { success: true }
    },
  )
  // The id in the address stands last and so wins over one in the body.
  backOffice.put('safeFunctions/:db/updateSafe', ({ store, query, body }) =>
    saveSafe(store, { ...body, chartID: query.chartID }),
  )
  backOffice.post('safeFunctions/:db/archiveSafeDetails', ({ store, query }) => archiveAccount(store, query.chartID))
  backOffice.post('safeFunctions/:db/closeSafe', ({ store, body }) => closeSafe(store, body))
  // Overs and shorts cancel out: closes with +5.00 and -8.00 give -3.00.
  franchiseLegacy.get('SafeClose/getTotal/:db', ({ store, query }) =>
    cents(
      closesOf(store)
        .where({ safeName: query.safeName })
        .reduce((sum, { difference }) => sum + difference, 0),
    ),
  )
  franchiseLegacy.get('SafeClose/exportReport/:db', ({ store, query }) => {
    const closes = closesOf(store).rows.filter(
      ({ date, safeName }) => isWithin(query, date) && (!query.safeName || safeName === query.safeName),
    )
    // The counted sum is not stored but worked out: 500.00 expected with a difference of -8.00 was
    // 492.00 counted.
    const rows = closes.map(({ date, safeName, expected, difference, user }) => [
      date,
      safeName,
      expected,
      cents(expected + difference),
      difference,
      user,
    ])
    return spreadsheet('safe_closes', ['Date', 'Account', 'Expected', 'Counted', 'Difference', 'User'], rows)
  })
}

/**
 * Ignores case and spaces around the part; an empty part is in every text, so a search without a
 * name finds all.
 */
const holds = (text: string, part: string) => text.toLowerCase().includes(part.trim().toLowerCase())
const namesOf = (accounts: Account[]) => accounts.map(({ name }) => name)
/**
 * A kind, CASH or BANK, is what makes an account a safe.
 */
const safesOf = (store: StoreData) => booksOf(store).accounts.rows.filter(({ kind, archived }) => kind && !archived)

/**
 * `archived` is compared as text because it arrives in the address. Left out, it means the
 * accounts in use, and an undefined type matches none.
 */
export const accountsOfType = (store: StoreData, type: string | undefined, archived = 'false') =>
  booksOf(store).accounts.rows.filter(
    (account) => account.type.toLowerCase() === type?.toLowerCase() && String(account.archived) === archived,
  )

/**
 * Turns an id into its account or ends the request with a 404, so callers need no check of their
 * own.
 */
function accountOf(store: StoreData, id: unknown): Account {
  const account = booksOf(store).accounts.find(id)
  if (!account) throw refuse(404, `There is no account ${id}`)
  return account
}

/** Lists of accounts name these fields in two ways. */
export function accountRow({ id, name, currency, type, archived, user }: Account) {
  return { chart_id: id, chartID: id, chartName: name, name, currency, type, Archive: archived, user }
}

/**
 * The balance is divided by the rate to show it in the account's currency: 2700 in the books at a
 * rate of 27 reads 100.00.
 */
function safeRow(store: StoreData, { id, name, currency, isDefault, kind }: Account) {
  const { balance, symbol, rate } = safeFigures(store, id)
  return {
    id,
    ChartName: name,
    Balance: cents(balance / rate),
    symbol,
    Currency: currency,
    PrimaryCash: isDefault,
    PrimaryBank: kind === 'BANK',
  }
}

/** The balance comes in the store's own currency, what went in and out in the account's. */
function safeDetails(store: StoreData, id: unknown) {
  const { name } = accountOf(store, id)
  const { balance, moneyIN, moneyOUT, symbol, rate } = safeFigures(store, id)
  return { chartName: name, balance, moneyIN: cents(moneyIN / rate), moneyOUT: cents(moneyOUT / rate), symbol }
}

/**
 * What the list and the details of safes have in common. The sums are as the books hold them, in
 * the store's currency and not rounded; callers divide by `rate` where they show the account's
 * own.
 */
function safeFigures(store: StoreData, id: unknown) {
  const books = booksOf(store)
  const account = accountOf(store, id)
  const { Rate: rate, Symbol: symbol } = books.currencyOf(account)
  const { in: moneyIN, out: moneyOUT, balance } = books.totals(account.id)
  return { balance, moneyIN, moneyOUT, symbol, rate }
}

/**
 * Finds who stood on the other side of an account's entries. It first collects the groups in which
 * the account took part during the period, then takes all entries of those groups, since the other
 * side is booked on another account under the same `groupID`.
 */
function parties(store: StoreData, account: number, period: { from?: string; to?: string }) {
  const { accounts, entries } = booksOf(store)
  const groups = new Set(
    entries
      .where({ account })
      .filter(({ date }) => isWithin(period, date))
      .map(({ groupID }) => groupID),
  )
  const sides = entries.rows.filter(({ groupID }) => groups.has(groupID))
  // Debit entries received the money, the others sent it. An account that can't be found gets an
  // empty name.
  const side = (groupID: number, debit: boolean) =>
    sides
      .filter((entry) => entry.groupID === groupID && entry.debit === debit)
      .map((entry) => ({ chartName: accounts.find(entry.account)?.name ?? '', amount: entry.amount }))
  return [...groups].map((groupID) => ({ groupID, sentFrom: side(groupID, false), receivedTo: side(groupID, true) }))
}

/**
 * Anything but Bank is saved as cash. The kind is written on each save, so a change to a bank has
 * to send its type again.
 */
const saveSafe = (store: StoreData, { type, ...body }: Body) =>
  saveAccount(store, 'Asset', { ...body, kind: type === 'Bank' ? 'BANK' : 'CASH' })

/** Without a chart id an account is created; a renamed expense account comes with its new name beside the old one. */
export function saveAccount(
  store: StoreData,
  type: AccountType,
  { chartID, chartName, safeName, currency, isDefault = false, archive, user, kind = null }: Body,
) {
  const { accounts } = booksOf(store)
  // Comes first, because a request to archive needs no name and changes nothing else.
  if (archive) return archiveAccount(store, chartID)
  // For an existing account `chartName` is the new name and `safeName` serves when there is none;
  // a new account has its name in `safeName`.
  const name = (chartID ? (chartName ?? safeName) : safeName)?.trim()
  if (!name) throw refuse(400, 'Please name the account')
  // Archived accounts count as well. The account itself is left out, so it can be saved under the
  // name it has.
  if (accounts.rows.some((account) => account.name === name && String(account.id) !== String(chartID)))
    throw refuse(400, `There is an account called ${name} already`)
  // There is one default for each kind, so the others lose the mark before this account gets it.
  if (isDefault) for (const account of accounts.where({ kind })) account.isDefault = false
  const fields = { name, currency: currency || 'Kwacha', isDefault, kind, user }
  // An update leaves the type and the archived mark as they are; a new account starts with both
  // set here.
  if (chartID) Object.assign(accountOf(store, chartID), fields)
  else accounts.add({ type, archived: false, ...fields })
  return { success: true }
}

/**
 * A safe has to be empty before it is put away. Accounts without a kind, such as those for
 * expenses, may go with a balance, since that is a record of spending and not money lying
 * somewhere.
 */
export function archiveAccount(store: StoreData, id: unknown) {
  const account = accountOf(store, id)
  if (account.kind && booksOf(store).totals(account.id).balance !== 0)
    throw refuse(400, `${account.name} still holds money`)
  account.archived = true
  return { success: true }
}

interface HandEntry {
  account: string
  value: number | string
  debit: boolean
}

/** One journal for each pair of accounts: what a side has left is met by the next. Its amounts are in the currency that it names. */
function enterByHand(store: StoreData, { enties, currency, reason, user, date }: Body) {
  const rate = currenciesOf(store).find(currency)?.Rate ?? 1
  // Copies one side into entries that the pairing below can use up without changing the request.
  const side = (debit: boolean) =>
    (enties as HandEntry[])
      .filter((entry) => Boolean(entry.debit) === debit)
      .map(({ account, value }) => ({ account, left: Number(value) }))
  const [debits, credits] = [side(true), side(false)]
  // Rounded to cents, as sums of fractions such as 0.1 + 0.2 would otherwise differ from 0.3.
  const total = (entries: { left: number }[]) => cents(entries.reduce((sum, { left }) => sum + left, 0))
  // Written as "not above zero" so that a total that is not a number is refused, as are two empty
  // sides.
  if (!(total(debits) > 0) || total(debits) !== total(credits)) throw refuse(400, 'Debits and credits must be equal')
  // Debits of 100 for A and 50 for B against credits of 120 for C and 30 for D become three
  // journals: C to A 100, C to B 20 and D to B 30.
  for (const debit of debits) {
    for (const credit of credits) {
      const amount = cents(Math.min(debit.left, credit.left))
      // Pairs where one side is used up are skipped. The amounts are matched in the currency named
      // and turned into the store's only here, when they are posted.
      if (amount > 0)
        booksOf(store).post({ from: credit.account, to: debit.account, amount: amount * rate, reason, user, date })
      debit.left -= amount
      credit.left -= amount
    }
  }
  return { success: true }
}

interface Transfer {
  /**
   * In the starting rows the last digit is the shop: shop 2 three days ago gets (9 - 3) * 10 + 2 =
   * 62. By that digit a store picks its own rows, while store 4 sees those of all shops.
   */
  id: number
  created: string
  amount: number
  reason: string
  user: string
  from_branch: string
  fromChart: string
  to_branch: string
  toChart: string
}

/** Each shop sends its takings to head office every few days, last this morning. */
const transfersOf = (store: StoreData) =>
  store.table<Transfer>('branchMoney', () =>
    buildStores()
      .filter(({ mainBranch }) => !mainBranch)
      .flatMap(({ id, StoreName }) =>
        [9, 6, 3, 0].map((daysAgo) => ({
          id: (9 - daysAgo) * 10 + id,
          created: `${toDateText(addDays(new Date(), -daysAgo))} 00:1${id}:00`,
          amount: 4000 + id * 750 + daysAgo * 125,
          reason: 'Takings to head office',
          user: 'Chanda',
          from_branch: StoreName,
          fromChart: 'Main Safe',
          to_branch: 'Mulonga Head Office',
          toChart: 'Main Safe',
        })),
      )
      .filter(({ id }) => store.info.id === 4 || id % 10 === store.info.id)
      .sort((one, other) => one.id - other.id),
  )

/** The account that sends the money pays for it, too. */
function postFee(store: StoreData, { from, transactionFee, reason, user, date }: Body) {
  // A fee that is missing, empty or no number is not above zero, so nothing is posted for it.
  const amount = Number(transactionFee)
  if (amount > 0) booksOf(store).post({ from, to: 'Bank Charges', amount, reason: `Fee: ${reason}`, user, date })
}

/** The accounts are named by their ids, or by their names when both lie in one store. */
function moveToBranch(
  world: World,
  store: StoreData,
  { fromChartId, toChartId, toStoreDB, from, to, amount, reason, user, transactionFee }: Body,
) {
  // Without a target the money stays in this store, and both accounts are looked up here. Looking
  // them up before the first journal means an unknown id is refused before money moves.
  const target = toStoreDB ? world.storeOf(toStoreDB) : store
  const fromAccount = from ?? accountOf(store, fromChartId).name
  const toAccount = to ?? accountOf(target, toChartId).name
  // Each store's books must balance by themselves, so the money leaves to Branch Transfers here
  // and comes out of the same account in the target. Within one store the two journals cancel out
  // on that account.
  const { date: created } = booksOf(store).post({
    from: fromAccount,
    to: 'Branch Transfers',
    amount: Number(amount),
    reason,
    user,
  })
  booksOf(target).post({ from: 'Branch Transfers', to: toAccount, amount: Number(amount), reason, user })
  postFee(store, { from: fromAccount, transactionFee, reason, user })
  const record = {
    created,
    amount: Number(amount),
    reason,
    user,
    from_branch: store.info.StoreName,
    fromChart: fromAccount,
    to_branch: target.info.StoreName,
    toChart: toAccount,
  }
  // A set, so that a move within one store is recorded once and one between two stores shows up in
  // both.
  for (const branch of new Set([store, target])) transfersOf(branch).add(record)
  return { success: true }
}

interface Close {
  id: number
  date: string
  safeName: string
  expected: number
  /**
   * Counted less expected: above zero there was too much in the safe, below zero too little.
   */
  difference: number
  user: string
}

const closesOf = (store: StoreData) => store.table<Close>('safeCloses')

/** What was counted becomes the balance; the difference is booked. */
function closeSafe(store: StoreData, { chart_id, amount, user }: Body) {
  const books = booksOf(store)
  const { id, name } = accountOf(store, chart_id)
  // Read before the difference is posted, as that journal changes the balance.
  const expected = books.totals(id).balance
  const difference = cents(Number(amount) - expected)
  const reason = `Close of ${name}`
  // With 500.00 in the books and 492.00 counted, 8.00 goes from the safe to Cash Over & Short,
  // which leaves 492.00. Amounts are posted as positive numbers, so the sign decides the
  // direction, and an exact count posts nothing.
  if (difference > 0) books.post({ from: 'Cash Over & Short', to: name, amount: difference, reason, user })
  if (difference < 0) books.post({ from: name, to: 'Cash Over & Short', amount: -difference, reason, user })
  // Runs after the posting so that the entry for the difference is closed with the rest and the
  // next period starts without it.
  for (const entry of books.entries.where({ account: id })) entry.closed = true
  closesOf(store).add({ date: now(), safeName: name, expected, difference, user })
  return { success: true }
}
