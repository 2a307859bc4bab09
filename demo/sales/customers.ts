/*
 * Registers the routes for account customers: saving, finding and recoding them, reading balances,
 * lists and statements, and taking or returning payments. One call to customersServices also
 * registers the routes for their documents, laybys, main debtors, proofs of payment, mobile
 * services and bulk invoices. The handlers read and change rows in the tables behind accountsOf,
 * which they share with those other services. Refusals are thrown before a handler has changed
 * anything. Screen and spreadsheet use the same searchCustomers and statement.
 */
import type { Demo } from '../demo.ts'
import { printout, spreadsheet } from '../printout.ts'
import { refuse, type Body } from '../serviceRoutes.ts'
import { booksOf } from '../finance/books.ts'
import { accountsOf, totalOf } from './customerAccounts.data.ts'
import { currenciesOf } from '../finance/currencies.data.ts'
import type { Customer } from './customers.data.ts'
import { cents, compared, daysOf } from '../world/figures.ts'
import type { StoreData } from '../world/world.ts'
import { bulkInvoiceServices } from '../fiscal/bulkInvoices.ts'
import { customerOf, nameOf, record, statement, statementColumns, type PeriodOf } from './customerRecords.ts'
import { creditNoteRows, invoiceRows, paymentRows, productsBought } from './customerRows.ts'
import { deliveryNoteServices } from './documents/deliveryNotes.ts'
import { invoiceServices } from './documents/invoices.ts'
import { laybysOf } from './laybys.data.ts'
import { laybyServices } from './laybys.ts'
import { mainDebtorServices, mainDebtorsOf } from './mainDebtors.ts'
import { receiveKwacha, receivePayment } from './payments/customerPayments.ts'
import { mobileServices } from './payments/mobileService.ts'
import { proofOfPaymentServices, proofsOf } from './payments/proofsOfPayment.ts'
import { quoteServices } from './documents/quotes.ts'

