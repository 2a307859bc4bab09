/*
 * Checks which earlier receipts raise the question whether money was moved before, by their amount
 * and age.
 */
import { subMinutes } from 'date-fns'
import { expect, it } from 'vitest'
import { toDateTimeText } from '@/core/values/dates'
import { movedBefore } from './movedBefore'

// 12,340.5 is no multiple of 50, so its age doesn't matter. 5000 is one, so it counts only when
// less than 10 minutes old.
it.each([
  { amount: 12_340.5, minutesAgo: 200, isAsked: true },
  { amount: 5000, minutesAgo: 200, isAsked: false },
  { amount: 5000, minutesAgo: 2, isAsked: true },
])('$amount that came in $minutesAgo minutes ago is asked about: $isAsked', ({ amount, minutesAgo, isAsked }) => {
  const date = toDateTimeText(subMinutes(new Date(), minutesAgo))
  const entry = { id: 1, reason: 'Takings', user: 'Chanda', closed: '0', groupID: 1, amount, date }
  expect(Boolean(movedBefore([entry], { to: 'Bank', amount }))).toBe(isAsked)
  expect(movedBefore([entry], { to: 'Bank', amount: amount + 1 })).toBeUndefined()
})
