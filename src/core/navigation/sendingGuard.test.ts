/*
 * Drives writes whose answers the test itself releases, to see what becomes of a user who leaves
 * while one is under way. `mayLeaveWrites` puts the question, `leaveWritesBehind` lets the write
 * end in the background, and its ending is then read from the toasts. Writes and questions live in
 * modules that the cases share and only the toasts are emptied between them, so each case settles
 * what it sends.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it } from 'vitest'
import { ask, confirmed, openQuestions } from '@/core/dialogs/questions'
import { toasts } from '@/core/messages/toasts'
import { showSuccess } from '@/core/messages/messages'
import { endLeftWork, follow, identityOf, isSending, leftWork } from '@/core/requests/underWay'
import { leaveWritesBehind, mayLeaveWrites } from './sendingGuard'

beforeEach(() => void toasts.splice(0))

/** A write that answers when the test says so. */
function slowWrite(body: object = { qty: 1 }) {
  // A promise runs its executor at once, so `settle` already holds the real functions when it is
  // spread into the result below.
  let settle = { answer: (_reply?: unknown) => {}, fail: (_failure: Error) => {} }
  const reply = new Promise((answer, fail) => (settle = { answer, fail }))
  return { sent: follow(() => reply, identityOf('post', '/grv', body)), ...settle }
}

const answerQuestion = (isConfirmed: boolean) =>
  openQuestions.at(-1)!.answer({ by: isConfirmed ? 'confirm' : 'cancel', confirmed: isConfirmed, values: {} })
const toldTexts = () => toasts.map(({ message }) => message)

it('asks before a write is left, once, and no longer than it is under way', async () => {
  expect(mayLeaveWrites()).toBe(true)
  const write = slowWrite()
  // The second call comes while the first question is open and gets the same promise, so one
  // "Wait" answers both.
  const leaving = [mayLeaveWrites(), mayLeaveWrites()]
  expect(openQuestions).toHaveLength(1)
  answerQuestion(false)
  expect(await Promise.all(leaving)).toEqual([false, false])

  // Once the write has ended, a timer of 300 ms answers the question with `confirmed: false`. That
  // still counts as leave to go, since no other question is open.
  const overtaken = mayLeaveWrites()
  write.answer()
  expect(await overtaken, 'nothing holds the user any more').toBe(true)
  expect([openQuestions.length, mayLeaveWrites()]).toEqual([0, true])
})

it('sends nothing a second time that was left, while everything else goes out', async () => {
  const write = slowWrite({ qty: 1, localId: crypto.randomUUID(), time: new Date().toISOString() })
  leaveWritesBehind()
  // Only `localId` and `time` differ from the write that was left, and it is refused all the same;
  // `qty: 2` below makes it another write.
  const again = slowWrite({ qty: 1, localId: crypto.randomUUID(), time: '2026-01-01 08:00:00' })
  await expect(again.sent).rejects.toThrow('still being sent')
  const other = slowWrite({ qty: 2 })
  expect(isSending()).toBe(true)
  other.answer()
  write.answer()
  await Promise.all([other.sent, write.sent])
  const later = slowWrite()
  later.answer('booked')
  expect(await later.sent).toBe('booked')
})

it('keeps what follows from a late answer away from the next screen, and tells how it ended', async () => {
  const write = slowWrite()
  const work = write.sent.then(async () => {
    const printed = await confirmed({ title: 'Print it?' })
    await ask({ title: 'Success!', text: 'Order created', icon: 'success', cancel: false })
    return printed
  })
  leaveWritesBehind()
  write.answer()
  expect(await work).toBe(false)
  expect([openQuestions.length, toldTexts()]).toEqual([0, ['Order created']])
  // Gives the ending of the left work a turn to run: a second toast would show up here.
  await new Promise((done) => setTimeout(done))
  expect([leftWork(), toldTexts().length]).toEqual([undefined, 1])
})

it.each([
  ['nothing', 'It has been saved.', () => undefined],
  ['its own words', 'GRV saved', () => showSuccess('GRV saved')],
])('tells a success once when its screen said %s', async (_, words, tell) => {
  const write = slowWrite()
  void write.sent.then(tell)
  leaveWritesBehind()
  write.answer()
  await expect.poll(toldTexts).toEqual([words])
})

it('tells a failure that its screen would have shown', async () => {
  const write = slowWrite()
  // Plays the screen that handles its own failure; the toast has to come from the left work
  // instead.
  write.sent.catch(() => undefined)
  leaveWritesBehind()
  write.fail(new Error('The period is closed'))
  await expect.poll(toldTexts).toEqual(['The period is closed'])
})

it('sends no further part of what was left once another store or employee has come', async () => {
  const first = slowWrite({ chunk: 1 })
  // The second part starts only when the first is answered, which is after `endLeftWork`, so it is
  // refused.
  const rest = first.sent.then(() => slowWrite({ chunk: 2 }).sent)
  leaveWritesBehind()
  endLeftWork()
  first.answer()
  await expect(rest).rejects.toThrow('The rest was not sent')
  await flushPromises()
})
