/*
 * Checks the request functions from the outside: a demo service answers the address `probe`, and
 * the tests look at the result, at the failure's words or at what was sent. `answer` sets the
 * standing reply, and `controls.behave` with `times` puts a broken or refused one before it. The
 * tests about repeats follow one path: a write loses its answer, and a similar one then waits at a
 * question. Such a write is therefore started without `await`, the dialog is handled, and only
 * then is its promise awaited.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { useDemo } from '@/testing/demo'
import { openQuestions } from '@/core/dialogs/questions'
import { tellInPlace, isUnconfirmed, needsNoNotice, wasRefused } from '@/core/failures/errorHandler'
import type { StoreRecord } from '@/core/storage/records'
import { Storage } from '@/core/storage/storage'
import { takeKeptSession } from '@/core/storage/tabSession'
import { confirmDialog, leaveDialog } from '@/testing/dialogs'
import {
  del,
  findRecord,
  franchise,
  get,
  getFile,
  getList,
  getNumber,
  getRecord,
  http,
  optional,
  post,
  postForList,
} from './http'

/** The phone keeps the session in preferences of its own. */
const preferences = new Map<string, string>()
// Vitest moves this call above the imports. That works because the factory touches `preferences`
// only inside `get` and `set`, which run after the map exists.
vi.mock('@capacitor/preferences', () => ({
  Preferences: {
    get: async ({ key }: { key: string }) => ({ value: preferences.get(key) ?? null }),
    set: async ({ key, value }: { key: string; value: string }) => void preferences.set(key, value),
  },
}))

const { controls, world } = useDemo()
const probe = franchise`probe`
const page = '<!DOCTYPE html><html><title>Hotel Wi-Fi</title></html>'
const answer = (reply: unknown) => controls.behave({ path: 'probe', reply })
/**
 * Turns a rejection into a value to look at. Both handlers belong to one `then`, so the error of
 * `unreachable` isn't caught by the second and fails the test.
 */
const failureOf = (request: Promise<unknown>) =>
  request.then(
    () => expect.unreachable('it succeeded'),
    (error: unknown) => error,
  )

// The phone's mark is removed before `takeKeptSession` runs, so that the session is taken up again
// without it for the next test.
afterEach(() => {
  vi.restoreAllMocks()
  delete window.Capacitor
  takeKeptSession()
})

describe('a reply with a good status', () => {
  it.each<[string, unknown, () => Promise<unknown>, unknown]>([
    ['nothing for a write', '', () => post(probe), ''],
    ['a count of 0 successes', { success: 0 }, () => post(probe), { success: 0 }],
    [
      'a "no" that the caller reads',
      { success: false },
      () => post(probe, {}, { ownSuccess: true }),
      { success: false },
    ],
    ['nothing for a list that may be empty', '', () => getList(probe, { orEmpty: true }), []],
    ['an empty record for such a list', {}, () => getList(probe, { orEmpty: true }), []],
    [
      'an empty record for one that may not exist',
      {},
      () => findRecord<{ PLU: string }>(probe, { having: 'PLU' }),
      null,
    ],
    ['a figure as text', '"12.5"', () => getNumber(probe), 12.5],
    ['a figure with its thousands parted', '"1,250.50"', () => getNumber(probe), 1250.5],
  ])('passes: %s', async (_, reply, request, result) => {
    answer(reply)
    expect(await request()).toEqual(result)
  })

  // The end of a pattern matters too: `postForList` is a read, so its words stop at "could not be
  // read.", while the page that answers a write adds that it may have been saved.
  it.each<[string, unknown, () => Promise<unknown>, RegExp]>([
    ['a page for a read', page, () => get(probe), /^A web page came back/],
    ['a page for a document', page, () => getFile(probe), /^A web page came back/],
    ['a page for a write', page, () => post(probe), /^A web page came back.*may have been saved/],
    ['half a record', '{"id": 7, "na', () => get(probe), /could not be read/],
    ['a record for a list', { rows: 1 }, () => postForList(probe), /could not be read\.$/],
    ['nothing for a list', '', () => getList(probe), /could not be read/],
    ['a list for a record', [], () => getRecord(probe), /could not be read/],
    [
      'a record without its key',
      { a: 1 },
      () => getRecord<{ PLU: string }>(probe, { having: 'PLU' }),
      /could not be read/,
    ],
    ['words for a figure', 'OK', () => getNumber(probe), /could not be read/],
    ['a refused write', { success: false, message: 'Order was canceled' }, () => del(probe), /^Order was canceled$/],
    ['a refused write by GET', { success: 'false' }, () => get(probe, { as: 'write' }), /refused the request/],
    ['an empty document', '', () => getFile(probe), /could not be read/],
    ['a refused document', { message: 'No sales that month' }, () => getFile(probe), /^No sales that month$/],
    ['a refused flag', { success: false, message: 'Not now' }, () => get(probe), /^Not now$/],
    ['a refused question', { success: false }, () => post(probe, {}, { as: 'read' }), /refused the request/],
    ['a refused list', { success: false, message: 'No such store' }, () => getList(probe), /^No such store$/],
  ])('fails: %s', async (name, reply, request, words) => {
    answer(reply)
    const failure = await failureOf(request())
    expect(tellInPlace(failure)).toMatch(words)
    // The row's name is part of the check: a name with "refused" expects a refusal, any other
    // expects none. Renaming a row can change what it tests.
    expect(wasRefused(failure)).toBe(name.includes('refused'))
  })
})

