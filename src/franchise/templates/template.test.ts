/*
 * Checks the template form's helpers and the matching of stores to the template service's rows.
 * The drafts start from `draftOf` and change only what a case is about, so the cases also depend
 * on its defaults.
 */
import { expect, it } from 'vitest'
import { targetStores } from './runs/targetStores'
import { categoryChoices, categoryNames, draftOf, problemOf, templateTime } from './template'

// The first two cases break two rules at once, which pins the order of the checks. `autoSync`
// alone doesn't count as a sync option.
it.each([
  [{ name: '', categoryIds: [] }, 'Name is required'],
  [{ categoryIds: [], franchiseGroupId: null }, 'At least one category must be selected'],
  [{ franchiseGroupId: null }, 'Franchise Group ID is required'],
  [{ syncItemSettings: false, autoSync: true }, 'Select at least one sync option'],
  [{}, ''],
])('a template with %j: "%s"', (change, problem) => {
  // `change` is spread last, so it undoes a part of an otherwise valid draft.
  const draft = { ...draftOf(), name: 'Dairy', categoryIds: ['1'], franchiseGroupId: 2, ...change }
  expect(problemOf(draft)).toBe(problem)
})

it('reads and names categories', () => {
  // An empty `categories` falls back to the ids, just as a missing one does.
  expect(categoryNames({ categories: [], categoryIds: [12] })).toEqual(['Category #12'])
  const tree = [
    { categoryId: 1, name: 'A', children: [{ categoryId: 2, name: 'B', children: [{ categoryId: 3, name: 'C' }] }] },
  ]
  expect(categoryChoices(tree).map(({ title, value }) => `${value} ${title}`)).toEqual([
    '1 A',
    '2 A / B',
    '3 A / B / C',
  ])
})

it('writes times in US English, and leaves what is none', () => {
  // The `\s` also accepts the narrow no-break space that some runtimes put before AM.
  expect(templateTime('2025-01-05 09:07:00')).toMatch(/^Jan 05, 2025, 09:07\sAM$/)
  expect(templateTime('soon')).toBe('soon')
})

it.each([
  ['the sign-in', { id: 2, CustomerID: 4102, StoreName: 'Kabwata', StoreDB: 'kabwata' }],
  ['head office', { id: 4102, storeName: 'Kabwata', database: 'kabwata' }],
])('names a store from %s as the template service does', (_, store) => {
  // The database links the two records, as their ids differ: 2 or 4102 against B-7.
  const row = { storeId: 'B-7', storeName: 'Kabwata', storeDB: 'kabwata', isMainStore: false }
  expect(targetStores([store], [row])).toMatchObject([{ title: 'Kabwata', value: 'B-7' }])
  expect(targetStores([{ ...store, archived: 1 }], [row])).toMatchObject([{ title: 'Kabwata (Archived)' }])
  // Without a matching row the store keeps its own id.
  expect(targetStores([store], [{ ...row, storeDB: 'other' }])).toMatchObject([{ value: store.id }])
})
