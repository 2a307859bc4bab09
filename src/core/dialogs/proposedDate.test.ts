import { expect, test } from 'vitest'
import { effectScope, ref } from 'vue'
import { shownLoads } from '@/core/navigation/holding'
import { renewDate } from './proposedDate'

test('a form that stays open overnight proposes the new day, and leaves a date that was typed', async () => {
  let today = '2026-12-31'
  const blank = () => ({ date: today })
  const [untouched, typed] = [ref(blank()), ref(blank())]
  const scope = effectScope()
  scope.run(() => [untouched, typed].forEach((entry) => renewDate(entry, 'date', blank)))
  typed.value.date = '2026-12-24'
  today = '2027-01-01'
  for (const read of shownLoads) await read()
  expect([untouched.value.date, typed.value.date]).toEqual(['2027-01-01', '2026-12-24'])
  scope.stop()
})
