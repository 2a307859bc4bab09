/*
 * Manages customers that stand over several member accounts, and prints statements and
 * spreadsheets across those accounts. A main debtor stores just the codes of its members; its
 * balance and store count are worked out by withTotals at each answer, from the accounts
 * themselves. Reports find the debtor by the query's id, then gather the documents of its members
 * within the days asked for. Members may trade in different currencies, so sums over them are
 * converted to kwacha, while listed documents keep their own currency.
 */
import type { Demo } from '../demo.ts'
import { printout, spreadsheet } from '../printout.ts'
import { refuse } from '../serviceRoutes.ts'
import { accountsOf, totalOf } from './customerAccounts.data.ts'
import { cents, daysOf, isWithin } from '../world/figures.ts'
import type { StoreData } from '../world/world.ts'
import { customerOf, nameOf, record, statement, statementColumns } from './customerRecords.ts'

interface MainDebtor {
  id: number
  name: string
  tpin: string
  accid_ref: string
  Adress: string
  countryOfOrigin: string
  /** Codes of the member accounts. */
  members: string[]
}

/** Head-office customers, each over several accounts. */
export function mainDebtorServices({ backOffice, franchiseLegacy }: Demo): void {
  backOffice.get('mainDebtor/:db/getAll', ({ store }) => mainDebtorsOf(store).rows.map((row) => withTotals(store, row)))
  backOffice.get('mainDebtor/:db/getStoresByMainDebtor', ({ store, query }) =>
    mainDebtorOf(store, query.id).members.map((id) => record(store, customerOf(store, id))),
  )
  // Both sides are looked up before the list changes. Adding a member twice leaves one entry,
  // which matters because a repeated code would count its balance twice.
  backOffice.post('mainDebtor/:db/addStoreToMainDebtor', ({ store, body }) => {
    const { members } = mainDebtorOf(store, body.main)
    const { Id } = customerOf(store, body.child)
    if (!members.includes(Id)) members.push(Id)
    return { success: true }
  })
  // Taking out an account that isn't a member changes nothing and still succeeds.
  backOffice.delete('mainDebtor/:db/removeStoreFromMainDebtor', ({ store, query }) => {
    const debtor = mainDebtorOf(store, query.mainID)
    debtor.members = debtor.members.filter((id) => id !== query.storeID)
    return { success: true }
  })
  // This path also fits getAll and getStoresByMainDebtor; those answer first because serveRoutes
  // puts fixed steps before placeholders.
  backOffice.get('mainDebtor/:db/:id', ({ store, params }) => withTotals(store, mainDebtorOf(store, params.id)))
  // A new debtor starts without members, whatever the body says, since the empty list is spread
  // last.
  backOffice.post('mainDebtor/:db', ({ store, body }) =>
    withTotals(store, mainDebtorsOf(store).add({ ...body, members: [] })),
  )
  // storeCount and balance are figures that withTotals adds to its answers. They are dropped when
  // a client sends them back, or stale copies would settle in the stored row.
  backOffice.put(
    'mainDebtor/:db',
    ({ store, query, body: { storeCount: _storeCount, balance: _balance, ...fields } }) =>
      withTotals(store, Object.assign(mainDebtorOf(store, query.id), fields)),
  )

  franchiseLegacy.get('account/getMainDebtorStatement/:db', ({ store, query }) => {
    const debtor = mainDebtorOf(store, query.id)
    // The query's id names the main debtor, so it is replaced by the member's own code before
    // statement reads it.
    const accounts = debtor.members.map((id) => {
      const { Name, Rate: rate } = accountsOf(store).currencyOf(id)
      const heading = `${nameOf(customerOf(store, id))} (${id}), in ${Name}`
      return { heading, rate, rows: statement(store, { ...query, id }) }
    })
    // The last cell of an account's last row is its closing balance, in its own currency. Balances
    // of 100 at rate 1 and 10 at rate 25 make 350 kwacha. Each statement must have at least one
    // row; a debtor without members gets 0.
    const balance = cents(accounts.reduce((sum, { rows, rate }) => sum + Number(rows.at(-1)!.at(-1)) * rate, 0))
    return printout(
      store.info,
      `Statement of ${debtor.name}`,
      [...daysOf(query), ['Balance in kwacha', balance]],
      statementColumns,
      accounts.flatMap(({ heading, rows }) => [['', heading, '', '', ''], ...rows]),
    )
  })
  franchiseLegacy.get('account/getMainDebtorInvoices/:db', ({ store, query }) =>
    spreadsheet('invoices', documentColumns, salesOf(store, query, false)),
  )
  franchiseLegacy.get('account/getMainDebtorCredits/:db', ({ store, query }) =>
    spreadsheet('credit_notes', documentColumns, salesOf(store, query, true)),
  )
  franchiseLegacy.get('AccPayments/getMainDebtorPayments/:db', ({ store, query }) => {
    const { members } = mainDebtorOf(store, query.id)
    // Date is the payment's field here and hides the global Date inside these callbacks.
    const payments = accountsOf(store).payments.rows.filter(
      ({ customer, Date }) => members.includes(customer) && isWithin(query, Date),
    )
    return spreadsheet(
      'payments',
      documentColumns,
      payments.map(({ customer, id, Date, amount }) => [
        customer,
        id,
        Date,
        amount,
        accountsOf(store).currencyOf(customer).Symbol,
      ]),
    )
  })
}

