/*
 * Follows a booking through pages that are opened and dropped, to see when `keepEntry` keeps its
 * date and when it lets the entry go. Each page is an effect scope, and the pages share nothing
 * but `localStorage`.
 */
import { expect, it, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { keepEntry } from './keptEntry'

vi.mock('@/core/dialogs/questions', () => ({ ask: async () => ({ by: 'confirm' }) }))

it('keeps the day of a booking whose answer was lost, however often its page is dropped', async () => {
  // `blank` reads this at each call, so changing it later moves the proposed date to the next day.
  let today = '2026-03-09'
  const blank = () => ({ amount: 0, day: today })
  const openPage = () => {
    const page = effectScope()
    const entry = ref(blank())
    const settle = page.run(() =>
      keepEntry({ name: 'Expense', entry, blank, dateKey: 'day', facts: ({ amount }) => [amount] }),
    )!
    return { entry, settle, drop: () => page.stop() }
  }
  const isOnDevice = (text: string) => vi.waitFor(() => expect(Object.values(localStorage).join()).toContain(text))

  const first = openPage()
  // Gives `keepChanges` a turn to look for earlier work before anything is typed.
  await new Promise((resolve) => setTimeout(resolve))
  first.entry.value.amount = 500
  // Until this call the date is only proposed and is left out of what is kept. Settling it puts
  // the day on the device.
  first.settle()
  await isOnDevice(today)
  first.drop()

  const second = openPage()
  await vi.waitFor(() => expect(second.entry.value.amount).toBe(500))
  await new Promise((resolve) => setTimeout(resolve))
  // This page never settled the date itself: `goOn` did, because the draft came with a day.
  // Otherwise the second drop would lose it.
  second.drop()

  today = '2026-03-10'
  const third = openPage()
  await vi.waitFor(() => expect(third.entry.value).toEqual({ amount: 500, day: '2026-03-09' }))
})

it('keeps nothing of a booking that the user knows as booked, until another one is typed over it', async () => {
  const blank = () => ({ amount: 0, day: '2026-03-09' })
  const entry = ref(blank())
  const page = effectScope()
  const facts = ({ amount }: { amount: number }) => [amount]
  const settle = page.run(() => keepEntry({ name: 'Wages', entry, blank, dateKey: 'day', facts }))!
  const isOnDevice = (isKept: boolean) =>
    vi.waitFor(() => expect(Object.keys(localStorage).some((key) => key.includes('Wages'))).toBe(isKept))
  await new Promise((resolve) => setTimeout(resolve))
  entry.value.amount = 500
  await isOnDevice(true)
  // Remembers the entry as it stands with 500. It counts as unchanged until it differs, so 800 is
  // kept again.
  settle(true)
  await isOnDevice(false)
  entry.value.amount = 800
  await isOnDevice(true)
  page.stop()
})
