/*
 * Serves the store's chart of accounts, safes, expenses and assets from one ledger, which booksOf
 * gives for each store. Reading handlers filter its accounts and entries and rename the fields for
 * their screen. Handlers that move money post a journal from one account to another, by account
 * name, so names have to stay unique; saveAccount sees to that for the accounts it writes. Safes
 * and banks are accounts of type Asset that have a kind, and that kind is what tells them from
 * other assets throughout. Accounts are archived here, not deleted.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { booksOf, type Account, type AccountType } from '../shop/books.ts'
import { cents, isWithin } from '../shop/figures.ts'
import { purchasesOf } from '../shop/purchases.ts'
import type { StoreData } from '../shop/world.ts'
import { cookingInstructionServices } from './cookingInstructions.ts'
import { currencyServices } from './currencies.ts'
import { paymentsPartnerServices } from './paymentsPartner.ts'

/** The store's accounts: safes and banks, expenses, assets, and the money that moves between them. */
export function financeServices(demo: Demo): void {
  const { backOffice, franchiseLegacy, tickets, world } = demo
  currencyServices(demo)
  paymentsPartnerServices(demo)
  cookingInstructionServices(demo)

  backOffice.get('chartOfAccounts/:db/getAllPaymentSafes', ({ store }) => open(store).filter(({ kind }) => kind).map(({ name }) => name))
  backOffice.get('chartOfAccounts/:db/searchSafes', ({ store, query: { safeName = '', currency } }) =>
    open(store).filter((account) => account.kind && (!currency || account.currency === currency) && holds(account.name, safeName)).map(({ name }) => name))
  // Gives either the archived or the open accounts of a kind, never both; leaving archive out
  // means open.
  backOffice.get('chartOfAccounts/:db/getSafeByType', ({ store, query }) =>
    booksOf(store).accounts.rows.filter(({ kind, archived }) => kind === query.type && archived === (query.archive === 'true')).map((account) => safeRow(store, account)))
  backOffice.get('chartOfAccounts/:db/getAccountsByType/:type', ({ store, params, query }) => ofType(store, params.type, query.archived).map((account) => accountRow(account)))
  backOffice.get('chartOfAccounts/:db/getAccounts/:type', ({ store, params, query }) =>
    ofType(store, params.type).filter(({ currency }) => !query.Currency || currency === query.Currency).map(({ name }) => name))
  backOffice.get('chartOfAccounts/:db/searchExpenseAccounts', ({ store, query }) => ofType(store, 'Expense').filter(({ name }) => holds(name, query.accountName ?? '')).map(({ name }) => name))
  backOffice.post('chartOfAccounts/:db/createExpense', ({ store, body }) => saveAccount(store, 'Expense', body))
  // Takes an entry with many sides and splits it into journals of two. The check on the totals
  // comes before the first post, so a lopsided entry is refused whole.
  backOffice.post('chartOfAccounts/:db/manualEntry', ({ store, body }) => {
    const sides = (debit: boolean) => body.enties.filter((entry: { debit: boolean }) => Boolean(entry.debit) === debit) as { account: string; value: number | string }[]
    // Values may arrive as text, hence Number. Rounding to cents keeps 0.1 + 0.2 equal to 0.3 in
    // the comparison.
    const total = (debit: boolean) => cents(sides(debit).reduce((sum, { value }) => sum + Number(value), 0))
    if (total(true) !== total(false)) throw refuse(400, 'Debits and credits must be equal')
    // One journal for each pair; what a side has left is met by the next.
    const credits = sides(false).map(({ account, value }) => ({ account, left: Number(value) }))
    // Debits of 100 and 50 against credits of 120 and 30 give three journals: 100 and 20 from the
    // first credit, then 30 from the second.
    for (const { account, value } of sides(true)) {
      // Subtraction can leave a sliver of a cent, so anything up to 0.004 counts as settled and
      // starts no further journal. This open is a number and hides the helper of that name.
      for (let open = Number(value); open > 0.004;) {
        // Finding a credit relies on the equal totals checked above: while a debit is open, some
        // credit must have something left.
        const credit = credits.find(({ left }) => left > 0.004)!
        const amount = Math.min(open, credit.left)
        booksOf(store).post({ from: credit.account, to: account, amount, reason: body.reason, user: body.user, date: body.date })
        credit.left -= amount
        open -= amount
      }
    }
    return { success: true }
  })

  // A limit that is missing, 0 or not a number becomes undefined, and slice then returns every
  // row.
  backOffice.get('chartOfAccounts/:db/branch-records', ({ store, query }) => transfers(store).rows.filter(({ created }) => isWithin(query, created)).slice(0, Number(query.limit) || undefined))
  backOffice.post('chartOfAccounts/:db/move-money-to-branch', ({ store, body: { fromChartId, toChartId, toStoreDB, from, to, amount, reason, user } }) => {
    const target = world.storeOf(toStoreDB)
    // A name in the request wins over an account id. The giving account is looked up in this
    // store's books, the receiving one in the other's.
    const giving = from ?? booksOf(store).accounts.find(fromChartId)?.name
    const receiving = to ?? booksOf(target).accounts.find(toChartId)?.name
    // Checked before the first post; otherwise the money could leave one store without arriving in
    // the other.
    if (!booksOf(target).named(receiving)) throw refuse(400, 'Please choose where the money goes')
    // Each store has its own ledger, so the transfer takes two journals that meet in Branch
    // Transfers: here it receives the money, and in the target's books it gives it.
    const sent = booksOf(store).post({ from: giving, to: 'Branch Transfers', amount: Number(amount), reason, user })
    booksOf(target).post({ from: 'Branch Transfers', to: receiving, amount: Number(amount), reason, user })
    const record = { created: sent.date, amount: sent.amount, reason, user, from_branch: store.info.StoreName, fromChart: giving, to_branch: target.info.StoreName, toChart: receiving }
    // The Set makes sure that a move within one store is recorded once and not twice.
    for (const branch of new Set([store, target])) transfers(branch).add(record)
    return { success: true }
  })
  // Safes are saved as assets with a kind. It is spread last, so type alone decides it: Bank gives
  // BANK, anything else CASH.
  backOffice.post('chartOfAccounts/:db', ({ store, body }) => saveAccount(store, 'Asset', { ...body, kind: body.type === 'Bank' ? 'BANK' : 'CASH' }))

  backOffice.get('safeFunctions/:db/getSafeDetails', ({ store, query }) => {
    const account = accountOf(store, query.chartID)
    const { Rate, Symbol } = booksOf(store).currencyOf(account)
    const totals = booksOf(store).totals(account.id)
    return { chartName: account.name, balance: totals.balance, moneyIN: cents(totals.in / Rate), moneyOUT: cents(totals.out / Rate), symbol: Symbol }
  })
  // The query asks for one side, money in with debit=1 and money out otherwise. Entries from
  // before the last close appear only with closed=true, which adds them to the open ones.
  backOffice.get('safeFunctions/:db/getSafeTransactions', ({ store, query }) => booksOf(store).entries.where({ account: Number(query.chartID) })
    .filter((entry) => isWithin(query, entry.date) && entry.debit === (query.debit === '1') && (query.closed === 'true' || !entry.closed))
    .map(({ account: _account, debit: _debit, closed, ...entry }) => ({ ...entry, closed: closed ? '1' : '0' })))
  backOffice.get('safeFunctions/:db/getTransactionParties', ({ store, query }) => {
    const ledger = booksOf(store)
    // The period limits which journals are found through this account. The Set lists a journal
    // once even when several of its entries touch the account.
    const groups = new Set(ledger.entries.where({ account: Number(query.chartID) }).filter(({ date }) => isWithin(query, date)).map(({ groupID }) => groupID))
    // Takes in every side of those journals, on whatever account, because the other sides show
    // where the money came from or went.
    const sides = ledger.entries.rows.filter(({ groupID }) => groups.has(groupID))
    const party = (groupID: number, debit: boolean) => sides.filter((side) => side.groupID === groupID && side.debit === debit).map(({ account, amount }) => ({ chartName: ledger.accounts.find(account)?.name ?? '', amount }))
    return [...groups].map((groupID) => ({ groupID, sentFrom: party(groupID, false), receivedTo: party(groupID, true) }))
  })
  backOffice.post('safeFunctions/:db/moveMoneyBetweenAccounts', ({ store, body: { from, to, amount, reason, date, user, transactionFee } }) => {
    booksOf(store).post({ from, to, amount: Number(amount), reason, user, date })
    // The fee is a journal of its own on top of the amount: moving 500 with a fee of 5 takes 505
    // out of the giving account.
    if (Number(transactionFee) > 0) booksOf(store).post({ from, to: 'Bank Charges', amount: Number(transactionFee), reason: `Fee: ${reason}`, user, date })
    return { success: true }
  })
  backOffice.post('safeFunctions/:db/closeSafe', ({ store, body }) => closeSafe(store, body))
  backOffice.put('safeFunctions/:db/updateSafe', ({ store, query, body }) => saveAccount(store, 'Asset', { ...body, chartID: query.chartID, kind: body.type === 'Bank' ? 'BANK' : 'CASH' }))
  backOffice.post('safeFunctions/:db/archiveSafeDetails', ({ store, query }) => archive(store, query.chartID))
  // Shortages and surpluses of the closes offset each other: -20 and 5 give -15.
  franchiseLegacy.get('SafeClose/getTotal/:db', ({ store, query }) => cents(closes(store).where({ safeName: query.safeName }).reduce((sum, { difference }) => sum + difference, 0)))

  backOffice.get('expenseAccounts/:db/getAll', ({ store, query }) => ofType(store, 'Expense', query.archived).map((account) => accountRow(account)))
  backOffice.get('expenseAccounts/:db/getExpenseRecords', ({ store, query }) => ledgerRows(store, 'Expense', query))
  backOffice.post('Payments/:db/ExpensePayment', ({ store, body: { PaidFrom, Expense, InclAmount, Reason, User, date } }) =>
    ({ success: true, id: booksOf(store).post({ from: PaidFrom, to: Expense, amount: Number(InclAmount), reason: Reason, user: User, date }).id }))
  // An invoice of a supplier is named by its number, any other expense by its ledger entry.
  backOffice.post('Payments/:db/returnExpense', ({ store, body }) => (purchasesOf(store).returnInvoice(body.id) ? { success: true } : returnEntry(store, body.id, body.user)))

  // Accounts with a kind are left out, or safes and banks would be listed among the assets.
  backOffice.get('assets/:db/getAll', ({ store, query }) => ofType(store, 'Asset', query.archived).filter(({ kind }) => !kind).map((account) => accountRow(account)))
  backOffice.get('assets/:db/getAssetRecords', ({ store, query }) => ledgerRows(store, 'Asset', query))
  backOffice.post('assets/:db/create-record', ({ store, body: { paidFrom, assetChart, inclAmount, description, serialNumber, user, dateOfPurchase } }) => {
    // An asset bought without a paying account is booked against Creditors. The T between date and
    // time gives way to a space; without a date, undefined is passed on.
    booksOf(store).post({ from: paidFrom || 'Creditors', to: assetChart, amount: Number(inclAmount), reason: `${description} (${serialNumber})`, user, date: dateOfPurchase?.replace('T', ' ') })
    return { success: true }
  })
  backOffice.post('assets/:db/returnByLedgerId', ({ store, body }) => returnEntry(store, body.id, body.requestBy))
  backOffice.put('assets/:db/edit', ({ store, body }) => saveAccount(store, 'Asset', body))
  backOffice.post('assets/:db/delete', ({ store, query }) => archive(store, query.chartID))
  // Registers the path with and without its closing slash, as the two are separate routes.
  // saveAccount takes a new account's name from safeName, so assetName fills in for it.
  for (const path of ['assets/:db', 'assets/:db/']) backOffice.post(path, ({ store, body }) => saveAccount(store, 'Asset', { ...body, safeName: body.safeName ?? body.assetName }))

  // Searches the values of a card as one text, so the number, the status or the assignee can match
  // as well. An empty search gives all cards.
  tickets.get('ticket/basicSearch', ({ query }) => jobCards.filter((card) => holds(Object.values(card).join(' '), query.search ?? '')))
}

