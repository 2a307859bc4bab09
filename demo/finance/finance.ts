/*
 * Registers the finance routes: it calls on other modules for accounts, currencies, the payments
 * partner and cooking instructions, and handles expenses and fixed assets itself. Both are plain
 * journals, from the account that pays to the account of the expense or asset. Their lists are
 * read back from the ledger, where a debit counts as a purchase and a credit as a return. Taking
 * an entry back posts the opposite journal and remembers the entry, so that it cannot be returned
 * twice.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { booksOf } from './books.ts'
import type { Account } from './books.data.ts'
import { isWithin, newestFirst } from '../world/figures.ts'
import { purchasesOf } from '../purchasing/purchases.data.ts'
import type { StoreData } from '../world/world.ts'
import { accountRow, accountServices, accountsOfType, archiveAccount, saveAccount } from './accounts.ts'
import { cookingInstructionServices } from '../catalogue/cookingInstructions.ts'
import { currencyServices } from './currencies.ts'
import { paymentsPartnerServices } from './paymentsPartner.ts'

/** Expenses and fixed assets, and around them accounts, currencies and the payments partner. */
export function financeServices(demo: Demo): void {
  const { backOffice } = demo
  accountServices(demo)
  currencyServices(demo)
  paymentsPartnerServices(demo)
  cookingInstructionServices(demo)

  backOffice.get('expenseAccounts/:db/getAll', ({ store, query }) =>
    accountsOfType(store, 'Expense', query.archived).map(accountRow),
  )
  backOffice.get('expenseAccounts/:db/getExpenseRecords', ({ store, query }) => records(store, isExpense, query))
  backOffice.post(
    'Payments/:db/ExpensePayment',
    ({ store, body: { PaidFrom, Expense, InclAmount, Reason, User, date } }) => {
      // This is the id of the debit side, the one `takeBack` accepts later.
      const { id } = booksOf(store).post({
        from: PaidFrom,
        to: Expense,
        amount: Number(InclAmount),
        reason: Reason,
        user: User,
        date,
      })
      return { success: true, id }
    },
  )
  // An invoice of a supplier is named by its number, any other expense by its ledger entry.
  backOffice.post('Payments/:db/returnExpense', ({ store, body }) =>
    purchasesOf(store).returnInvoice(body.id) ? { success: true } : takeBack(store, body.id, body.user),
  )

  backOffice.get('assets/:db/getAll', ({ store, query }) =>
    accountsOfType(store, 'Asset', query.archived).filter(isFixedAsset).map(accountRow),
  )
  backOffice.get('assets/:db/getAssetRecords', ({ store, query }) => records(store, isFixedAsset, query))
  backOffice.post(
    'assets/:db/create-record',
    ({ store, body: { paidFrom, assetChart, inclAmount, description, serialNumber, user, dateOfPurchase } }) => {
      // Missing parts leave no stray blank or brackets: with both given it reads "Till with
      // scanner (TL-20931)", without a serial number just "Till with scanner".
      const reason = [description, serialNumber && `(${serialNumber})`].filter(Boolean).join(' ')
      // With no paying account the purchase is on credit, so the amount is owed under Creditors.
      booksOf(store).post({
        from: paidFrom || 'Creditors',
        to: assetChart,
        amount: Number(inclAmount),
        reason,
        user,
        date: dateOfPurchase?.replace('T', ' '),
      })
      return { success: true }
    },
  )
  backOffice.post('assets/:db/returnByLedgerId', ({ store, body }) => takeBack(store, body.id, body.requestBy))
  backOffice.put('assets/:db/edit', ({ store, body }) => saveAccount(store, 'Asset', body))
  backOffice.post('assets/:db/delete', ({ store, query }) => archiveAccount(store, query.chartID))
  // Serves the path with and without its closing slash. The name may come as `safeName` or
  // `assetName`, and is handed on as `safeName`.
  for (const path of ['assets/:db', 'assets/:db/'])
    backOffice.post(path, ({ store, body }) =>
      saveAccount(store, 'Asset', { ...body, safeName: body.safeName ?? body.assetName }),
    )
}

/** What customers owe and the goods in the shop are assets too, but nothing that is bought to stay. */
const isFixedAsset = ({ type, kind, name }: Account) =>
  type === 'Asset' && !kind && !['Debtors', 'Stock'].includes(name)
const isExpense = ({ type }: Account) => type === 'Expense'

/** What was spent on the accounts of a kind, and what came back. */
function records(
  store: StoreData,
  isListed: (account: Account) => boolean,
  { id, reason = '', limit, ...period }: Record<string, string>,
) {
  const { accounts, entries } = booksOf(store)
  // Serves both as the filter and as the source of names. An id of another kind of account leaves
  // it empty, and so the list too.
  const names = new Map(
    accounts.rows
      .filter((account) => isListed(account) && (!id || String(account.id) === id))
      .map((account) => [account.id, account.name]),
  )
  // Sorting and filtering come before the cut, so a limit of 10 gives the ten newest matches. A
  // limit that is missing, zero or unreadable cuts nothing. The reason matches any part of the
  // text, with case. An expense of 9200 shows as 9200 and its return as -9200.
  return newestFirst(entries.rows, ({ date }) => date)
    .filter((entry) => names.has(entry.account) && isWithin(period, entry.date) && entry.reason.includes(reason))
    .slice(0, Number(limit) || undefined)
    .map((entry) => ({
      ledgerID: entry.id,
      date: entry.date,
      acc_name: names.get(entry.account),
      reason: entry.reason,
      amount: entry.debit ? entry.amount : -entry.amount,
      user: entry.user,
      symbol: 'K',
      chartID: entry.account,
      accid: entry.account,
      debit: entry.debit,
      transactionType: entry.debit ? 'Purchase' : 'Return',
    }))
}

function takeBack(store: StoreData, id: unknown, user: string) {
  const entry = booksOf(store).entries.find(id)
  if (!entry) throw refuse(404, `There is no ledger entry ${id}`)
  // Returns are remembered here by entry id, since the ledger entry itself is not marked.
  const returned = store.table<{ id: number }>('returnedEntries')
  // A credit on an expense or asset is itself a return, so only the debit side can be taken back.
  if (!entry.debit || returned.find(entry.id)) throw refuse(400, 'This entry has been returned already')
  booksOf(store).reverse(entry.groupID, user)
  // Noted only after the reversal went through: if that is refused, the entry can still be
  // returned later.
  returned.add({ id: entry.id })
  return { success: true }
}
