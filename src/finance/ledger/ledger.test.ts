/*
 * Checks the sums of a journal, what it is told to complete, the request it becomes, and how the
 * closed flag of an entry is read.
 */
import { expect, it } from 'vitest'
import { isClosed } from './entries'
import { journalToSend, totalsOf, type Journal, type JournalLine } from './journal'

const line = (value: number, debit: boolean): JournalLine => ({ account: 'Rent', value, chartType: 'Expense', debit })
const journal: Journal = { reason: 'Accrual', dateTime: '2026-03-05T14:30', currency: 1, lines: [] }

// As floats 0.1 + 0.2 is slightly more than 0.3, so the first two rows balance only through the
// rounding to six decimals. The second row comes out just below zero and may round to -0, which
// `toBe` tells from 0. The 0.004 must survive, so rounding to cents would be too coarse.
it.each([
  { debits: [0.1, 0.2], credits: [0.3], balance: 0 },
  { debits: [0.3], credits: [0.1, 0.2], balance: 0 },
  { debits: [100], credits: [], balance: 100 },
  { debits: [0.004], credits: [], balance: 0.004 },
  { debits: [1_000_000.1], credits: [1_000_000.11], balance: -0.01 },
])('$debits against $credits leaves $balance', ({ debits, credits, balance }) => {
  const lines = [...debits.map((value) => line(value, true)), ...credits.map((value) => line(value, false))]
  expect(totalsOf(lines).balance).toBe(balance)
})

// The checks run in a fixed order: the first row lacks both reason and date, and only the reason
// is named.
it.each([
  [{ reason: '', dateTime: '' }, 'Please specify the reason for the entry'],
  [{ dateTime: '', currency: null }, 'Please specify the date of the entry'],
  [{ currency: null }, 'Please specify the Currency of the entry'],
  [
    { lines: [line(5, true), { ...line(5, false), account: null }] },
    'An entry has no account. Delete it, and add it again with one',
  ],
])('names the first thing that %o lacks', (lacking, problem) => {
  expect(journalToSend({ ...journal, ...lacking })).toBe(problem)
})

it('numbers the lines, and sends the date in both forms', () => {
  expect(journalToSend({ ...journal, lines: [line(5, true), line(5, false)] })).toMatchObject({
    dateTime: '2026-03-05T14:30',
    date: '2026-03-05 14:30:00',
    enties: [
      { index: 0, debit: true },
      { index: 1, debit: false },
    ],
  })
})

it('reads "closed" in every spelling', () => {
  // "0" and "false" are truthy strings in JavaScript, so a plain truth test would take these
  // entries for closed.
  const flags = ['1', 1, true, 17, '0', 0, false, 'false', '', null]
  expect(flags.filter((closed) => isClosed({ closed }))).toEqual(['1', 1, true, 17])
})
