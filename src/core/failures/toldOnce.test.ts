/*
 * Checks that loads, dialogs, presses and uncaught failures each reach the user once and in the
 * right place. The demo service answers the `probe` paths with 500 and "Down". The test plays the
 * host component: it collects the notice events and sends action events back. Notices and toasts
 * are shared by the tests, so they are emptied after each one.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useDemo } from '@/testing/demo'
import { confirmDialog, leaveDialog } from '@/testing/dialogs'
import { ask } from '@/core/dialogs/questions'
import { useAction, useLoad } from '@/core/kit/load'
import { toasts } from '@/core/messages/toasts'
import { franchise, get, post } from '@/core/requests/http'
import { createApp } from 'vue'
import { afterWrite, tellFailure } from './errorHandler'
import { showUncaughtFailures } from './uncaught'
import { noticeActionEvent, noticeEvent, type ErrorUxNotice } from './present'

const { controls } = useDemo()
const notices: ErrorUxNotice[] = []
window.addEventListener(noticeEvent, (event) => notices.push((event as CustomEvent<ErrorUxNotice>).detail))

const read = (what = 'list') => get(franchise`probe/${what}`)
const write = () => post(franchise`probe/save`)
const press = ({ id }: ErrorUxNotice, action: string) =>
  window.dispatchEvent(new CustomEvent(noticeActionEvent, { detail: { id, action } }))

const shown = () => [...notices, ...toasts].map(({ message }) => message)
const shownNotices = () => notices.map(({ title, message }) => [title, message])

/**
 * Moves on by a minute per test, far beyond the 4500 ms in which a repeated key is held back.
 */
let now = Date.now()
beforeEach(() => {
  // Each test has an outage of its own.
  vi.setSystemTime((now += 60_000))
  // Without a host, banners and modals would become toasts and no notice event would come.
  window.__errorUxHostReady = true
  controls.behave({ path: 'probe', status: 500, reply: { message: 'Down' } })
})
afterEach(() => {
  // Leaving a notice unanswered would keep it waiting, and the next test's "Down" would join it
  // instead of being shown.
  notices.splice(0).forEach((notice) => press(notice, 'dismiss'))
  toasts.length = 0
})

it('tells a failed load in its place only, however many requests it made', async () => {
  const requests = [read('items'), read('prices')]
  const load = useLoad(() => Promise.all(requests), [])
  await load.run()
  // `Promise.all` fails with the first request. Waiting for the second as well gives a late notice
  // the chance to show up.
  await Promise.allSettled(requests)
  expect([load.failure, shown()]).toEqual(['Down', []])
})

it('tells the failed work of a dialog inside it only', async () => {
  // Not awaited, since the question stays open while its work fails.
  void ask({ title: 'Save?', work: write })
  expect([await confirmDialog('Save?'), shown()]).toEqual(['Down', []])
  await leaveDialog('Save?')
})

it('tells what nobody caught by its own words, an outage once, and a slip in the code as one', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = createApp({})
  showUncaughtFailures(app)
  // Both failures are told under the key `read|Down`, so the second is a repeat.
  for (const request of [read('items'), read('prices')])
    app.config.errorHandler!(await request.catch((failure: unknown) => failure), null, '')
  app.config.errorHandler!(new TypeError('x is undefined'), null, '')
  expect(shownNotices()).toEqual([
    ['An Error Occurred', 'Down'],
    ['Unexpected Error', 'x is undefined'],
  ])
})

it('tells a failed write although the notice of another request says the same', async () => {
  await useAction(() => read()).run()
  await useAction(write).run()
  await useAction(write).run()
  // One for the read and one for each write: writes skip the check for repeats and never join a
  // standing notice.
  expect(shownNotices()).toHaveLength(3)
})

it('stands for the loads that fail with the same words, and brings them all back', async () => {
  const retries = [vi.fn(), vi.fn()]
  for (const [index, onRetry] of retries.entries())
    tellFailure(await read(`list${index}`).catch((failure: unknown) => failure), undefined, { onRetry })
  // The second load joins the notice of the first, and a single press then answers both.
  expect(notices).toHaveLength(1)
  press(notices[0]!, 'retry')
  await vi.waitFor(() => expect(retries.map(({ mock }) => mock.calls.length)).toEqual([1, 1]))
})

it('tells a failed press once, and never offers to repeat its write', async () => {
  await useAction(write, 'Could not save').run()
  expect(shown()).toEqual(['Down'])
  // The list has to match in length too, so a "Retry" in it would fail the test.
  expect(notices[0]).toMatchObject({ title: 'Could not save', actions: [{ id: 'create_ticket' }, { id: 'dismiss' }] })
})

it('offers "Retry" for a press that only read', async () => {
  await useAction(read).run('items')
  expect(notices[0]!.actions[0]!.label).toBe('Retry')
  controls.behave({ path: 'probe', reply: [] })
  press(notices[0]!, 'retry')
  // The first request and its repetition make two.
  await vi.waitFor(() => expect(controls.requests('probe/items')).toHaveLength(2))
})

it('keeps a write a success when its reload fails', async () => {
  // Resolves although the reload failed; the notice says that the change itself was saved.
  await afterWrite(read())
  expect(shown()).toEqual([expect.stringContaining('The change was saved')])
})
