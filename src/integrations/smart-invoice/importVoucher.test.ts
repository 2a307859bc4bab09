/*
 * Checks how the lines of an import declaration become receivable lines, when a missing cost holds
 * them back, and which currencies differ from the supplier's. The functions take all they need as
 * arguments, so plain objects do and no demo back office is started.
 */
import { expect, test } from 'vitest'
import { importProblem, otherCurrencies, voucherLines } from './importVoucher'

test('only linked lines are received, at a cost that is neither converted nor rounded', () => {
  const line = { itemNm: 'BASINS', invcFcurCd: 'USD', item: { PLU: '7', Description: 'Basin' } }
  const lines = voucherLines([
    { ...line, itemSeq: 1, qty: '4', invcFcurAmt: '150' },
    { ...line, itemSeq: 2, qty: 1, invcFcurAmt: 9, item: null },
    { ...line, itemSeq: 3, qty: 3, invcFcurAmt: 10 },
  ])
  // 150 / 4 gives 37.5, and 10 / 3 stays unrounded. The second line has no item and drops out, yet
  // the third keeps its `itemSeq`.
  expect(lines).toEqual([
    { PLU: '7', Description: 'Basin', itemSeq: 1, receivedQty: 4, lineCost: 150, unitCost: 37.5 },
    { PLU: '7', Description: 'Basin', itemSeq: 3, receivedQty: 3, lineCost: 10, unitCost: 10 / 3 },
  ])
})

test.each([
  ['150', undefined],
  [0, undefined],
  [null, 'The import names no cost for BASINS, so it would be received for nothing.'],
  ['', 'The import names no cost for BASINS, so it would be received for nothing.'],
])('a linked line that costs %j: %s', (invcFcurAmt, problem) => {
  const item = { PLU: '7', Description: 'Basin' }
  const line = { itemSeq: 1, itemNm: 'BASINS', qty: 4, invcFcurAmt, invcFcurCd: 'USD', item }
  // Has no cost either, and comes first: only linked lines may be blamed for that.
  const unlinked = { ...line, invcFcurAmt: null, item: null }
  expect(importProblem([unlinked, line])).toBe(problem)
  expect(importProblem([unlinked])).toBe('Not item has been selected')
})

// A code without a currency record, here CNY, has no symbol to agree with, so it counts as
// different.
test.each([
  [['USD', 'USD'], '$', []],
  [['USD', 'ZMW', 'USD'], 'K', ['USD']],
  [['CNY'], 'K', ['CNY']],
])('of %j, a supplier paid in %s differs from %j', (codes, symbol, others) => {
  const currencies = [
    { code: 'ZMW', Symbol: 'K' },
    { code: 'USD', Symbol: '$' },
  ]
  expect(
    otherCurrencies(
      codes.map((invcFcurCd) => ({ invcFcurCd })),
      symbol,
      currencies,
    ),
  ).toEqual(others)
})
