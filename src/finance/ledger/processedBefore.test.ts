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
  expect(processedBefore(listed, hotel(100.33), Number(Rate))?.title).toBe('Booked before?')
  expect(processedBefore(listed, hotel(100.34), Number(Rate))).toBeUndefined()
})
