/*
 * Plays the expense dialog through against the demo, to see that no expense is paid twice
 * unnoticed and nothing typed is lost. The tests type an invoice number and press the payment
 * button, then look at the questions, the problem in the form and the requests that went out.
 * Faults are staged beforehand through `controls`, by the path of the request.
 */
import { addDays } from 'date-fns'
import { afterEach, expect, it, vi } from 'vitest'
import { useDemo } from '@/testing/demo'
import { showDialog } from '@/testing/shownDialog'
import { openDialog } from '@/core/dialogs/dialogs'
import { openQuestions } from '@/core/dialogs/questions'
import { toasts } from '@/core/messages/toasts'
import { toDateText } from '@/core/values/dates'
import { dispatch } from '@/store/store'
import { emptyExpense, expenseToSend } from './expense'
import ExpenseDialog from './ExpenseDialog.vue'

// The accounts are chosen already: searching for them is not what is tried here.
vi.mock(import('./expense'), async (original) => {
  // The other rules stay real. Since each draft begins with the same account, category, amounts
  // and reason, two bills of one day differ by their invoice number alone.
  const rules = await original()
  const amounts = { inclusive: 116, exclusive: 100, typed: 'inclusive', hasVat: true } as const
  const chosen = { account: 'Bank Account', category: 'Rent', amounts }
  return { ...rules, emptyExpense: () => ({ ...rules.emptyExpense(), ...chosen, reason: 'December' }) }
})

const { controls, world } = useDemo()
const today = toDateText(new Date())
// The last test moves the clock a day ahead and runs twice. Its second run would otherwise begin
// on the wrong day, as `today` is set once when the file loads.
afterEach(() => vi.useRealTimers())

it('tells each failed payment once, inside the dialog, and keeps what was typed', async () => {
  await dispatch('requireTaxLabels')
  const paid = openDialog(ExpenseDialog, {})
  const form = await showDialog('Capture Expense')
  await form.type('Invoice No.', 'R-12')
  const pay = async () => {
    // Read before the press, because it is the outcome of the previous attempt that decides
    // whether the dialog asks first.
    const mayBePaid = /may have been saved/.test(form.problem() ?? '')
    await form.press('Process Payment')
    if (mayBePaid) await (await showDialog('Send it again?')).press('Send Again')
  }

  // Two faults are clear refusals, two leave open whether the expense was saved. In this order the
  // question comes up at the third and the fifth press.
  for (const [fault, words] of [
    [{ reply: { success: false, message: 'The period is closed' } }, /^The period is closed$/],
    [{ reply: '<html><body>Please sign in</body></html>' }, /A web page came back.*may have been saved/],
    [{ status: 500, reply: { message: 'The database is full' } }, /^The database is full$/],
    [{ status: 504 }, /No answer came from the service.*may have been saved/],
  ] as const) {
    controls.behave({ path: 'ExpensePayment', times: 1, ...fault })
    await pay()
    await expect.poll(form.problem).toMatch(words)
    // A toast would tell the same failure a second time.
    expect(toasts).toEqual([])
  }

  controls.behave({ path: 'ExpensePayment', reply: '' })
  await pay()
  expect(await paid).toMatch(today)
  // Four failed attempts and the one that went through make five requests, and each must still
  // carry the invoice number.
  expect(controls.requests('ExpensePayment').map(({ body }) => JSON.stringify(body).includes('R-12'))).toEqual(
    Array(5).fill(true),
  )
})