/** Account customers with their balances, payments and statements. */
export function customersServices(demo: Demo): void {
  const { backOffice, franchise, franchiseLegacy, onlineSales, printing, world } = demo
  invoiceServices(demo)
  quoteServices(demo)
  deliveryNoteServices(demo)
  laybyServices(demo)
  mainDebtorServices(demo)
  mobileServices(demo)
  proofOfPaymentServices(demo)
  bulkInvoiceServices(demo)

  /** Cairo Road keeps one customer's account for Kabwata too, so its lists hold that store's rows as well. */
  const ofAllStores = <Row>(store: StoreData, query: PeriodOf, list: (store: StoreData, query: PeriodOf) => Row[]) =>
    store.info.id === 1 && query.id === '1008'
      ? [store, world.storeOf('mulonga_kabwata')].flatMap((one) =>
          list(one, query).map((row) => ({ ...row, storeName: one.info.StoreName, storeDB: one.info.StoreDB })),
        )
      : list(store, query)

  onlineSales.put('debtor/:db/updateID', ({ store, body }) => changeCode(store, body.oldID, body.newID))
  // The second argument of keepersOf is truthy just for a new franchise customer, one sent without
  // an Id. The customer is saved with each keeper that comes back, and the reply is built from the
  // first saved row.
  onlineSales.post('debtor/:db', ({ store, body }) => {
    const [saved] = world.keepersOf(store, body.isFranchise && !body.Id).map((keeper) => saveCustomer(keeper, body))
    return record(store, saved!)
  })
  onlineSales.get('debtor/:db/:id', ({ store, params }) => record(store, customerOf(store, params.id)))
  franchise.post('debtor/:db/search', ({ store, body }) => searchCustomers(store, body))
  backOffice.get('debtor/:db/VerifyBalance', ({ store, query }) =>
    accountsOf(store).balance(customerOf(store, query.ID).Id),
  )
  backOffice.post('debtor/:db/getDebtorBalances', ({ store, body }) =>
    body.IDs.map((id: string) => ({ id, balance: accountsOf(store).balance(id) })),
  )
  // A balance is in its customer's own currency, so it is multiplied by that currency's Rate
  // before adding: 100 at a Rate of 25 adds 2500. A balance below 0 lowers the sum, and rounding
  // happens once, at the end.
  backOffice.get('debtor/:db/getTotalOwed', ({ store }) => {
    const accounts = accountsOf(store)
    return cents(
      accounts.customers.rows.reduce((sum, { Id }) => sum + accounts.balance(Id) * accounts.currencyOf(Id).Rate, 0),
    )
  })

  // In the merged case this store's rows come first and Kabwata's follow, without sorting them
  // together; the added storeName and storeDB tell them apart.
  backOffice.post('debtor/:db/invoices', ({ store, body }) => ofAllStores(store, body, invoiceRows))
  backOffice.post('debtor/:db/CreditNotes', ({ store, body }) => ofAllStores(store, body, creditNoteRows))
  backOffice.post('debtor/:db/Payments', ({ store, body }) => ofAllStores(store, body, paymentRows))
  backOffice.post('debtor/:db/getProductsBought', ({ store, body }) => productsBought(store, body))

  backOffice.post('debtor/:db/makePayment', ({ store, body }) => {
    const { debId, PayedAmount, Des, PaidFrom, datPay, User } = body
    // The negated test also refuses text such as 'abc': it becomes NaN, and NaN > 0 is false.
    if (!(Number(PayedAmount) > 0)) throw refuse(400, 'The amount must be above 0')
    const time = new Date().toTimeString().slice(0, 8)
    return receiveKwacha(store, {
      customer: customerOf(store, debId).Id,
      amount: Number(PayedAmount),
      description: Des,
      PaidFrom,
      Date: `${datPay} ${time}`,
      User,
      pc: 'Online',
    })
  })
  backOffice.post('Payments/:db/accountInvoicePayment', ({ store, body: { invoiceNumber, paidFrom, user } }) => {
    const accounts = accountsOf(store)
    const sale = accounts.sales.find(invoiceNumber)
    if (!sale?.customer) throw refuse(404, `There is no account invoice ${invoiceNumber}`)
    // Credit notes have totals below 0, so adding them to the sale gives what is still open: 500
    // invoiced and 200 credited leaves 300.
    const left = [sale, ...accounts.creditNotesOf(sale)].reduce((sum, { items }) => sum + totalOf(items), 0)
    if (accounts.payments.where({ invoice: sale.InvNum }).length)
      throw refuse(400, `Invoice ${sale.InvNum} was paid already`)
    if (cents(left) <= 0) throw refuse(400, `Nothing is left to pay on invoice ${sale.InvNum}`)
    return receivePayment(store, {
      customer: sale.customer,
      invoice: sale.InvNum,
      amount: cents(left),
      description: `Invoice ${invoiceNumber}`,
      PaidFrom: paidFrom,
      User: user,
      pc: 'Online',
    })
  })
  backOffice.post('Payments/:db/returnAccountPayment', ({ store, body }) => {
    // The removed row is still needed after it has left the table, because its groupID says which
    // book entries to reverse. A payment without a groupID leaves the books alone.
    const payment = accountsOf(store).payments.remove(body.id)
    if (!payment) throw refuse(404, `There is no payment ${body.id}`)
    if (payment.groupID) booksOf(store).reverse(payment.groupID, body.user)
    return { success: true }
  })

  printing.get('debtor/:db/openPayment', ({ store, query }) => {
    const payment = accountsOf(store).payments.find(query.PaymentID)
    if (!payment) throw refuse(404, `There is no payment ${query.PaymentID}`)
    const customer = customerOf(store, payment.customer)
    return printout(store.info, `Receipt ${payment.id}`, [
      ['Received from', nameOf(customer)],
      ['Currency', accountsOf(store).currencyOf(customer.Id).Name],
      ['Amount', payment.amount],
      ['For', payment.description],
      ['Into', payment.PaidFrom],
      ['Date', payment.Date],
      ['Received by', payment.User],
      ['Balance', accountsOf(store).balance(customer.Id)],
    ])
  })
  printing.get('debtor/:db/getMinistatement', ({ store, query }) => {
    const customer = customerOf(store, query.id)
    return printout(
      store.info,
      `Statement of ${nameOf(customer)}`,
      [
        ['Account', customer.Id],
        ['Currency', accountsOf(store).currencyOf(customer.Id).Name],
        ...daysOf(query),
        ['Printed by', query.User],
      ],
      statementColumns,
      statement(store, query),
    )
  })
  franchiseLegacy.get('account/exportStatement/:id/:db', ({ store, params, query }) =>
    spreadsheet(`statement_${params.id}`, statementColumns, statement(store, { ...query, id: params.id })),
  )
  franchiseLegacy.get('account/exportCustomerList/:db', ({ store, query }) => {
    // Query values are text, and the text 'false' would count as true in searchCustomers, so the
    // flags become real booleans first. A missing flag ends as false.
    const flags = Object.fromEntries(
      ['isCash', 'archived', 'onlyWithBalances'].map((name) => [name, query[name] === 'true']),
    )
    const rows = searchCustomers(store, { ...query, ...flags, name: query.Name })
    return spreadsheet(
      'customers',
      ['ID', 'Name', 'TPIN', 'Contact', 'Balance', 'Currency'],
      rows.map((row) => [row.Id, nameOf(row), row.vat, row.CellNumber, row.Balance, row.Symbol]),
    )
  })
}

