/*
 * Drives the usage queue with a fake clock against the demo's services, and reads from the
 * recorded requests what was sent.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useDemo } from '@/testing/demo'
import { appUsage, countPageView } from './usage'

const { controls } = useDemo()
const manager = { id: 102, Username: 'Natasha' }
const sent = () =>
  controls
    .requests('usage/record/batch')
    .map(({ body }) => (body as { feature: string }[]).map(({ feature }) => feature))

beforeEach(() => {
  // The clock is faked first, so that the batch timer is set on it.
  vi.useFakeTimers()
  appUsage.startBatchTimer()
})
afterEach(() => {
  appUsage.stopBatchTimer()
  vi.useRealTimers()
})

it('sends the visited screens once in 30 seconds, in their order, and a lost batch never again', async () => {
  controls.behave({ path: 'usage/record/batch', status: 500, times: 1 })
  for (const name of ['stock', 'stock-take', 'currency']) countPageView(manager, name)
  // The timer fires at 30 and at 60 seconds. The first batch is refused, and the second firing
  // finds an empty queue, so one request remains.
  await vi.advanceTimersByTimeAsync(65_000)
  expect(sent()).toEqual([['page:stock', 'page:stock-take', 'page:currency']])

  countPageView(manager, 'stock')
  await vi.advanceTimersByTimeAsync(30_000)
  expect(sent().at(-1)).toEqual(['page:stock'])
})

it.each([[null], [{}], [{ id: 0, Username: 'x' }], [{ id: 4, Username: ' ' }]])('counts nothing for %o', (employee) => {
  countPageView(employee, 'stock')
  expect(appUsage.getQueueSize()).toBe(0)
})