it('asks before a bill is booked twice, and only once where an answer was lost', async () => {
  await dispatch('requireTaxLabels')
  const open = async () => {
    const booked = openDialog(ExpenseDialog, {})
    const form = await showDialog('Capture Expense')
    await form.type('Invoice No.', 'R-12')
    await form.press('Process Payment')
    return { booked, form }
  }
  // Books the bill that the next one is compared with: same day, category, amount and reason.
  expect(await (await open()).booked).toMatch(today)

  // Fails once with an unknown outcome. From then on the repeat is covered by "Send it again?",
  // and "Booked before?" must not come up a second time.
  controls.behave({ path: 'ExpensePayment', breaks: true, times: 1 })
  const { booked, form } = await open()
  const question = await showDialog('Booked before?')
  expect(question.text()).toMatch(/"December" was booked already \(Today at .*, Chanda\)/)
  await question.press('Book')
  await expect.poll(form.problem).toMatch(/may have been saved/)
  await form.press('Process Payment')
  await (await showDialog('Send it again?')).press('Send Again')
  expect(await booked).toMatch(today)
})

it('takes two equal wages of a day with their own receipts, and asks about the same receipt once more', async () => {
  await dispatch('requireTaxLabels')
  const open = async (receipt: string) => {
    const booked = openDialog(ExpenseDialog, {}, { keep: true })
    const form = await showDialog('Capture Expense')
    await form.type('Invoice No.', receipt)
    await form.press('Process Payment')
    return booked
  }
  // Only the receipts differ. `open` waits for the booked day, so an unexpected question would
  // leave it hanging and fail the test.
  for (const receipt of ['R-12', 'R-13']) expect(await open(receipt)).toMatch(today)
  // Not awaited, because the answer below keeps this bill from being booked.
  void open('R-12')
  await (await showDialog('Booked before?')).press("Don't Send")
  expect(controls.requests('ExpensePayment')).toHaveLength(2)
})

it('asks before an expense that waits for approval is sent once more, or paid directly', async () => {
  await dispatch('requireTaxLabels')
  world.storeOf(undefined).table('pettyCashLinks', () => [{ id: '102' }])
  const pay = async (form: { payoutTypes?: string[] }, invoice = 'R-12') => {
    const paid = openDialog(ExpenseDialog, form)
    const dialog = await showDialog('Capture Expense')
    await dialog.type('Invoice No.', invoice)
    await dialog.press('Process Payment')
    return { paid, dialog }
  }
  const forApproval = { payoutTypes: ['CASH'] }
  expect(await (await pay(forApproval)).paid).toMatch(today)

  // The first request still waits for approval, so the same bill raises the question both as a
  // second request and as a direct payment.
  for (const form of [forApproval, {}]) {
    const { dialog } = await pay(form)
    await (await showDialog('Sent before?')).press("Don't Send")
    await dialog.press('Close')
  }
  expect(controls.requests('ExpensePayment')).toEqual([])
  expect(await (await pay(forApproval, 'R-13')).paid).toMatch(today)
  // These are the first request and the one for R-13, which counts as another bill. The two that
  // were declined left nothing behind.
  expect(controls.requests('expense-requests/create')).toHaveLength(2)
})

it.each([
  ['stays with its day on the same screen', { keep: true }],
  ['is not offered again on another one', { keep: false }],
])('a bill that was not sent because it was booked %s', async (_, kept) => {
  // Books the bill past the dialog, so that the very first press already meets the question.
  await dispatch('captureExpense', expenseToSend(emptyExpense()))
  void openDialog(ExpenseDialog, {}, kept)
  const form = await showDialog('Capture Expense')
  await form.type('Invoice No.', 'R-12')
  await form.press('Process Payment')
  await (await showDialog('Booked before?')).press("Don't Send")
  await form.press('Close')

  // On the next day a kept draft still shows the old date and number, while a new one starts with
  // the new day.
  vi.setSystemTime(addDays(new Date(), 1))
  void openDialog(ExpenseDialog, {}, kept)
  const opened = await showDialog('Capture Expense')
  expect(opened.field('Invoice No.').value).toBe(kept.keep ? 'R-12' : '')
  expect(opened.field('Date').value).toContain(kept.keep ? today : toDateText(new Date()))
  expect(openQuestions).toEqual([])
})
