/*
 * Books expenses in the demo store, returns them and reads the lists again, with dates on either
 * side of today. `readExpenses` asks for the shared `period.range` when it is given no range, so
 * each test sets that period before it books and reads. What `expenseToSend` makes of an entry
 * goes through `captureExpense`, and the `ledgerID` that the list then shows is what
 * `returnExpense` takes.
 */
import { addDays } from 'date-fns'
import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { periods, toDateText } from '@/core/values/dates'
import { period } from '@/core/values/period'
import { dispatch } from '@/store/store'
import { emptyExpense, expenseToSend } from '../expenses/expense'
import { returnExpense } from '../expenses/requests'
import { bookedBefore } from './bookedBefore'
import { readExpenses } from './requests'
import { readSpending } from './returns'

const { controls } = useDemo()

it('knows an expense of last month as returned, though its return is dated today', async () => {
  period.range = periods.previousMonth()
  const date = `${period.range.from}T10:00`
  const amounts = { inclusive: 1160, exclusive: 1000, typed: 'inclusive', hasVat: true } as const
  const tap = { ...emptyExpense(), account: 'Petty Cash', category: 'Cleaning', amounts, reason: 'Tap', date }
  await dispatch('captureExpense', expenseToSend(tap))
  const isAskedAbout = async () =>
    Boolean(await bookedBefore('Expense', readExpenses, date, { account: 'Cleaning', amount: 1160, reason: 'Tap' }))
  const listed = await readSpending(readExpenses)
  const { ledgerID } = listed.rows.find(({ reason }) => reason === 'Tap')!
  expect(listed.returnable).toContain(ledgerID)
  expect(await isAskedAbout()).toBe(true)

  await returnExpense(ledgerID)
  expect((await readSpending(readExpenses)).returnable).not.toContain(ledgerID)
  expect(await isAskedAbout()).toBe(false)
  await expect(returnExpense(ledgerID)).rejects.toThrow(`Expense ${ledgerID} has been returned already.`)
  // The second return fails before it is sent: the service has seen only the first.
  expect(controls.requests('returnExpense')).toHaveLength(1)
})

it('knows an expense dated ahead as returned, though its return is dated before it', async () => {
  const nextWeek = toDateText(addDays(new Date(), 7))
  // The period starts a week ahead, so a return that is dated today falls outside the range that
  // `readExpenses` asks for by default.
  period.range = { from: nextWeek, to: toDateText(addDays(new Date(), 8)) }
  const amounts = { inclusive: 1160, exclusive: 1000, typed: 'inclusive', hasVat: true } as const
  const rent = { account: 'Petty Cash', category: 'Rent', amounts, reason: 'Kiosk', date: `${nextWeek}T10:00` }
  await dispatch('captureExpense', expenseToSend({ ...emptyExpense(), ...rent }))
  const { ledgerID } = (await readExpenses())[0]!
  await returnExpense(ledgerID)
  expect((await readSpending(readExpenses)).returnable).not.toContain(ledgerID)
  await expect(returnExpense(ledgerID)).rejects.toThrow('has been returned already')
})

it('asks about a bill that was entered anew under its right date, once its return stands beside it', async () => {
  const { from: today } = periods.today()
  // `bill` is read when `enter` runs, so it may be declared further down, but it has to stand
  // before the first call. The date comes last in the object to replace the one from
  // `emptyExpense`.
  const enter = (date: string) =>
    dispatch('captureExpense', expenseToSend({ ...emptyExpense(), ...bill, date: `${date}T10:00` }))
  const amounts = { inclusive: 1160, exclusive: 1000, typed: 'inclusive', hasVat: true } as const
  const bill = { account: 'Petty Cash', category: 'Cleaning', amounts, reason: 'Tap' }
  period.range = periods.previousMonth()
  await enter(period.range.from)
  // The period still covers last month here, which is how the entry under the wrong date is found.
  await returnExpense((await readExpenses()).find(({ reason }) => reason === 'Tap')!.ledgerID)
  await enter(today)
  const again = { account: 'Cleaning', amount: 1160, reason: 'Tap' }
  expect(await bookedBefore('Expense', readExpenses, today, again)).toMatchObject({ title: 'Booked before?' })
})
