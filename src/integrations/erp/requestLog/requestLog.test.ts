/*
 * Checks how replies of different shapes become one page form, and how status codes become tones.
 * The second page of 20 is asked for throughout.
 */
import { expect, it } from 'vitest'
import { pageOf, statusTone } from './requestLog'

const entries = (count: number) => Array.from({ length: count }, () => ({ method: 'GET' }))

// Without a total, 3 pages of 20 count as 60. A bare list is page 1, whichever page was asked for,
// and its size grows to its 27 entries.
it.each([
  ['a page', { content: entries(20), totalPages: 3, totalElements: 41, number: 0 }, { number: 1, size: 20, total: 41 }],
  ['a page without its number', { content: entries(20), totalPages: 3 }, { number: 2, size: 20, total: 60 }],
  ['a bare list', entries(27), { number: 1, size: 27, total: 27 }],
  ['nothing', '', { entries: [], total: 0 }],
])('reads %s', (_, reply, page) => expect(pageOf(reply, { number: 2, size: 20 })).toMatchObject(page))

it('colours a status by its class', () => {
  const tones = [0, 201, 302, 404, '503'].map((statusCode) => statusTone({ statusCode }))
  expect(tones).toEqual(['muted', 'good', 'info', 'warning', 'bad'])
})
