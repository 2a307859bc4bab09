/*
 * Checks which ticked invoices a store prints in bulk and which it leaves to others.
 */
import { expect, test } from 'vitest'
import { auditNumbersOf, countsByStore, leftToOthers } from './invoicePrinting'

/**
 * Number 7 stands in two stores, so only the key with the store tells them apart.
 */
const invoices = [
  { storeName: 'Ndola', TranactionID: '7' },
  { storeName: 'Kabwata', TranactionID: '7' },
  { TranactionID: '8' },
]

// Kabwata comes first because it was ticked first, though it is listed second.
test.each([
  ['a main store prints those of every store', 'The MAIN Shop', ['Kabwata#7', 'Ndola#7'], ['Kabwata>7', 'Ndola>7']],
  ['another store prints only its own', 'Ndola', ['Kabwata#7', 'Ndola#7'], ['Ndola>7']],
  ["a row that names no store is the current one's", 'Ndola', ['#8'], ['Ndola>8']],
  ['one that is no longer listed is left out', 'Ndola', ['Ndola#9'], []],
])('%s', (_case, store, ticked, sent) => expect(auditNumbersOf(invoices, ticked, store)).toEqual(sent))

// `#8` names no store, so it counts as Ndola's own.
test('those of other stores are left to them', () => {
  const ticked = ['Kabwata#7', 'Ndola#7', '#8']
  expect(countsByStore(leftToOthers(invoices, ticked, 'Ndola'))).toBe('1 of Kabwata')
  expect(leftToOthers(invoices, ticked, 'Main Shop')).toEqual([])
})
