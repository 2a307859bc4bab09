/*
 * Checks which question `bookMoney` asks before money is booked, above all after an answer was
 * lost. `pay` sends a booking to a probe path; its `found` stands for an equal booking that the
 * form has read, and `settled` collects what the form is told. The last test covers `readWithForm`
 * alone.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import type { Doubt } from '@/core/dialogs/doubts'
import { openQuestions } from '@/core/dialogs/questions'
import { franchise, post } from '@/core/requests/http'
import type { BookingName } from '@/core/requests/repeats'
import { useDemo } from '@/testing/demo'
import { confirmDialog, leaveDialog } from '@/testing/dialogs'
import { bookMoney, readWithForm } from './bookMoney'

const { controls } = useDemo()

const asDoubt = (text: string): Doubt => ({ title: 'Paid before?', text, confirm: 'Book', cancel: "Don't Send" })
let settled: (boolean | undefined)[] = []
const pay = (books: BookingName, found?: string) =>
  bookMoney({
    books,
    repeated: found ? asDoubt(found) : undefined,
    doubts: [],
    settle: (isKnown) => settled.push(isKnown),
    send: () => post(franchise`probe`, {}, { books }),
  })

it('says alone that the payment whose answer was lost was booked, where that was found', async () => {
  settled = []
  controls.behave({ path: 'probe', reply: {} })
  controls.behave({ path: 'probe', breaks: true, times: 1 })
  await expect(pay('Payment 1')).rejects.toThrow('may have been saved')
  const known = pay('Payment 1', 'K 1,500 was booked')
  await leaveDialog('Paid before?')
  expect(await known).toBe(false)
  // The form is told twice: without a value before the question, then with true once the user
  // leaves it.
  expect(settled.at(-1)).toBe(true)

  const again = pay('Payment 1', 'K 1,500 was booked')
  await confirmDialog('Paid before?')
  expect(await again).toBe(true)
  expect(openQuestions).toHaveLength(0)
})

it('asks vaguely where nobody can know', async () => {
  controls.behave({ path: 'probe', reply: {} })
  controls.behave({ path: 'probe', breaks: true, times: 1 })
  await expect(pay('Payment 2')).rejects.toThrow('may have been saved')
  const unknown = pay('Payment 2')
  await confirmDialog('Send it again?')
  expect(await unknown).toBe(true)

  // A second one of the same sum was meant. The first stands in the list, whatever became of the second.
  controls.behave({ path: 'probe', breaks: true, times: 1 })
  const second = pay('Payment 2', 'K 800 was booked')
  await confirmDialog('Paid before?')
  await expect(second).rejects.toThrow('may have been saved')
  // The same words were confirmed on purpose a moment ago and that answer was lost, so the listed
  // K 800 may be just the first payment. `repeated` is therefore passed over, and the request asks
  // for itself.
  const repeat = pay('Payment 2', 'K 800 was booked')
  await confirmDialog('Send it again?')
  expect(await repeat).toBe(true)
})

it('asks no more about a lost answer once its booking was shown, but for as long as nobody has seen it', async () => {
  controls.behave({ path: 'probe', reply: {} })
  const move = (amount: number): BookingName => ['Move', 'Safe', 'Bank', amount]
  const lose = async (amount: number) => {
    controls.behave({ path: 'probe', breaks: true, times: 1 })
    await expect(pay(move(amount))).rejects.toThrow('may have been saved')
  }
  await lose(5230)
  const known = pay(move(5230), 'K 5,230 came in')
  await leaveDialog('Paid before?')
  expect(await known).toBe(false)
  // The lost 5,230 was shown to the user, so a move of another amount goes out unasked.
  expect(await pay(move(6410))).toBe(true)

  await lose(770)
  // The expectation is attached before the dialog is left, so that the rejection finds a handler.
  const refused = expect(pay(move(770))).rejects.toThrow()
  await leaveDialog('Send it again?')
  await refused
  // Nobody was shown the 770, so even a move of 880 is still asked about.
  const next = pay(move(880))
  await confirmDialog('Send it again?')
  expect(await next).toBe(true)
})

it('reads once more at the press what could not be read with the form, and nothing else', async () => {
  const read = vi.fn(async (account: number) => [account]).mockRejectedValueOnce(new Error('No connection'))
  const form = effectScope()
  // `readWithForm` registers a watcher and a clean-up, which need a scope to belong to outside a
  // component.
  const incoming = form.run(() => readWithForm(() => 7, read))!
  // A first press can come before the failure is noted and still get undefined, hence the retries.
  await vi.waitFor(async () => expect(await incoming()).toEqual([7]))
  await incoming()
  // One read failed with the form and one succeeded at the press; the extra press reuses that
  // result.
  expect(read).toHaveBeenCalledTimes(2)
  form.stop()
})
