/*
 * Shows a franchise from head office: which branches a customer has, how they are doing, which
 * devices signed in, and the debtors of all branches together. Health and logins are made up
 * afresh for each request, while debtors come from the tables of each branch. Moving a debtor is
 * the one step that writes to two branches, and it leaves an archived record behind in the first.
 */
import { addDays } from 'date-fns'
import { toDateText } from '../../src/core/values/dates.ts'
import type { Demo } from '../demo.ts'
import { accountsOf } from '../sales/customerAccounts.data.ts'
import { customerOf, record } from '../sales/customerRecords.ts'
import { saveCustomer } from '../sales/customers.ts'
import { refuse } from '../serviceRoutes.ts'
import { isWithin } from '../world/figures.ts'
import type { StoreData, StoreInfo } from '../world/world.ts'

/** The branches as head office sees them: the registry, their health, their devices and their customers. */
export function branchServices({ backOffice, franchise, subscription, world }: Demo): void {
  subscription.get('customer/getStoresByCustomer', ({ query }) =>
    storesOf(query.mainCustomerID).map(({ info }) => registryRow(info)),
  )

  // A branch is named by its database, or by its id.
  franchise.get('stores/:db/health', ({ store, params }) => health(world.branchOf(params.db) ?? store))
  franchise.post('stores/:db/health/snapshots', () => ({ success: true }))

  // Newest logins come first, so the limit cuts off the oldest. The '~' after `to` sorts behind
  // the space and digits of a time, so in a comparison of texts a plain day as the bound takes in
  // its logins. A single device gets index 0, hence 07:40.
  backOffice.get('mobileUser/device-login/records', ({ query }) => ({
    records: (query.deviceId ? [query.deviceId] : devices)
      .flatMap((device, index) => loginsOf(device, index, world.account.email))
      .filter(({ status }) => !query.status || status === query.status)
      .filter(({ loggedInAt }) => isWithin({ from: query.from, to: `${query.to ?? ''}~` }, loggedInAt))
      .sort((one, other) => other.loggedInAt.localeCompare(one.loggedInAt))
      .slice(0, Number(query.limit)),
  }))

  // The limit holds for each branch by itself, and archived customers are dropped before it so
  // that they don't use it up.
  franchise.get('debtor/franchise/:customer/search', ({ params, query }) =>
    storesOf(params.customer).map((store) => ({
      id: store.info.CustomerID,
      storeName: store.info.StoreName,
      storeDB: store.info.StoreDB,
      debtors: accountsOf(store)
        .customers.search(query.q ?? '', ['Id', 'Name', 'Surname', 'CellNumber', 'vat'])
        .filter(({ Archive }) => !Archive)
        .slice(0, Number(query.limit) || undefined)
        .map((customer) => record(store, customer)),
    })),
  )
  franchise.post('debtor/:db', ({ store, body }) => record(store, saveCustomer(store, body)))
  // The customer starts anew in the other branch, with the balance brought forward. The old documents stay behind.
  franchise.post('debtor/franchise/transfer', ({ query, body }) => {
    const from = world.storeOf(query.fromDB)
    const { customers } = accountsOf(world.storeOf(query.toDB))
    const customer = customerOf(from, body.debtorId)
    // Read before either record changes, because both new figures depend on it.
    const balance = accountsOf(from).balance(customer.Id)
    // The copy must be made before the old record is archived, or the new one would be archived
    // too. It takes a new id from the other branch, whose own customers may already use the old
    // one.
    customers.add({ ...customer, Id: String(customers.nextId()), broughtForward: balance })
    // Takes out of this branch what the other one received. With 200 brought forward and a balance
    // of 500, the new record starts at 500 and the old one goes to 200 - 500 = -300.
    Object.assign(customer, { Archive: true, broughtForward: customer.broughtForward - balance })
    return { success: true }
  })

  // Never returns an empty list: an unknown customer is refused here, so callers needn't check.
  function storesOf(mainCustomer: string | undefined): StoreData[] {
    const stores = world.branchesOf(mainCustomer)
    if (!stores.length) throw refuse(404, `There is no customer ${mainCustomer}`)
    return stores
  }
}

/**
 * The registered name leads and the shop's name becomes the reference; without a registered name
 * both are the same.
 */
function registryRow({ CustomerID, StoreName, StoreDB, registeredName, address, mainBranch }: StoreInfo) {
  return {
    id: CustomerID,
    storeName: registeredName ?? StoreName,
    reference: StoreName,
    product: mainBranch ? 'Franchise' : 'Retail POS',
    address,
    archived: false,
    mainBranch,
    database: StoreDB,
  }
}

/**
 * The order matters: `health` leaves out the first entry for most shops, so the critical one must
 * stay in front.
 */
const flags = [
  {
    code: 'TILL_OFFLINE',
    level: 'RED',
    title: 'A till has not synchronised',
    description: 'TILL-2 last sent its sales three days ago.',
    count: 1,
  },
  {
    code: 'NEGATIVE_STOCK',
    level: 'YELLOW',
    title: 'Items below zero',
    description: 'More was sold than was received.',
    count: 14,
  },
  {
    code: 'OPEN_CASHUP',
    level: 'YELLOW',
    title: 'Cash-ups left open',
    description: 'Shifts of last week were never closed.',
    count: 2,
  },
]

/** Head office is healthy, the shops have warnings, and Ndola a critical issue too. */
function health({ info }: StoreData) {
  // Ndola gets all three flags, which makes one red and two yellow. Other shops start at the
  // second and get two yellow, and the main branch gets none.
  const found = info.mainBranch ? [] : flags.slice(info.town === 'Ndola' ? 0 : 1)
  // Counts flags and not the figures inside them, so 14 items below zero are still one yellow.
  const count = (wanted: string) => found.filter(({ level }) => level === wanted).length
  return { redCount: count('RED'), yellowCount: count('YELLOW'), flags: found }
}

const devices = ['7c1e5f0a-office-laptop', 'b24d9e63-kabwata-phone', 'e90a3c17-ndola-desktop']

/** Every device signs in each morning, and is still signed in since yesterday's. */
function loginsOf(deviceId: string, minute: number, email: string) {
  // Gives five logins for each device, from yesterday back to five days ago; today has none.
  return [1, 2, 3, 4, 5].map((daysAgo) => {
    const day = toDateText(addDays(new Date(), -daysAgo))
    // The minute is put in as a single digit after the 4, so it must stay between 0 and 9. Three
    // devices sign in at 07:40, 07:41 and 07:42.
    const loggedInAt = `${day} 07:4${minute}:00`
    // Only yesterday's login is left open, and its null also decides the status and the status
    // date below.
    const loggedOutAt = daysAgo > 1 ? `${day} 17:1${daysAgo}:00` : null
    const status = loggedOutAt ? 'LOGGED_OUT' : 'LOGGED_IN'
    return {
      deviceId,
      email,
      status,
      loggedInAt,
      loggedOutAt,
      statusDate: loggedOutAt ?? loggedInAt,
      createdAt: loggedInAt,
    }
  })
}
