import { expect, it } from 'vitest'
import { categoryChoices, categoryNames, draftOf, idsIn, problemOf, templateTime } from './template'

it.each([
  [{ name: '', categoryIds: [] }, 'Name is required'],
  [{ categoryIds: [], franchiseGroupId: null }, 'No category'],
  [{ franchiseGroupId: null }, 'Franchise Group ID is required'],
  [{ syncItemSettings: false, autoSync: true }, 'Select at least one sync option'],
  [{}, ''],
])('a template with %j: "%s"', (change, problem) => {
  const draft = { ...draftOf(), name: 'Dairy', categoryIds: ['1'], franchiseGroupId: 2, ...change }
  expect(problemOf(draft, 'No category')).toBe(problem)
})

it('reads and names categories', () => {
  expect(idsIn(' 12, ,37,')).toEqual(['12', '37'])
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
  expect(templateTime('2025-01-05 09:07:00')).toMatch(/^Jan 05, 2025, 09:07\sAM$/)
  expect(templateTime('soon')).toBe('soon')
})