const documentColumns = ['Account', 'Number', 'Date', 'Amount', 'Currency']

/**
 * Serves invoices and credit notes alike: areCredits picks the sales that have credits or those
 * that have none. Sales without a customer are passed over, and amounts are listed without their
 * sign, so a total of -250 shows as 250.
 */
function salesOf(store: StoreData, query: Record<string, string>, areCredits: boolean) {
  const { members } = mainDebtorOf(store, query.id)
  return accountsOf(store)
    .sales.rows.filter(
      ({ customer, credits, date }) =>
        customer && members.includes(customer) && Boolean(credits) === areCredits && isWithin(query, date),
    )
    .map(({ customer, InvNum, date, items }) => [
      customer,
      InvNum,
      date,
      Math.abs(totalOf(items)),
      accountsOf(store).currencyOf(customer).Symbol,
    ])
}

function mainDebtorOf(store: StoreData, id: unknown): MainDebtor {
  const debtor = mainDebtorsOf(store).find(id)
  if (!debtor) throw refuse(404, `There is no franchise customer ${id}`)
  return debtor
}

/**
 * Replaces the member list by its length and adds the balance in kwacha, each account's balance
 * times the Rate of its currency. Without members both are 0.
 */
function withTotals(store: StoreData, { members, ...debtor }: MainDebtor) {
  const accounts = accountsOf(store)
  return {
    ...debtor,
    storeCount: members.length,
    balance: cents(members.reduce((sum, id) => sum + accounts.balance(id) * accounts.currencyOf(id).Rate, 0)),
  }
}

export const mainDebtorsOf = (store: StoreData) =>
  store.table<MainDebtor>('mainDebtors', () => {
    const names = [
      'Sun Lodges Group',
      'Lusaka Schools Board',
      'Copperbelt Canteens',
      'National Clinics Trust',
      'Garden Hotels',
      'Community Kitchens',
    ]
    const { firstCustomers } = accountsOf(store)
    // Groups start four accounts apart and take two, three or four members in turn, so no two
    // share an account. Index 2 takes positions 8 to 11, and index 3 starts at 12. When
    // firstCustomers runs out, a group is smaller or empty.
    return names.map((name, index) => ({
      id: index + 1,
      name,
      tpin: String(1_000_400_100 + index * 7),
      accid_ref: `GRP-${index + 1}`,
      Adress: 'P.O. Box 3100, Lusaka',
      countryOfOrigin: 'ZM',
      members: firstCustomers.slice(index * 4, index * 4 + 2 + (index % 3)).map(({ Id }) => Id),
    }))
  })
