/*
 * Pins the rules for capturing and listing what was spent: how the two amounts of a bill follow
 * each other, how rows add up by account, and when an entry raises the question whether it was
 * booked before. The tests work on plain values and need no demo store. The last one sets the
 * shared period, which `recordsQuery` falls back on.
 */
import { expect, it } from 'vitest'
import { period } from '@/core/values/period'
import type { SupplierListRow } from '@/store/purchasing/suppliers'
import { accountTotals } from './accountTotals'
import { bookedBefore } from './bookedBefore'
import { recordsQuery } from './requests'
import { amountsToSend, emptyVatPair, replacedTotal, withSupplier, withTyped, withVatSwitched } from './vatPair'

// The typed side is sent as text, just as it was typed, and the other is worked out and rounded:
// 10 / 1.16 gives 8.62, and 100.01 * 1.16 gives 116.01.
it.each([
  { typed: 'inclusive', amount: 116, rate: 0.16, sent: { inclusive: '116', exclusive: 100 } },
  { typed: 'inclusive', amount: 10, rate: 0.16, sent: { inclusive: '10', exclusive: 8.62 } },
  { typed: 'exclusive', amount: 100.01, rate: 0.16, sent: { inclusive: 116.01, exclusive: '100.01' } },
  { typed: 'exclusive', amount: 116, rate: 0, sent: { inclusive: 116, exclusive: '116' } },
] as const)('$amount typed as $typed at $rate', ({ typed, amount, rate, sent }) => {
  expect(amountsToSend(withTyped(emptyVatPair(), typed, amount, rate))).toEqual(sent)
})

it('keeps the typed total of a bill when its amount without VAT is typed too', () => {
  const total = withTyped(emptyVatPair(), 'inclusive', 250.45, 0.16)
  // Replays the typing of 215.91 one step at a time. 215 makes the total 249.4 on the way. 215.91
  // * 1.16 would round to 250.46, yet 250.45 / 1.16 rounds to 215.91, so the total that was typed
  // first comes back.
  const typeExclusive = (amounts: number[]) =>
    amounts.reduce((pair, amount) => withTyped(pair, 'exclusive', amount, 0.16), total).inclusive
  expect(typeExclusive([2, 21, 215, 215.9, 215.91])).toBe(250.45)
  expect(typeExclusive([2, 21, 215])).toBe(249.4)
})

it('names a typed total once the amount without VAT has replaced it', () => {
  const total = withTyped(emptyVatPair(), 'inclusive', 1160, 0.16)
  // 1,100 * 1.16 is 1,276, which no longer fits the typed 1,160. The pair remembers that total so
  // that it can be named.
  const partlyTaxed = withTyped(total, 'exclusive', 1100, 0.16)
  expect([partlyTaxed.inclusive, replacedTotal(partlyTaxed)]).toEqual([1276, 1160])
  for (const pair of [
    total,
    withTyped(total, 'exclusive', 1000, 0.16),
    withTyped(partlyTaxed, 'inclusive', 1200, 0.16),
    withTyped(emptyVatPair(), 'exclusive', 1100, 0.16),
  ])
    expect(replacedTotal(pair)).toBeUndefined()
})

it('sends one amount without VAT, whatever the hidden field holds', () => {
  const pair = withTyped(emptyVatPair(), 'inclusive', 250, 0.16)
  // The exclusive amount from before, 215.52, is still in the pair and must not be sent.
  expect(amountsToSend({ ...pair, hasVat: false })).toEqual({ inclusive: 250, exclusive: 250 })
})

it('leaves a bill without VAT, whichever supplier is chosen after the switch', () => {
  const supplier = (VAT?: string) => ({ SuppCode: 'S1', SupplierName: 'Zambeef', VAT }) as SupplierListRow
  const off = withVatSwitched(emptyVatPair(), false)
  // A switch turned off by hand outlasts the choice of a registered supplier. One turned on does
  // not hold against a supplier without VAT.
  expect(withSupplier(off, supplier('1')).hasVat).toBe(false)
  expect(withSupplier(withVatSwitched(off, true), supplier('0')).hasVat).toBe(false)
  // Nobody said so here: it followed from the supplier who was chosen by mistake.
  const unregistered = withSupplier(emptyVatPair(), supplier('0'))
  for (const next of [supplier('1'), supplier(), null]) expect(withSupplier(unregistered, next).hasVat).toBe(true)
})