// The empty list is a reply that all six requests accept; a rejected one would end the test before
// the limits are compared.
it('ends a read after a minute, a document later and a write never', async () => {
  answer([])
  const sent = vi.spyOn(http, 'request')
  await get(probe)
  await postForList(probe)
  await get(probe, { timeout: 8000 })
  await getFile(probe)
  await post(probe, { note: 'slow' })
  await get(probe, { as: 'write' })
  // In the order of the calls: two reads, a read with its own limit, a document, and two writes.
  // The last is a GET that `as` turns into a write, so it has no limit either.
  expect(sent.mock.calls.map(([{ timeout }]) => timeout)).toEqual([60_000, 60_000, 8000, 300_000, undefined, undefined])
})

it.each([
  ['a write whose connection broke', { breaks: true }, 'write', true, true],
  ['a write that the gateway gave up on', { status: 504 }, 'write', true, true],
  ['a write that was turned away', { status: 503 }, 'write', true, false],
  ['a write from a device that is offline', { breaks: true }, 'write', false, false],
  ['a read whose connection broke', { breaks: true }, 'read', true, false],
] as const)('knows whether %s may have been saved', async (note, behaviour, as, isOnline, mayBeSaved) => {
  // Set before the request, because `answered` reads `navigator.onLine` into `hasLeft` at the
  // moment of sending.
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline)
  controls.behave({ path: 'probe', ...behaviour })
  // The row's name goes into the body, so that no row's write looks like a repeat of the one
  // before and waits at a question.
  const failure = await failureOf(post(probe, { note }, { as }))
  expect(isUnconfirmed(failure)).toBe(mayBeSaved)
  expect(tellInPlace(failure).includes('may have been saved')).toBe(mayBeSaved)
})

it('asks before it repeats a write that may have been saved, unless the service knows it by its id', async () => {
  // The default is evaluated at each call: `pay()` has a new id every time, `pay(id)` repeats a
  // known one.
  const pay = (localId = crypto.randomUUID()) => post(probe, { amount: 250, localId })
  const id = crypto.randomUUID()
  answer({})
  controls.behave({ path: 'probe', breaks: true, times: 1 })
  await failureOf(pay(id))
  await pay(id)
  expect(openQuestions).toHaveLength(0)

  controls.behave({ path: 'probe', breaks: true, times: 1 })
  await failureOf(pay())
  const declined = failureOf(pay())
  await leaveDialog('Send it again?')
  expect(needsNoNotice(await declined)).toBe(true)
  // Two requests with `id` and the one that broke make three; the declined write was stopped
  // before it was sent.
  expect(controls.requests('probe')).toHaveLength(3)
  const again = pay()
  await confirmDialog('Send it again?')
  await again
  // The confirmed repeat was answered, which settles the matter: this one goes out without a
  // question, or the test would hang here.
  await pay()
})