/**
 * An empty part is held by any text, which is why callers pass an empty string when the query has
 * no filter.
 */
const holds = (text: string, part: string) => text.toLowerCase().includes(part.trim().toLowerCase())
const open = (store: StoreData) => booksOf(store).accounts.rows.filter(({ archived }) => !archived)
/**
 * The flag comes from a query as text, so the account's boolean is compared as text too. Leaving
 * it out means open accounts, and the type matches in upper or lower case.
 */
const ofType = (store: StoreData, type: string | undefined, archived = 'false') =>
  booksOf(store).accounts.rows.filter((account) => account.type.toLowerCase() === type?.toLowerCase() && String(account.archived) === archived)

function accountOf(store: StoreData, id: unknown): Account {
  const account = booksOf(store).accounts.find(id)
  if (!account) throw refuse(404, `There is no account ${id}`)
  return account
}

function safeRow(store: StoreData, account: Account) {
  const ledger = booksOf(store)
  const { Rate, Symbol } = ledger.currencyOf(account)
  // Dividing by Rate turns the ledger's figure into the account's own currency: 2700 at a rate of
  // 27 shows as 100.
  const Balance = cents(ledger.totals(account.id).balance / Rate)
  return { id: account.id, ChartName: account.name, Balance, symbol: Symbol, Currency: account.currency, PrimaryCash: account.isDefault, PrimaryBank: account.kind === 'BANK' }
}

