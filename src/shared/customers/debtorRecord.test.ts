/*
 * Checks two readings of a customer's currency that differ on purpose. `currencyOfDebtor` has to
 * end with one to show amounts in, so it falls back to the base currency, while `editableRecord`
 * sends back only what the record itself says.
 */
import { expect, test } from 'vitest'
import type { CurrencyRecord } from '@/core/storage/records'
import type { DebtorRecord } from '@/store/sales/debtors'
import { currencyOfDebtor, editableRecord } from './debtorRecord'

const kwacha: CurrencyRecord = { id: 1, Name: 'Kwacha', Symbol: 'K', Rate: 1, Base: true }
const dollar: CurrencyRecord = { id: 2, Name: 'US Dollar', Symbol: '$', Rate: 26, Base: false }
const currencies = [kwacha, dollar]
const namedDollar = { Name: 'Dollar', Symbol: '$' }
/**
 * Without a symbol the object doesn't count as a whole currency, so it is looked up by its id.
 */
const onlyId = { id: 2 } as CurrencyRecord

test.each<[string, Partial<DebtorRecord>, string, object]>([
  ['a whole record, with its own rate', { Currency: { ...dollar, Rate: 20 } }, 'K', { ...dollar, Rate: 20 }],
  ["a record without a rate, at the store's", { Currency: namedDollar }, '', { ...namedDollar, Rate: 26 }],
  [
    "a record without a name, under the store's",
    { Currency: { Symbol: '$', Rate: 20 } as never },
    '',
    { Name: 'US Dollar', Symbol: '$', Rate: 20 },
  ],
  ['a record with only an id', { Currency: onlyId }, '', dollar],
  ['an id', { Currency: 2, Symbol: 'K' }, '', dollar],
  ['a name in any case', { Currency: ' us dollar ' }, '', dollar],
  ['a symbol', { Currency: '$' }, '', dollar],
  ["the record's symbol before the list's", { Symbol: '$' }, 'K', dollar],
  ['a symbol that the store lacks', { Currency: 9, Symbol: '€' }, '', { Symbol: '€', Name: '€' }],
  ["the list's symbol", {}, ' $ ', dollar],
  ['nothing', { Currency: null }, '', kwacha],
])('the currency is found by %s', (_case, debtor, listedSymbol, currency) => {
  // `toEqual` passes over undefined properties, which the € row relies on: no listed currency has
  // that symbol, so its `Rate` is undefined.
  expect(currencyOfDebtor(debtor, currencies, kwacha, listedSymbol)).toEqual(currency)
})

// An unknown 9 goes back as 9 although the symbol K would find the kwacha: the symbol is only
// asked when `Currency` is empty. With neither, null is sent and not the base currency.
test.each([
  [2, 'K', dollar],
  [9, 'K', 9],
  ['Euro', 'K', 'Euro'],
  [undefined, '$', dollar],
  ['', '€', { Symbol: '€', Name: '€' }],
  [undefined, '', null],
])('currency %j with the symbol "%s" is saved as its own, never as one that stands in', (Currency, Symbol, sent) => {
  expect(editableRecord('7', { Name: 'Mill', Currency, Symbol }, currencies).Currency).toEqual(sent)
})

test('an update holds its nineteen fields, flags as they are meant, and no balance', () => {
  const flags = { isCash: 1, Archive: '0', blocked: '0', isFranchise: '1' }
  // The text '0' is truthy in JavaScript, so passing these flags on as they are would archive and
  // block the customer.
  const stored = { Name: 'Mill', Email: 'null', CreditLimiit: 5000, Balance: 50, ...flags } as unknown as DebtorRecord
  const sent = editableRecord('7', stored, currencies)
  // The round trip through JSON drops undefined properties, so the count is of fields that really
  // reach the service.
  expect(Object.keys(JSON.parse(JSON.stringify(sent)))).toHaveLength(19)
  expect(sent).toMatchObject({ Id: '7', Email: '', CreditLimiit: 5000, DiscountAmount: 0 })
  expect(sent).toMatchObject({ isCash: true, Archive: false, blocked: false, isFranchise: true })
  expect(sent).not.toHaveProperty('Balance')
})
