/*
 * Registers the routes that list, add and change a store's currencies and payment methods, and
 * keeps the books in step with them. A new payment method gets an account of its own for its
 * takings. Saving a currency carries a new name over to the accounts that use it, and a new rate
 * is posted as a gain or loss on the money held in it.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { booksOf } from './books.ts'
import { currenciesOf, paymentMethodsOf, type Currency } from './currencies.data.ts'
import { cents } from '../world/figures.ts'
import type { StoreData } from '../world/world.ts'

/** What a store is paid in, and how. */
export function currencyServices({ backOffice, franchise, world }: Demo): void {
  backOffice.get('currency/:db/getAll', ({ store }) => currenciesOf(store).rows)
  franchise.get('currency/:db/getBaseCurrency', ({ store }) => currenciesOf(store).rows.find(({ Base }) => Base))
  backOffice.post('currency/:db', ({ store, body }) => saveCurrency(store, body))
  // The id of the path is spread last, so it wins over one in the body.
  backOffice.put('currency/:db/:id', ({ store, params, body }) =>
    saveCurrency(store, { ...body, id: Number(params.id) }),
  )

  franchise.get('payment_options/:db/getAll', ({ store }) => paymentMethodsOf(store).rows)
  franchise.post('payment_options/:db', ({ store, body }) => {
    const name = body.name?.trim()
    if (!name) throw refuse(400, 'Please name the payment method')
    // Case and outer blanks do not count, and inactive methods do: " gift voucher " clashes with
    // Gift Voucher.
    if (paymentMethodsOf(store).rows.some((method) => method.name.toLowerCase() === name.toLowerCase()))
      throw refuse(400, `There is a payment method called ${name} already`)
    // The currency may arrive as an object with an id, as a bare id or as a name; if none fits,
    // the first currency is taken.
    const wanted = typeof body.currency === 'object' ? body.currency?.id : body.currency
    const currency =
      currenciesOf(store).rows.find(({ id, Name }) => id === wanted || Name === wanted) ?? currenciesOf(store).rows[0]!
    // Added before the method, which needs the new account's id.
    const account = booksOf(store).accounts.add({
      name,
      type: 'Asset',
      kind: 'CASH',
      currency: currency.Name,
      isDefault: false,
      archived: false,
      user: body.user,
    })
    return paymentMethodsOf(store).add({
      name,
      Name: name,
      CurrencyName: currency.Name,
      CurrencySymbol: currency.Symbol,
      active: true,
      chartofaccount: account.id,
    })
  })
  // The pattern with `:id` further down fits this path as well, with "deactivate" as the id, so
  // mind the order of the two.
  franchise.put('payment_options/:db/deactivate', ({ store, body }) =>
    changeMethod(store, body.id, { active: body.active }),
  )
  franchise.put('payment_options/:db/:id', ({ store, params, body }) => changeMethod(store, params.id, body))
  // The path names no store, so `db` comes in the body and is split off to keep it out of the
  // saved fields.
  backOffice.post('api/payment_options/:id', ({ params, body: { db, ...fields } }) =>
    changeMethod(world.storeOf(db), params.id, fields),
  )
}

/** There is one base currency: its rate is 1, and it takes the place of the last one. */
function saveCurrency(store: StoreData, currency: Partial<Currency>): Currency {
  const currencies = currenciesOf(store)
  if (!currency.Name?.trim()) throw refuse(400, 'Please name the currency')
  // A copy, so that the old name and rate survive the change below. For a new currency it is
  // empty.
  const before = { ...currencies.find(currency.id) }
  if (currency.Base) for (const other of currencies.rows) other.Base = false
  // The base currency gets rate 1 whatever was sent; for others a missing, zero or unreadable rate
  // becomes 1.
  const fields = { ...currency, Rate: currency.Base ? 1 : Number(currency.Rate) || 1 }
  const saved = currency.id ? currencies.change(currency.id, fields) : currencies.add({ code: '', ...fields })
  if (!saved) throw refuse(404, `There is no currency ${currency.id}`)
  // Accounts know their currency by name. This has to run before `revalue`, which looks for them
  // under the new name.
  for (const account of booksOf(store).accounts.rows)
    if (account.currency === before.Name) account.currency = saved.Name
  if (before.Rate && !before.Base && !saved.Base) revalue(store, saved, before.Rate)
  return saved
}

/** The books are in the store's own currency. 900 dollars in a safe stay 900 dollars at another rate. */
function revalue(store: StoreData, { Name, Rate }: Currency, before: number): void {
  const books = booksOf(store)
  for (const { id, name } of books.accounts.rows.filter(({ kind, currency }) => kind && currency === Name)) {
    // Balances are in base currency, so they scale with the rate: 158,400 at 26.4 is 6000 dollars;
    // at 27.5 the gain is 6600, making 165,000.
    const gain = cents(books.totals(id).balance * (Rate / before - 1))
    // `post` takes only amounts above 0, so the sign becomes the direction. With no gain or loss,
    // nothing is posted.
    const journal = { amount: Math.abs(gain), reason: `New rate of ${Name}: ${Rate}`, user: 'Admin' }
    if (gain > 0) books.post({ from: 'Other Income', to: name, ...journal })
    if (gain < 0) books.post({ from: name, to: 'Other Income', ...journal })
  }
}

function changeMethod(store: StoreData, id: unknown, fields: object) {
  const method = paymentMethodsOf(store).change(id, fields)
  if (!method) throw refuse(404, `There is no payment method ${id}`)
  return method
}