/** Lists of accounts name these fields in two ways. */
function accountRow({ id, name, currency, type, archived, user }: Account) {
  return { chart_id: id, chartID: id, chartName: name, name, currency, type, Archive: archived, user }
}

/**
 * Creates an account, or changes the one that chartID names. Refusals for a missing or taken name
 * come before any field is written.
 */
function saveAccount(store: StoreData, type: AccountType, { chartID, chartName, safeName, currency, isDefault, user, kind = null, archive: isArchived }: Record<string, any>) { // eslint-disable-line @typescript-eslint/no-explicit-any -- a body
  const { accounts } = booksOf(store)
  // A request with the archive flag only archives; its other fields are ignored. The flag is
  // renamed here so that it doesn't hide the archive function.
  if (isArchived) return archive(store, chartID)
  // An expense account that is renamed comes with its new name beside the old one.
  const name = (chartID ? (chartName ?? safeName) : safeName)?.trim()
  if (!name) throw refuse(400, 'Please name the account')
  // Journals name their accounts, so two of one name couldn't be told apart. Archived accounts
  // count too. The account being edited is exempt, and its id is compared as text because the body
  // may hold either form.
  if (accounts.rows.some((account) => account.name === name && String(account.id) !== String(chartID))) throw refuse(400, `There is an account called ${name} already`)
  // Only one account of a kind can be the default, so the others lose the mark before this one
  // gets it.
  if (isDefault) for (const account of accounts.where({ kind })) account.isDefault = false
  // isDefault and kind are left out unless given, so that an edit without them keeps what the
  // account has.
  const fields = { name, currency: currency || 'Kwacha', ...(isDefault !== undefined && { isDefault }), ...(kind && { kind }), user }
  if (chartID) Object.assign(accountOf(store, chartID), fields)
  else accounts.add({ type, kind, isDefault: false, archived: false, ...fields })
  return { success: true }
}

