/*
 * Checks how `onTopOf` makes one value of three: what both started from, what is stored by now and
 * what was typed. The helper answers every clash with the typed side and returns the result beside
 * the clashes as short tuples. Plain values stand in a table, lists of lines in tests of their
 * own.
 */
import { expect, it } from 'vitest'
import { onTopOf, type Clash } from './merging'

interface Line {
  plu: string
  qty: number
  cost: number
}

const line = (plu: string, qty: number, cost = 1): Line => ({ plu, qty, cost })

function merge<Value>(before: Value, stored: Value, edited: Value, text?: (line: Line) => string) {
  const clashes: Clash[] = []
  // An undefined `mine` is a removed row, so this answer leaves it out of the result.
  const pick = (clash: Clash) => (clashes.push(clash), clash.mine)
  const record = onTopOf(stored, { before, edited, pick, rows: { key: ({ plu }: Line) => plu, text } })
  return { record, clashes: clashes.map(({ row, field, mine, theirs }) => [row ?? field, mine, theirs]) }
}

it.each<[string, unknown, unknown, unknown, unknown, unknown[]?]>([
  ['each keeps what only one has changed', { a: 1, b: 1 }, { a: 2, b: 1 }, { a: 1, b: 2 }, { a: 2, b: 2 }],
  [
    'records inside likewise',
    { s: { a: 1, b: 1 } },
    { s: { a: 2, b: 1 } },
    { s: { a: 1, b: 2 } },
    { s: { a: 2, b: 2 } },
  ],
  ['both to the same value', { a: '1' }, { a: 2 }, { a: '2' }, { a: '2' }],
  ['a price that was saved as 12.5 and came back as text', { a: 12.5 }, { a: '12.50' }, { a: 13 }, { a: 13 }],
  ['an empty value, however it is written', { a: null }, { a: 5 }, { a: '' }, { a: 5 }],
  [
    'a switch that a service writes as a number',
    { a: true, b: 1 },
    { a: 1, b: 1 },
    { a: false, b: 1 },
    { a: false, b: 1 },
  ],
  ['a field that is new', { a: 1 }, { a: 1, b: 3 }, { a: 2 }, { a: 2, b: 3 }],
  ['both to another', { a: 1 }, { a: 2 }, { a: 3 }, { a: 3 }, [['a', 3, 2]]],
  ['chosen ids', [1, 2], [1, 2, 3], [2, 4], [2, 4, 3]],
])('%s', (_case, before, stored, edited, record, clashes = []) => {
  expect(merge(before, stored, edited)).toEqual({ record, clashes })
})

it('lines of a list are told apart by their key, and keep the order that the user sees', () => {
  const before = [line('9', 1), line('5', 1), line('7', 1), line('3', 1), line('2', 1), line('2', 4)]
  const stored = [line('8', 8), line('5', 1, 6), line('9', 1), line('7', 2), line('2', 1), line('2', 4)]
  const edited = [line('9', 1), line('5', 5), line('1', 1), line('3', 3), line('2', 1), line('2', 9)]
  expect(merge({ lines: before }, { lines: stored }, { lines: edited })).toEqual({
    record: {
      lines: [line('9', 1), line('5', 5, 6), line('1', 1), line('3', 3), line('2', 1), line('2', 9), line('8', 8)],
    },
    clashes: [
      ['3', line('3', 3), undefined],
      ['7', undefined, line('7', 2)],
    ],
  })
})

it('lines are not dropped by an answer that came without any', () => {
  const lines = [line('1', 1), line('2', 1)]
  // Asked although nothing was typed: the check for missing rows comes before the one that lets an
  // untouched field take the stored value.
  expect(merge({ lines }, { lines: [] as Line[] }, { lines })).toEqual({
    record: { lines },
    clashes: [['lines', lines, []]],
  })
})

it('a line whose figures belong together counts as one value', () => {
  const before = [line('1', 1), line('2', 1), line('3', 1)]
  const stored = [line('1', 1, 6), line('2', 1), line('3', 4)]
  const edited = [line('1', 5), line('2', 2), line('3', 1)]
  expect(merge(before, stored, edited, ({ qty, cost }) => `${qty} at ${cost}`)).toEqual({
    record: [line('1', 5), line('2', 2), line('3', 4)],
    clashes: [['1', line('1', 5), line('1', 1, 6)]],
  })
})
