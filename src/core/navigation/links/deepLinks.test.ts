/*
 * Runs the deep link service against a pretended shell, with the router's `followLink` and the
 * store's `dispatch` replaced by mocks. `openShell` puts the shell on `window` and starts the
 * service, which hands its callbacks to `listeners`. A test then delivers links by calling those,
 * and looks at what was dispatched, opened, marked or shown.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { decodeRecord } from '@/core/values/base64'
import { deepLinkService } from './deepLinks'
import type { DeepLinkEventData } from '@/core/hosts/bridges'
import { followLink } from '../router'
import { toasts } from '@/core/messages/toasts'

vi.mock('../router', () => ({ followLink: vi.fn().mockResolvedValue(undefined) }))

type Listener = (data: DeepLinkEventData) => void
const listeners: Record<string, Listener> = {}
const markDeepLinkProcessed = vi.fn()
const dispatch = vi.fn()
const auth = {
  mobileUser: { email: 'owner@example.com' },
  store: { StoreDB: 'cairo' },
  user: { Username: 'Chanda', password: '1234' },
}

beforeEach(() => {
  toasts.length = 0
  dispatch.mockReset().mockResolvedValue({ success: true })
  vi.mocked(followLink).mockClear()
  markDeepLinkProcessed.mockClear()
  vi.spyOn(console, 'error').mockReturnValue()
})
// Makes the next `initialize` listen and read the waiting link again; while the service counts as
// initialized, it returns before both.
afterEach(() => deepLinkService.cleanup())

function openShell(waiting?: DeepLinkEventData | Promise<DeepLinkEventData>) {
  const on = (kind: string) => (listener: Listener) => {
    listeners[kind] = listener
  }
  window.deepLinkAPI = {
    getPendingDeepLink: async () => waiting,
    markDeepLinkProcessed,
    onDeepLinkAuth: on('auth'),
    onDeepLinkSession: on('session'),
    onDeepLinkError: on('error'),
    onDeepLink: on('page'),
  }
  return deepLinkService.initialize({ dispatch })
}

it('signs in once, however early and often the shell delivers a link', async () => {
  // The pending link stays unanswered until `release`, which keeps the service in the middle of
  // its start: the first link is queued, not followed.
  let release = (_data: DeepLinkEventData) => {}
  const ready = openShell(new Promise((resolve) => (release = resolve)))
  listeners.auth!({ hasAuth: true, auth, page: 'Reports', timestamp: 5 })
  expect(dispatch).not.toHaveBeenCalled()
  release({})
  await ready
  // The same kind with the same timestamp 5 is dropped as a repeat. The session link below also
  // has 5 but passes, since each kind remembers its own last timestamp. That makes two dispatches
  // from three deliveries.
  listeners.auth!({ hasAuth: true, auth, timestamp: 5 })
  listeners.session!({ hasSession: true, sessionId: 's-1', store: 'cairo', page: 'GRV', timestamp: 5 })
  await vi.waitFor(() => expect(dispatch).toHaveBeenCalledTimes(2))
  expect(dispatch.mock.calls).toEqual([
    ['deepLinkLogin', { ...auth, page: 'Reports' }],
    [
      'sessionLogin',
      { sessionId: 's-1', store: { StoreDB: 'cairo', StoreName: 'cairo' }, page: 'GRV', device: undefined },
    ],
  ])
})

// A session link is left unmarked, as the shell keeps it until the next one. Sign-in records and
// simple links are marked before they are followed.
it.each([
  [{ hasAuth: true, auth }, 1],
  [{ hasSession: true, sessionId: 's-1' }, 0],
  [{ page: 'grv' }, 1],
])('of a link that opened the client (%o) the shell hears %i times that it was taken', async (waiting, times) => {
  await openShell(waiting)
  expect(markDeepLinkProcessed).toHaveBeenCalledTimes(times)
})

it('opens the screen of a simple link, and the stock screen for one that nobody knows', async () => {
  await openShell()
  listeners.page!({ page: 'grv' })
  // A plain object would find an inherited member under this key. The service looks it up in a
  // `Map`, which finds nothing and falls back to the stock screen.
  listeners.page!({ page: 'constructor' })
  await flushPromises()
  expect(vi.mocked(followLink).mock.calls).toEqual([[{ name: 'GRV' }], [{ name: 'stock' }]])
})

it('says what is wrong with a link and asks no server about half a record', async () => {
  // The record lacks `user`, so it is refused while it is being read, which comes before the
  // dispatch.
  await openShell({ hasAuth: true, auth: { mobileUser: auth.mobileUser, store: auth.store } })
  expect(dispatch).not.toHaveBeenCalled()
  dispatch.mockResolvedValue({ success: false, error: 'Session lookup returned failure' })
  listeners.session!({ hasSession: true, sessionId: 's-1' })
  listeners.error!({})
  await vi.waitFor(() => expect(toasts).toHaveLength(3))
  // Sorted because the shell's own error is shown at once, while the session's failure has to wait
  // for its sign-in.
  expect(toasts.map(({ message }) => message).sort()).toEqual([
    'Failed to process authentication data: Missing required authentication data in deep link',
    'Failed to process deep link: Unknown error',
    'Failed to process session deep link: Session lookup returned failure',
  ])
})

it('never mixes the sessions of two links', async () => {
  await openShell()
  let running = 0
  dispatch.mockImplementation(async () => {
    running += 1
    expect(running).toBe(1)
    // The pause keeps the first sign-in open while the second link is already waiting for its
    // turn.
    await new Promise((resolve) => setTimeout(resolve, 5))
    running -= 1
    return { success: true }
  })
  listeners.auth!({ hasAuth: true, auth, timestamp: 1 })
  listeners.session!({ hasSession: true, sessionId: 's-1', timestamp: 2 })
  await vi.waitFor(() => expect(dispatch).toHaveBeenCalledTimes(2))
})

it('writes links that it reads back, names in any script included', () => {
  // `page: 'x'` is dropped from the record, and the link's `page` comes from `pageName` alone. The
  // given `user` replaces the test user as a whole; the two aren't merged.
  const { link, authData } = deepLinkService.generateTestDeepLink({
    pageName: 'reports',
    authData: { user: { name: 'Łucja' }, page: 'x' },
  })
  const { searchParams } = new URL(link)
  expect(decodeRecord(searchParams.get('auth')!)).toEqual(authData)
  expect(searchParams.get('page')).toBe('reports')
  expect(authData).toMatchObject({ user: { name: 'Łucja' } })
  expect(authData).not.toHaveProperty('page')
})