/**
 * Safes and banks must stand at exactly zero, so an overdrawn one is refused too; expenses and
 * other assets can go at any balance. The row stays in the table, where old ledger entries still
 * find its name.
 */
function archive(store: StoreData, id: unknown) {
  const account = accountOf(store, id)
  if (account.kind && booksOf(store).totals(account.id).balance !== 0) throw refuse(400, `${account.name} still holds money`)
  account.archived = true
  return { success: true }
}

interface Close {
  id: number
  safeName: string
  /**
   * Counted minus booked: below zero when money was short.
   */
  difference: number
}
const closes = (store: StoreData) => store.table<Close>('safeCloses')

interface Transfer {
  id: number
  created: string
  amount: number
}
const transfers = (store: StoreData) => store.table<Transfer>('branchTransfers')

/** What was counted becomes the balance; the difference is booked. */
function closeSafe(store: StoreData, { chart_id, amount, user }: { chart_id: string; amount: string; user: string }) {
  const ledger = booksOf(store)
  const { id, name } = accountOf(store, chart_id)
  // With 500 in the books and 480 counted this is -20, and 20 moves from the safe to Cash Over &
  // Short. A surplus goes the other way, and an exact count posts nothing.
  const difference = cents(Number(amount) - ledger.totals(id).balance)
  const reason = `Close of ${name}`
  if (difference > 0) ledger.post({ from: 'Cash Over & Short', to: name, amount: difference, reason, user })
  if (difference < 0) ledger.post({ from: name, to: 'Cash Over & Short', amount: -difference, reason, user })
  // Runs after the difference is posted, so that the correcting entry is closed with the rest and
  // the next period starts without it.
  for (const entry of ledger.entries.where({ account: id })) entry.closed = true
  // A count without a difference is recorded as well, with 0.
  closes(store).add({ safeName: name, difference })
  return { success: true }
}