/**
 * Updates the customer with the given Id or adds a new one. Balance and Symbol are dropped because
 * record supplies them on reading, and isFranchise because it matters just to the route that
 * chooses the stores.
 */
export function saveCustomer(
  store: StoreData,
  { Balance: _balance, Symbol: _symbol, Currency, isFranchise: _isFranchise, ...fields }: Body,
): Customer {
  const { customers } = accountsOf(store)
  // Currency may come as an object with an id or as the bare id; one that is not found becomes
  // currency 1.
  const currency = currenciesOf(store).find(Currency?.id ?? Currency)?.id ?? 1
  const known = fields.Id && customers.find(fields.Id)
  // The stored row itself is changed: sent fields replace the old values and the others stay,
  // except currency, which is set on each save. An update returns here, before the name check.
  if (known) return Object.assign(known, fields, { currency })
  if (!fields.Name?.trim()) throw refuse(400, 'Customer name is required')
  const blank = {
    Surname: '',
    vat: '',
    CellNumber: '',
    Email: '',
    Adress1: '',
    Area: '',
    country: 'ZM',
    isCash: false,
    DiscountType: 'Normal',
    DiscountAmount: 0,
    CreditLimiit: 0,
    Archive: false,
    blocked: false,
    note: '',
    lpo: '',
    broughtForward: 0,
  }
  // Sent fields go over the blanks, which give searchCustomers text to look through in vat and
  // CellNumber when the form left them out. An Id that was sent but not found becomes the new
  // customer's code.
  return customers.add({ ...blank, ...fields, currency, Id: fields.Id || String(customers.nextId()) })
}

/**
 * Gives a customer a new code and carries it into the rows that point to the old one. Both checks
 * stand before the first change, so a refusal leaves the links intact. Sending the present code as
 * newID is refused as taken.
 */
function changeCode(store: StoreData, oldID: string, newID: string) {
  const accounts = accountsOf(store)
  const customer = accounts.customers.find(oldID)
  if (!customer) throw refuse(404, `There is no customer ${oldID}`)
  if (accounts.customers.find(newID)) throw refuse(400, `The code ${newID} is taken`)
  for (const debtor of mainDebtorsOf(store).rows)
    debtor.members = debtor.members.map((id) => (id === oldID ? newID : id))
  for (const linked of laybysOf(store).customers.where({ debtorId: oldID })) linked.debtorId = newID
  for (const proof of proofsOf(store).where({ customer: oldID })) proof.customer = newID
  customer.Id = newID
  const documents = [accounts.sales, accounts.payments, accounts.quotes, accounts.deliveryNotes].flatMap(
    ({ rows }): { customer: string | null }[] => rows,
  )
  for (const document of documents) if (document.customer === oldID) document.customer = newID
  return { success: true }
}

/**
 * isCash and onlyWithBalances narrow the list when set, while archived picks one side: unset shows
 * just the customers that are not archived. record adds the Balance, so the balance filter and the
 * sort have to follow it. The limit cuts last, and 0 or none returns all rows.
 */
function searchCustomers(
  store: StoreData,
  { name = '', tpin = '', contact = '', isCash, onlyWithBalances, archived, limit, Limit, orderBy = 'Name asc' }: Body,
) {
  // 'Balance desc' splits into field and direction, and a direction other than desc sorts upwards.
  // The caller's ID is the row's Id.
  const [field = 'Name', direction] = String(orderBy).split(' ')
  const key = field === 'ID' ? 'Id' : field
  return accountsOf(store)
    .customers.search(name, ['Name', 'Surname', 'Id'])
    .filter(
      (row) =>
        row.vat.includes(tpin) &&
        row.CellNumber.includes(contact) &&
        row.Archive === Boolean(archived) &&
        (!isCash || row.isCash),
    )
    .map((row) => record(store, row))
    .filter(({ Balance }) => !onlyWithBalances || Balance > 0)
    .sort((one, other) => compared(one[key as 'Name'], other[key as 'Name']) * (direction === 'desc' ? -1 : 1))
    .slice(0, Number(Limit ?? limit) || undefined)
}
