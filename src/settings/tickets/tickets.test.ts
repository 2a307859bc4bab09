/*
 * Checks the rules for tickets and their notes on literal records, and the ticket search against
 * the demo service. `searchTickets` takes its dates from the shared period and not from its
 * arguments, so the search tests set that period first.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { periods } from '@/core/values/dates'
import { setPeriod } from '@/core/values/period'
import type { TicketNoteRecord } from '@/store/settings/tickets'
import { useDemo } from '@/testing/demo'
import { searchTickets } from './requests'
import { addresseeOf, isWrittenBy, publicThread, typeChoices, withoutExtension } from './tickets'

const demo = useDemo()
/**
 * The defaults make a public note that begins a thread, so a test names only what differs.
 */
const note = (id: number, fields: Partial<TicketNoteRecord> = {}): TicketNoteRecord => ({
  id,
  Note: '',
  ticketid: 1,
  internal: false,
  replyTo: 0,
  ...fields,
})

it("hides the desk's own notes at every depth, and lists answers only under their note", () => {
  const answer = note(2, { replyTo: 1, replies: [note(3, { internal: true }), note(4, { internal: undefined })] })
  // Notes 8 and 4 both lack the flag: a first note must have `internal === false`, so 8 goes,
  // while answer 4 stays. Note 6 is public but disappears with its internal parent 5.
  const thread = publicThread([
    note(1, { replies: [answer, note(5, { internal: true, replies: [note(6)] })] }),
    answer,
    note(7, { internal: true }),
    note(8, { internal: undefined }),
    note(9, { replyTo: undefined }),
  ])
  expect(thread).toMatchObject([{ id: 1, replies: [{ id: 2, replies: [{ id: 4 }] }] }])
})

it.each([
  ['the employee, with the id as a number', { id: 102, Username: 'Chanda' }, true],
  ['someone of the desk with the same id', { id: 102, firstName: 'Peter' }, false],
  ["another store's employee with the same id", { id: '102', Username: 'Bwalya' }, false],
  ['a namesake', { id: '103', Username: 'Chanda' }, false],
  ['nobody', null, false],
])('tells whether a note by %s may be edited', (_, createduser, expected) => {
  expect(isWrittenBy(note(1, { createduser }), { id: '102', Username: 'Chanda' })).toBe(expected)
})

it('names the addressee from the employees, else as the customer', () => {
  const employees = [{ id: '102', Name: 'Chanda', Surname: 'Mwila' }]
  expect(addresseeOf(note(1, { employee: 102 }), employees)).toBe('Chanda Mwila')
  expect(addresseeOf(note(1, { employee: 7 }), employees)).toBe('Customer')
})

it.each([
  ['', ['error', 'calloutRequest']],
  ['billing', ['error', 'calloutRequest']],
  ['hardware', ['hardware', 'error', 'calloutRequest']],
])('offers for a ticket of type "%s" the types %j', (stored, offered) => {
  // "billing" is a known type that stores don't raise, so it adds no choice. "hardware" is unknown
  // to the list and is put first.
  expect(typeChoices(stored).map(({ value }) => value)).toEqual(offered)
})

it.each([
  ['report.final.pdf', 'report.final'],
  ['README', 'README'],
  ['.profile', '.profile'],
])('files %s as %s', (fileName, name) => {
  // The dot of ".profile" stands at index 0, and only a dot further on is cut at.
  expect(withoutExtension(fileName)).toBe(name)
})

it('finds the tickets of "Today", which is another day after midnight', async () => {
  // Only `Date` is faked, so real timers still serve whatever the searches wait for.
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  // Set once, before the loop: the day has to be worked out anew by each search, or the third
  // would still ask for 2099-03-31.
  setPeriod(4, periods.today)
  for (const now of ['2099-03-31T20:00', '2099-03-31T23:50', '2099-04-01T08:00']) {
    vi.setSystemTime(now)
    await searchTickets(false, { limit: 50, allStores: true })
  }
  const days = demo.controls.requests('searchByStore').map(({ query }) => query.from)
  expect(days).toEqual(['2099-03-31', '2099-03-31', '2099-04-01'])
})

it.each([
  ['7090', ['7090']],
  [' #7090 ', ['7090']],
  ['10214', ['7080', '7082']],
  ['#99999', []],
])('finds for "%s" the tickets %j, by their number too', async (title, expected) => {
  setPeriod(5, { from: '2000-01-01', to: '2099-12-31' })
  const found = await searchTickets(false, { title, limit: 50, allStores: true })
  // Sorted, since the order is the next test's matter.
  expect(found.map(({ id }) => String(id)).toSorted()).toEqual(expected)
})

it('finds the ticket of a number first, and then another that mentions it', async () => {
  // The reply serves one request, the search by text. The second search, which looks for the
  // number among up to 500 tickets, gets the demo's own tickets and finds 7090 there.
  demo.controls.behave({ path: 'searchByStore', reply: [{ id: 7101, title: 'As in 7090' }], times: 1 })
  const filter = { title: '7090', limit: 50, allStores: true }
  setPeriod(5, { from: '2000-01-01', to: '2099-12-31' })
  const found = await searchTickets(false, filter)
  expect(found.map(({ id }) => String(id))).toEqual(['7090', '7101'])
})