/** Money spent on the accounts of a kind. */
function ledgerRows(store: StoreData, type: AccountType, { id, reason = '', limit, ...period }: Record<string, string>) {
  const ledger = booksOf(store)
  // Keyed by account id, so the map both filters the entries and supplies their names. Without an
  // id in the query it covers every account of the type that has no kind, archived ones included.
  const accounts = new Map(ledger.accounts.rows.filter((account) => account.type === type && !account.kind && (!id || String(account.id) === id)).map((account) => [account.id, account]))
  // What remains of the query after id, reason and limit is the period. The limit applies after
  // all filters, and a missing one means no limit.
  return ledger.entries.rows.filter((entry) => accounts.has(entry.account) && isWithin(period, entry.date) && holds(entry.reason, reason)).slice(0, Number(limit) || undefined).map((entry) => {
    const { name } = accounts.get(entry.account)!
    // A credit on such an account is money coming back: an entry of 250 is listed as -250 and
    // called a Return.
    return { ledgerID: entry.id, date: entry.date, acc_name: name, reason: entry.reason, amount: entry.debit ? entry.amount : -entry.amount, user: entry.user, symbol: 'K', chartID: entry.account, accid: entry.account, debit: entry.debit, transactionType: entry.debit ? 'Purchase' : 'Return' }
  })
}

/**
 * Any entry of a journal will do to return it: the reversal goes by groupID, so it concerns the
 * whole journal and not one side of it.
 */
function returnEntry(store: StoreData, id: unknown, user: string) {
  const entry = booksOf(store).entries.find(id)
  if (!entry) throw refuse(404, `There is no ledger entry ${id}`)
  booksOf(store).reverse(entry.groupID, user)
  return { success: true }
}

/**
 * Fixed cards, the same for every store; the search reads them and nothing here changes them.
 */
const jobCards = [
  { id: 8101, customerName: 'Mulonga Fresh Cairo Road', status: 'Open', title: 'Scale label printer prints blank labels', assignedTo: 'Thandiwe' },
  { id: 8107, customerName: 'Mulonga Fresh Ndola', status: 'Open', title: 'Install a second till', assignedTo: 'Gift' },
  { id: 8093, customerName: 'Mulonga Fresh Kabwata', status: 'Closed', title: 'Cash drawer stuck', assignedTo: 'Gift' },
]
