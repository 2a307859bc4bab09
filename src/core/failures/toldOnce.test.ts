import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useDemo } from '@/testing/demo'
import { confirmDialog, leaveDialog } from '@/testing/dialogs'
import { noticesShown } from '@/testing/failures'
import { ask } from '@/core/dialogs/questions'
import { useAction, useLoad } from '@/core/kit/load'
import { toasts } from '@/core/messages/toasts'
import { franchise, get, post } from '@/core/requests/http'
import { afterWrite, inBackground, withFailureNotice } from './errorHandler'
import { noticeActionEvent, noticeEvent, type ErrorUxNotice } from './present'

const { controls } = useDemo()
const notices: ErrorUxNotice[] = []
window.addEventListener(noticeEvent, (event) => notices.push((event as CustomEvent<ErrorUxNotice>).detail))

/** As the store's actions ask. */
const read = (what = 'list') => withFailureNotice(get(franchise`probe/${what}`))
const write = () => withFailureNotice(post(franchise`probe/save`))
const ignore = () => undefined
const press = ({ id }: ErrorUxNotice, action: string) =>
  window.dispatchEvent(new CustomEvent(noticeActionEvent, { detail: { id, action } }))

async function shown(): Promise<string[]> {
  await noticesShown()
  return [...notices, ...toasts].map(({ message }) => message)
}

let now = Date.now()
beforeEach(() => {
  // Each test has an outage of its own.
  vi.setSystemTime((now += 60_000))
  window.__errorUxHostReady = true
  controls.behave({ path: 'probe', status: 500, reply: { message: 'Down' } })
})
afterEach(() => {
  notices.splice(0).forEach((notice) => press(notice, 'dismiss'))
  toasts.length = 0
})

it('tells a failed load in its place only, however many requests it made', async () => {
  const requests = [read('items'), read('prices')]
  const load = useLoad(() => Promise.all(requests), [])
  await load.run()
  await Promise.allSettled(requests)
  expect([load.failure, await shown()]).toEqual(['Down', []])
})

it('tells the failed work of a dialog inside it only', async () => {
  void ask({ title: 'Save?', work: write })
  expect([await confirmDialog('Save?'), await shown()]).toEqual(['Down', []])
  await leaveDialog('Save?')
})

it('raises one notice for an outage whose failures are swallowed, and none for loads in the background', async () => {
  await withFailureNotice(get(franchise`probe`), undefined, inBackground).catch(ignore)
  expect(await shown()).toEqual([])
  await Promise.allSettled([read('items'), read('prices'), write()])
  expect(await shown()).toEqual(['Down'])
  vi.setSystemTime((now += 60_000))
  await read('taxes').catch(ignore)
  expect(await shown()).toEqual(['Down'])
})

it('tells a swallowed write although a load has just shown the same words', async () => {
  await useLoad(() => read(), null).run()
  await write().catch(ignore)
  expect(await shown()).toEqual(['Down'])
})

it.each([write, () => post(franchise`probe/save`)])(
  'tells a failed press once, and never offers to repeat its write',
  async (work) => {
    await useAction(work, 'Could not save').run()
    expect(await shown()).toEqual(['Down'])
    expect(notices[0]).toMatchObject({ title: 'Could not save', actions: [{ id: 'create_ticket' }, { id: 'dismiss' }] })
  },
)

it('offers "Retry" for a press that only read', async () => {
  await useAction(read).run('items')
  expect(notices[0]!.actions[0]!.label).toBe('Retry')
  controls.behave({ path: 'probe', reply: [] })
  press(notices[0]!, 'retry')
  await vi.waitFor(() => expect(controls.requests('probe/items')).toHaveLength(2))
})

it('keeps a write a success when its reload fails', async () => {
  await afterWrite(read())
  expect(await shown()).toEqual([expect.stringContaining('The change was saved')])
})
