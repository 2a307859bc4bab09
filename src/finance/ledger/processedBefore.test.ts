/*
 * Checks that a journal which was entered already is recognised when it is entered again. The
 * first test goes the whole way through the demo store: it processes a journal, reads the list
 * that `listingOf` chooses for its day and compares. The second hands `processedBefore` rows made
 * by hand, to pin the wording of the question.
 */
import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { currentTime } from '@/store/session/root'
import { dispatch, getters } from '@/store/store'
import { journalToSend, type Journal } from './journal'
import { listingOf, processedBefore, readListed } from './processedBefore'

useDemo()

it('knows a journal in dollars again among the expenses, which are listed in kwacha', async () => {
  await dispatch('requireCurrencies')
  const { id, Rate } = getters.getCurrencyBySymbol('$')!
  const hotel = (value: number): Journal => ({
    reason: 'Hotel',
    dateTime: currentTime(),
    currency: id,
    lines: [
      { account: 'Fuel & Transport', value, chartType: 'Expense', debit: true },
      { account: 'Dollar Account', value, chartType: 'Asset', debit: false },
    ],
  })
  const entry = journalToSend(hotel(100.33))
  if (typeof entry === 'string') throw new Error(entry)
  await dispatch('processManualLedgerEntry', entry)
  const { lines, dateTime } = hotel(100.33)
  const listed = await readListed(listingOf(lines)!, dateTime)
  // The value is multiplied by the rate and rounded before it is compared with a listed amount, so
  // a difference of one cent in dollars must survive that.
  expect(processedBefore(listed, hotel(100.33), Number(Rate))?.title).toBe('Booked before?')
  expect(processedBefore(listed, hotel(100.34), Number(Rate))).toBeUndefined()
})

it('names no amount of a journal that was processed before, since only one of its lines is known', () => {
  const expense = (account: string, value: number) => ({ account, value, chartType: 'Expense', debit: true }) as const
  const lines = [expense('Fuel & Transport', 60), expense('Repairs', 40)]
  const entered = { reason: 'Breakdown', date: '2026-03-05', user: 'Chanda' }
  const listed = lines.map(({ account, value }, ledgerID) => ({
    ...entered,
    ledgerID,
    acc_name: account,
    amount: value,
  }))
  // Both rows match, one for each line. With two bookings the text leaves out how many entries
  // stand there, since they may be one journal.
  const doubt = processedBefore(listed, { reason: 'Breakdown', dateTime: entered.date, currency: 1, lines }, 1)
  expect(doubt?.text).toBe('"Breakdown" was booked already (5 Mar 2026, Chanda).\nIs this another one?')
})
