/*
 * Checks how a supplier record is prepared for saving and how its balance is coloured. The saving
 * tests go through one helper, which lays the fields under test over a minimal supplier and offers
 * two currencies with kwacha as the base.
 */
import { expect, test } from 'vitest'
import type { CurrencyRecord } from '@/core/storage/records'
import { owedTone, readyToSave } from './supplierRecord'

const kwacha: CurrencyRecord = { id: 1, Name: 'Kwacha', Symbol: 'K', Rate: 1, Base: true }
const dollar: CurrencyRecord = { id: 2, Name: 'Dollar', Symbol: '$', Rate: 26, Base: false }
const saved = (fields: object) =>
  readyToSave({ SuppCode: 'S1', SupplierName: 'Mill', ...fields }, [kwacha, dollar], kwacha)

test.each([
  ['0', false],
  [0, false],
  ['', false],
  [undefined, false],
  ['1', true],
  [true, true],
])('VAT %j is saved as %s in both fields', (VAT, isRegistered) => {
  // Vat_Reg goes in as the opposite of what is expected, so the test fails if the old value is
  // passed through instead of being derived from VAT.
  expect(saved({ VAT, Vat_Reg: !isRegistered })).toMatchObject({ VAT: isRegistered, Vat_Reg: isRegistered })
})

// Id 9 matches neither currency and must come back as 9, not as kwacha.
test.each([
  ['a listed one as its record', 2, dollar],
  ['an id that came as text', '2', dollar],
  ['none as the base currency', undefined, kwacha],
  ['an unlisted one as it came', 9, 9],
])('currencies are saved: %s', (_case, currency, sent) => expect(saved({ currency }).currency).toEqual(sent))

test('fields that the form does not know go back unchanged', () => {
  expect(saved({ Layby: 'no', Id: 7 })).toMatchObject({ Layby: 'no', Id: 7 })
})

// A positive balance, such as 12, is money owed to the supplier; -12 means too much was paid.
test('a balance is coloured by who owes whom', () => {
  expect([0, 12, -12].map((Balance) => owedTone({ Balance }))).toEqual(['good', 'bad', 'alert'])
})
