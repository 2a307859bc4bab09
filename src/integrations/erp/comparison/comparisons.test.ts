/*
 * Pins down how each ERP system's records are chosen, read into rows and searched for. The same
 * small lists run through every system's settings, so a changed flag in the comparison tables
 * shows up as a different row here.
 */
import { expect, it } from 'vitest'
import {
  adapterQuery,
  comparedRows,
  creditLimitText,
  customerComparisons,
  getNormalizedLimit,
  itemComparisons,
} from './comparisons'

it.each([
  ['sap', 'all', ['both', 'theirs']],
  ['sap', 'erp', ['both', 'theirs']],
  ['sap', 'local', ['ours']],
  ['sage', 'all', ['both', 'ours']],
  ['sage', 'erp', ['both']],
  ['sage300', 'local', ['ours']],
] as const)('the items of %s, with the source %s, are %j', (system, source, codes) => {
  const rows = comparedRows(itemComparisons[system], {
    source,
    found: [{ PLU: 'both' }, { PLU: 'ours' }],
    cached: [{ itemCode: 'both' }, { itemCode: 'theirs' }],
    // Says yes to "theirs" as well, which is why SAP keeps it under "erp".
    isInErp: ({ itemCode }) => itemCode !== 'ours',
  })
  expect(rows.map(({ itemCode }) => itemCode)).toEqual(codes)
})

it.each([
  ['sap', 'all', 1],
  ['sage', 'erp', 0],
  ['sage300', 'erp', 1],
] as const)('without a list of its own, %s with the source %s shows %i of our customers', (system, source, count) => {
  // With nothing cached, all three fall back to the one found record; only Sage then filters it
  // away, as Sage 300 awaits a search.
  const sides = { source, found: [{ Id: 1 }], cached: [], isInErp: () => false }
  expect(comparedRows(customerComparisons[system], sides)).toHaveLength(count)
})

it('takes a 0 as a value, and a credit limit before the balance', () => {
  expect(itemComparisons.sage300.toRow({ itemNumber: 'A', qty: 0, onHand: 5 }).qty).toBe(0)
  expect(
    customerComparisons.sage300.toRow({ Id: 7, Name: 'Ana', Surname: 'Phiri', CreditLimiit: 0, Balance: 90 }),
  ).toEqual({
    cardCode: '7',
    name: 'Ana Phiri',
    contact: 'Phiri',
    phone: '',
    creditLimit: 0,
  })
  expect(['none', '1,250.5'].map(creditLimitText)).toEqual(['-', '1,250.50'])
})

it('asks the adapter with quotes doubled and a whole limit', () => {
  expect(adapterQuery('description', "Men's 'XL'", 12)).toEqual({
    $top: 12,
    $filter: "substringof('Men''s ''XL''', description)",
  })
  // toEqual passes over a $filter that is undefined.
  expect(adapterQuery('customerName', '')).toEqual({ $top: 50 })
  // 12.7 is cut to 12, not rounded; whatever isn't above zero becomes 50.
  expect([null, 0, -3, 'x', 12.7].map(getNormalizedLimit)).toEqual([50, 50, 50, 50, 12])
})
