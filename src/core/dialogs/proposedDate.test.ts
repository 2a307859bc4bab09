/*
 * Checks, on a fake clock, that a new day replaces a proposed date but not a typed one.
 */
import { expect, test, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { followDays } from '@/core/app/newDay'
import { waitForUser } from '@/core/navigation/waiting/holding'
import { renewDate } from './proposedDate'

test('a dialog that stays open overnight proposes the new day, and leaves a date that was typed', () => {
  vi.useFakeTimers({ now: new Date('2026-12-31T21:30') })
  const blank = () => ({ date: new Date().toDateString() })
  const [untouched, typed] = [ref(blank()), ref(blank())]
  const scope = effectScope()
  // Run inside a scope so that stopping it takes both entries off the shared set of proposed
  // dates.
  scope.run(() => [untouched, typed].forEach((entry) => renewDate(entry, 'date', blank)))
  typed.value.date = 'Thu Dec 24 2026'
  followDays()
  const closeDialog = waitForUser()
  vi.setSystemTime(new Date('2027-01-02T08:00'))
  // Timers aren't advanced; coming back to the page is what makes the new day noticed.
  document.dispatchEvent(new Event('visibilitychange'))
  expect([untouched.value.date, typed.value.date]).toEqual(['Sat Jan 02 2027', 'Thu Dec 24 2026'])
  closeDialog()
  scope.stop()
  vi.useRealTimers()
})