it('adds up by account and currency: the largest first, equal ones as they came', () => {
  // `none` adds nothing but is counted, hence two rows for 4.5. A row without a symbol joins those
  // in K. Dollars are ranked by their bare number, without conversion.
  expect(
    accountTotals([
      { acc_name: 'Rent', amount: '15.5', symbol: '$' },
      { acc_name: '', amount: 20 },
      { acc_name: 'Rent', amount: 4.5, symbol: 'K' },
      { acc_name: 'Rent', amount: 'none' },
      { acc_name: 'Wages', amount: 21, symbol: 'K' },
    ]),
  ).toEqual([
    { name: 'Wages', total: 21, count: 1, symbol: 'K' },
    { name: 'Unknown Account', total: 20, count: 1, symbol: 'K' },
    { name: 'Rent', total: 15.5, count: 1, symbol: '$' },
    { name: 'Rent', total: 4.5, count: 2, symbol: 'K' },
  ])
})

const wages = { acc_name: 'Wages', reason: 'Casual work', amount: '150.00' }
/**
 * Together with `wages` this makes zero on the same account, so each rules out the other.
 */
const returned = { ...wages, reason: 'Returned: Casual work', amount: -150 }

it.each([
  { of: 'no entry', entries: [], isAsked: false },
  { of: 'the same entry', entries: [wages], isAsked: true },
  { of: 'another amount', entries: [{ ...wages, amount: 15 }], isAsked: false },
  { of: 'other words', entries: [{ ...wages, reason: 'Night guard' }], isAsked: false },
  { of: 'another account', entries: [{ ...wages, acc_name: 'Cleaning' }], isAsked: false },
  { of: 'one that went back', entries: [returned, wages], isAsked: false },
  { of: 'one that has another receipt', entries: [wages], others: 1, isAsked: false },
  { of: 'one of which nobody here knows the receipt', entries: [wages, wages], others: 1, isAsked: true },
])('asks whether a wage was booked before, in sight of $of: $isAsked', ({ entries, others, isAsked }) => {
  // The question comes only when more entries look alike than `others` accounts for: one against
  // one is silent, two against one asks.
  const listed = entries.map((row, ledgerID) => ({ ...row, ledgerID, date: '2026-03-01 10:00:00', user: 'Chanda' }))
  const doubt = bookedBefore(listed, [{ account: 'Wages', amount: 150, reason: 'Casual work' }], others)
  expect(doubt?.title).toBe(isAsked ? 'Booked before?' : undefined)
})

it.each([
  { dates: ['2025-03-01 10:05:00'], says: 'booked already (01/03/2025, 10:05, Chanda).\n' },
  {
    dates: ['2025-03-01 16:30:00', '2025-03-01 10:05:00'],
    says: 'booked already (01/03/2025, 16:30, Chanda). 2 such entries stand there.\n',
  },
  { dates: ['2025-03-01'], says: 'booked already (1 Mar 2025, Chanda).\n' },
  { dates: [''], user: '', says: 'booked already.\n' },
])('names an equal wage by what the service states: $says', ({ dates, user = 'Chanda', says }) => {
  // The later of two entries is named although it is listed first, because they are sorted by
  // date. An empty user stays empty, as the default only replaces a missing one.
  const listed = dates.map((date, ledgerID) => ({ ...wages, ledgerID, date, user }))
  expect(bookedBefore(listed, [{ account: 'Wages', amount: 150, reason: 'Casual work' }])?.text).toContain(says)
})

it('asks for the records of the shared period', () => {
  period.range = { from: '2026-03-01', to: '2026-03-08' }
  expect(recordsQuery()).toMatchObject({ from: '2026-03-01', to: '2026-03-08' })
})
