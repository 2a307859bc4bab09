/*
 * Checks how unfinished work passes from page to page through one shared local storage. Each
 * simulated page loads the module afresh, keeps or leaves its work, and a later page claims what
 * no open page owns, the newest first.
 */
import { beforeEach, expect, it, vi } from 'vitest'

/** A page of its own. The others are gone by then. */
async function openPage() {
  // Without the reset the import would come from the module cache, and all the pages would share
  // one `thisPage`.
  vi.resetModules()
  const { keptWork } = await import('./keptWork')
  return keptWork<{ text: string }>('order', 'mulonga_cairo')
}

beforeEach(() => localStorage.clear())

it('keeps the work of each tab until that is sent, given up or gone on with', async () => {
  const [first, second, third] = [await openPage(), await openPage(), await openPage()]
  first.keep({ text: 'first' })
  second.keep({ text: 'second' })
  third.keep({ text: 'third' })
  third.giveUp()

  const next = await openPage()
  expect(await next.leftBehind()).toEqual({ text: 'second' })
  next.keep({ text: 'second, and more' })
  next.giveUp()

  const last = await openPage()
  expect(await last.leftBehind()).toEqual({ text: 'first' })
  last.giveUp()
  expect(await last.leftBehind()).toBeNull()
  expect(localStorage).toHaveLength(0)
})

it('offers again what was left without an answer, in the same page too', async () => {
  const gone = await openPage()
  gone.keep({ text: 'half written' })
  const next = await openPage()
  await next.leftBehind()
  expect(await next.leftBehind()).toBeNull()
  // The page owns what it has claimed, so it isn't offered that again until `leave` puts a fresh
  // page id on the entry.
  next.leave()
  expect(await next.leftBehind()).toEqual({ text: 'half written' })
})

it('offers one after the other what two tabs have left', async () => {
  for (const text of ['first', 'second']) {
    const tab = await openPage()
    tab.keep({ text })
    tab.leave()
  }
  const next = await openPage()
  expect(await next.leftBehind()).toEqual({ text: 'second' })
  next.giveUp()
  expect(await next.leftBehind()).toEqual({ text: 'first' })
})
