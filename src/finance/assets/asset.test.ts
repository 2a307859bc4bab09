/*
 * Checks how a captured purchase becomes the record that is sent: which fields drop out, when a
 * date is filled in, and how the cost price follows from the amounts.
 */
import { expect, it } from 'vitest'
import { assetToSend, costPriceOf, emptyAsset } from './asset'

const amounts = { inclusive: 116, exclusive: 100, typed: 'inclusive', hasVat: false } as const
const asset = { ...emptyAsset(false), amounts, category: 'Vans', reason: 'Van', date: '2026-03-05T14:07' }

it('leaves out what is empty, but not 0 and false', () => {
  // Strict equality also fails on a key that is present but undefined, so the empty supplier,
  // account and numbers must be gone altogether. Without VAT both amounts are 116, and the 100 is
  // not used.
  expect(assetToSend({ ...asset, costPrice: 0 }, { isBrief: false, pc: 'Office' })).toStrictEqual({
    description: 'Van',
    reason: 'Van',
    dateOfPurchase: '2026-03-05T14:07',
    costPrice: 0,
    assetChart: 'Vans',
    exclAmout: 116,
    inclAmount: 116,
    hasVat: false,
    pc: 'Office',
  })
})

it('begins without a purchase date, but for the brief form', () => {
  expect([emptyAsset(false).date, emptyAsset(true).date]).toEqual(['', expect.stringMatching(/^\d{4}-/)])
})

it('costs what was paid without the VAT that is claimed back, unless a price is typed', () => {
  const bought = { ...asset, amounts: { ...amounts, inclusive: 11600.5, exclusive: 10000.43 } }
  const withVat = { ...bought, amounts: { ...bought.amounts, hasVat: true } }
  const typed = [{ costPrice: 9000 }, { costPrice: null }].map((price) => ({ ...withVat, ...price }))
  // Without VAT 11600.5 rounds up to 11601; with it 10000.43 becomes 10000. The null stays null,
  // since only undefined means that no price was typed.
  expect([emptyAsset(false), bought, withVat, ...typed].map(costPriceOf)).toEqual([0, 11601, 10000, 9000, null])
})

it('makes up no cost price for the brief form', () => {
  const record = assetToSend(asset, { isBrief: true, pc: 'Office' })
  expect(record).not.toHaveProperty('costPrice')
  expect(record.dateOfPurchase).toBe('2026-03-05 14:07:00')
})