it('asks too when something was corrected in what may have been saved', async () => {
  const receive = (qty: number, books = 'Invoice 77') => post(probe, { qty }, { books })
  answer({})
  controls.behave({ path: 'probe', breaks: true, times: 1 })
  await failureOf(receive(2))
  // Another name is another booking, so it passes without a question although the first invoice is
  // still unconfirmed.
  await receive(3, 'Invoice 78')
  const corrected = receive(3)
  await confirmDialog('Send it again?')
  await corrected
  await receive(3)
})

it.each(['a browser', 'a phone'])(
  'in %s knows a booking by its store, since codes and numbers repeat',
  async (host) => {
    if (host === 'a phone') window.Capacitor = { isNativePlatform: () => true }
    takeKeptSession()
    // The host is in the name to keep the two runs apart.
    const pay = () => post(probe, {}, { books: `Invoice 77 of ${host}` })
    const [cairo, kabwata] = world.storeInfos as StoreRecord[]
    await Storage.setCurrentStore(cairo!)
    answer({})
    controls.behave({ path: 'probe', breaks: true, times: 1 })
    await failureOf(pay())
    await Storage.setCurrentStore(kabwata!)
    // The same name in the second store is not a repeat. Its success doesn't settle the first
    // store's booking either, which is why the question still comes after switching back.
    await pay()
    await Storage.setCurrentStore(cairo!)
    const again = pay()
    await confirmDialog('Send it again?')
    await again
  },
)

it('asks about another amount until a repeat of the first was taken, not only sent', async () => {
  const id = crypto.randomUUID()
  const refund = (amount: number, localId: string) => post(probe, { amount, localId }, { books: 'Refund 77' })
  answer({})
  controls.behave({ path: 'probe', breaks: true, times: 1 })
  await failureOf(refund(250, id))
  controls.behave({ path: 'probe', status: 503, times: 1 })
  // The same id lets the repeat out without a question, but the 503 turns it away. The first 250
  // stays unconfirmed, so the 200 below has to ask.
  await failureOf(refund(250, id))
  const other = failureOf(refund(200, crypto.randomUUID()))
  await leaveDialog('Send it again?')
  await other
  await refund(250, id)
  // The 250 was taken just before, so another amount under the same name goes out freely.
  await refund(200, crypto.randomUUID())
})

// The bodies are all alike and only the address differs. The third template therefore passes,
// while the first two count as repeats in spite of the id in their path.
it('asks once about the writes of a batch, and takes no id of their address for their own', async () => {
  const apply = (template: string) => post(franchise`probe/${template}`, { dryRun: false })
  const [first = '', second = '', third = ''] = Array.from({ length: 3 }, () => crypto.randomUUID())
  answer({})
  controls.behave({ path: 'probe', breaks: true, times: 2 })
  await Promise.all([first, second].map((template) => failureOf(apply(template))))
  await apply(third)
  const again = Promise.all([first, second].map(apply))
  // One answer releases both writes; a second question would keep `again` from settling.
  await confirmDialog('Send it again?')
  await again
  expect(openQuestions).toHaveLength(0)
})

describe('an address', () => {
  it.each([undefined, null, '', NaN, '..'])('is refused with %s for a step', (step) => {
    // The tag throws while it builds the address, so there is no promise to wait for.
    expect(() => franchise`supplier/${step}`).toThrow()
  })

  it('takes 0, and an empty step that is marked as optional', () => {
    // 0 is a real value and stays. The empty optional step leaves two slashes in a row, and the
    // slash inside "b/c" is encoded, so it remains one step.
    expect(franchise`a/${0}/${optional(null)}/${optional('b/c')}`).toMatch(/\/a\/0\/\/b%2Fc$/)
  })
})
