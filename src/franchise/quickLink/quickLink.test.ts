/*
 * Checks the category choices, the store marks and the case links of the quick link screen's
 * helpers.
 */
import { expect, it } from 'vitest'
import { caseLinksOf, caseWithoutQuantity, categoryOptions, linkChips, noCategories } from './quickLink'

it('offers the categories under the chosen ones', () => {
  const paths = ['food', 'Food / Tins / Fish', 'Food / Dry', 'Pets / Tins / Cat']
  expect(categoryOptions(paths, { ...noCategories, categoryMain: 'Food', categorySub: 'Tins' })).toEqual({
    mains: ['Food', 'Pets', 'food'],
    subs: ['Dry', 'Tins'],
    sub2s: ['Cat', 'Fish'],
  })
})

it.each([
  [
    ['Kabwata Mall', 'Ndola'],
    ['KAB', 'NDO', 'X99'],
  ],
  [
    ['Best Buys Kabwata', 'Best Buys Ndola'],
    ['KAB', 'NDO', 'X99'],
  ],
  [
    ['Best Buys Kabwata', 'Best Buys Ndola', 'Cold Room'],
    ['KAB', 'NDO', 'COL', 'X99'],
  ],
])('marks %j as %j', (names, marks) => {
  // "Best Buys " is cut where another name shares it, and "Cold Room" shares nothing, so it keeps
  // COL. The unknown store x9900 is marked by its id.
  const branches = names.map((storeName, storeId) => ({
    storeId,
    storeName,
    isLinked: false,
    isMain: false,
  }))
  const linked = Object.fromEntries([...names.keys(), 'x9900'].map((id) => [id, true]))
  expect(linkChips(linked, branches).map((chip) => chip.storeShortName)).toEqual(marks)
})

it('marks no branch as linked for a flag that says "0"', () => {
  // The string "0" is truthy in JavaScript, so a plain truth test would show store 1 as linked.
  const flags = { 1: '0', 2: '1' } as unknown as Record<string, boolean>
  expect(linkChips(flags, []).map(({ isLinked }) => isLinked)).toEqual([false, true])
})

const rows = [
  { itemPlu: '1', itemType: 'OfCase', caseQty: 24 },
  { itemPlu: '1', itemType: 'OfCase', caseQty: 12 },
  { itemPlu: '2', itemType: 'CaseItem' },
  { itemPlu: '3', itemType: 'OfCase', caseQty: 0 },
]

// Item 1 has two rows and the later, with 12, wins until 6 is typed; the 5 typed for item 3 is
// dropped because it isn't selected.
it('sends the cases of selected items only, with their quantities as typed', () => {
  expect(caseLinksOf(rows, ['1', '2'], { 3: 5 })).toEqual({ 1: rows[1], 2: rows[2] })
  expect(caseLinksOf(rows, ['1'], { 1: 6 })).toEqual({ 1: { ...rows[1], caseQty: 6 } })
})

// Item 2 has no quantity either but isn't an `OfCase` row, so it passes; a typed null clears the
// 12 of item 1.
it.each([
  [['1', '2'], {}, undefined],
  [['1'], { 1: null }, '1'],
  [['3'], {}, '3'],
])('of %j with %j the case without a quantity is %s', (itemIds, typed, plu) => {
  expect(caseWithoutQuantity(caseLinksOf(rows, itemIds, typed))?.itemPlu).toBe(plu)
})
