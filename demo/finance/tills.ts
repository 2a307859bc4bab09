/*
 * Answers till requests from the tables of the store that a request is for, with refusals thrown
 * as status errors. Cash-ups pass through two stages: a till's cash-up waits while its `group` is
 * null, and closing the store stamps it with the number of a new store cash-up. That stamp takes
 * it out of the waiting list and puts it on the printed report of its group. Handlers change table
 * rows directly, so each request sees what earlier ones did. Loyalty answers travel in an envelope
 * of their own, where a missing record is a plain answer and no error.
 */
import type { Demo } from '../demo.ts'
import { pdf, spreadsheet } from '../printout.ts'
import { refuse } from '../serviceRoutes.ts'
import { loyaltyCustomersOf, loyaltySettingsOf, type LoyaltyCustomer } from '../sales/loyalty.data.ts'
import { isWithin, now } from '../world/figures.ts'
import type { SalesDay } from '../sales/sales.data.ts'
import { cashupsOf, devices, floatsOf, storeCashupsOf } from './tills.data.ts'
import type { StoreData } from '../world/world.ts'

/** What happens at the tills: turnover, cash-ups, floats and loyalty cards. */
export function tillServices({ analyticsDocuments, franchise, franchiseLegacy, loyalty, onlineSales }: Demo): void {
  franchiseLegacy.get('sales/getDailyTurnover/:db', ({ store, query }) =>
    store.sales.filter(({ day }) => isWithin(query, day)),
  )
  // Exports every day, while the next route narrows the same sheet by comparing texts: '' sorts
  // before any day and '~' after it, so a missing bound leaves that side open.
  franchiseLegacy.get('excel/exportSalesDump/:db', ({ store }) => salesDump(store.sales))
  // Both days are part of this one.
  analyticsDocuments.get('sales/export/excel/:db/salesdump', ({ store, query: { from = '', to = '~' } }) =>
    salesDump(store.sales.filter(({ day }) => day >= from && day <= to)),
  )
  franchise.get('settings/:db/getAllPCs', () => devices)

  // Only cash-ups that still wait are found. An empty or missing user lets everybody's through.
  onlineSales.get('cashup/:db/search', ({ store, query }) =>
    cashupsOf(store).rows.filter(
      ({ group, User, Date }) => group === null && (!query.user || User === query.user) && isWithin(query, Date),
    ),
  )
  onlineSales.get('cashup/:db/searchStoreCashups', ({ store, query }) =>
    storeCashupsOf(store).rows.filter(
      ({ user, date }) => (!query.user || user === query.user) && isWithin(query, date),
    ),
  )
  onlineSales.post('cashup/:db/performStoreCashup', ({ store, body }) => {
    // Keeps a requested number only while its cash-up has no group, so the length of this list
    // tells whether the whole request can be met.
    const chosen = cashupsOf(store).rows.filter(
      ({ CashupNum, group }) => group === null && body.cashupNumbers.includes(CashupNum),
    )
    // All or nothing, decided before anything is written: with three numbers asked for and two
    // still waiting, 2 < 3 refuses the lot. Unknown numbers are refused the same way, and so is an
    // empty request.
    if (chosen.length === 0 || chosen.length < body.cashupNumbers.length)
      throw refuse(400, 'Some of these cash-ups were finalized already')
    // Has to come before the stamping below, because the table gives out the `group_id`.
    const { group_id } = storeCashupsOf(store).add({ user: body.user, pc: body.pc, date: now() })
    // Writes to the rows themselves, so `rows` must hand out the stored objects; stamped copies
    // would leave the cash-ups waiting.
    for (const cashup of chosen) cashup.group = group_id
    return group_id
  })
  analyticsDocuments.get('cash-up/export/pdf-report/store-tender-cash-up/:number', ({ store, params }) => {
    const group = storeCashupsOf(store).find(params.number)
    if (!group) throw refuse(404, `There is no store cash-up ${params.number}`)
    // Finds the tills by the number that closing the store wrote on them.
    const tills = cashupsOf(store).where({ group: group.group_id })
    return pdf([
      `${store.info.StoreName}: store cash-up ${group.group_id}`,
      `${group.date}, ${group.user}`,
      '',
      ...tills.map(
        ({ PC, User, CombinedDeclared, CombinedDiff }) =>
          `${PC}  ${User}  declared ${CombinedDeclared}  difference ${CombinedDiff}`,
      ),
    ])
  })
  franchiseLegacy.get('PDFReport/CashUp/:number/:db', ({ store, params }) => {
    const cashup = cashupsOf(store).find(params.number)
    if (!cashup) throw refuse(404, `There is no cash-up ${params.number}`)
    return pdf([
      `${store.info.StoreName}: cash-up ${cashup.CashupNum}`,
      `${cashup.Date}, ${cashup.PC}, ${cashup.User}`,
      '',
      `Declared ${cashup.CombinedDeclared}`,
      `Difference ${cashup.CombinedDiff}`,
    ])
  })

  // The filters add up, and one that is empty or left out excludes nothing.
  franchise.get('float/:db/search', ({ store, query }) =>
    floatsOf(store).rows.filter(
      ({ user, PC, Authorisedby, date }) =>
        (!query.user || user === query.user) &&
        (!query.pc || PC === query.pc) &&
        (!query.assignedBy || Authorisedby === query.assignedBy) &&
        isWithin(query, date),
    ),
  )
  franchise.put('float/:db', ({ store, body }) => {
    // Only the amount and the authoriser can change, and the body spells the amount `Float` while
    // the row has `float`. A falsy result is taken to mean that the id is unknown.
    if (!floatsOf(store).change(body.id, { float: body.Float, Authorisedby: body.Authorisedby }))
      throw refuse(404, `There is no float ${body.id}`)
    return { success: true }
  })

  loyaltyServices()

  function loyaltyServices() {
    // Success follows from the data being truthy, and the message is kept for failures. An empty
    // array is truthy, so a search without hits still succeeds.
    const answered = (data: unknown, message = '') => ({ success: Boolean(data), message: data ? '' : message, data })
    loyalty.get(':db/registered', ({ store }) =>
      answered(loyaltySettingsOf(store).rows[0], 'This store is not registered'),
    )
    loyalty.get(':db/settings', ({ store }) =>
      answered(loyaltySettingsOf(store).rows[0], 'This store is not registered'),
    )
    // Reading takes the first row but this writes to id 1, so a store's settings have to be the
    // row with that id.
    loyalty.put(':db/settings', ({ store, body }) =>
      answered(loyaltySettingsOf(store).change(1, body), 'This store is not registered'),
    )
    loyalty.post(':db/register/store', ({ store, body }) => answered(loyaltySettingsOf(store).add(body)))
    loyalty.get(':db/customer/seach', ({ store, query }) =>
      answered(
        loyaltyCustomersOf(store)
          .search(query.q ?? '', ['name', 'surname', 'contact', 'email', 'barcode'])
          .map((customer) => inCash(store, customer)),
      ),
    )
    loyalty.get(':db/customer/:barcode', ({ store, params }) => {
      const customer = loyaltyCustomersOf(store).find(params.barcode)
      // The `&&` hands an unknown card on as undefined, which becomes a failed answer before
      // `inCash` could read its balance.
      return answered(customer && inCash(store, customer), 'No customer has this card')
    })
    loyalty.post(':db/register/customer', ({ store, body }) => {
      // The barcode is what customers are looked up by, so a second customer with the same card
      // must not get in.
      if (loyaltyCustomersOf(store).find(body.barcode)) throw refuse(400, 'This card belongs to a customer already')
      // The zero comes after the spread, so a balance in the body can't set the opening points.
      return answered(loyaltyCustomersOf(store).add({ ...body, balance: 0 }))
    })
  }
}

const salesDump = (sales: SalesDay[]) =>
  spreadsheet(
    'sales-dump',
    ['Day', 'Sales', 'Cost'],
    sales.map(({ day, sales: sold, cost }) => [day, sold, cost]),
  )

/**
 * Works out the cash value for each answer and doesn't store it. A balance of 250 at a
 * `point_value` of 2 gives 250 * 2 / 100 = 5; without settings the value counts as 1 and gives
 * 2.5.
 */
function inCash(store: StoreData, customer: LoyaltyCustomer) {
  const { point_value = 1 } = loyaltySettingsOf(store).rows[0] ?? {}
  return { ...customer, pointsInCash: (customer.balance * point_value) / 100 }
}
