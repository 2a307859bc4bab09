/*
 * Plays the desktop shell with a fake `window.updateAPI` and follows its effects through the real
 * store. `openShell` installs the fake and calls `init`, which puts its callbacks into
 * `listeners`; a test then fires an event by calling one of them. The store is reset before each
 * test and the fake removed after it, so a test starts without a shell unless it opens one.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { UpdateAPI } from '@/core/hosts/bridges'
import { commit, dispatch, getters, store } from '@/store/store'
import { updateGates, updateService } from './updateService'

type Listener = (event?: unknown) => void
const listeners: Record<string, Listener | undefined> = {}

beforeEach(() => commit('updates/reset'))
afterEach(() => delete window.updateAPI)

function openShell(answers: Partial<UpdateAPI> = {}) {
  const event = (name: string) => (listener: Listener) => {
    listeners[name] = listener
    // Unsubscribing removes the entry, so a test can see from `listeners` whether `init` ended its
    // subscriptions.
    return () => delete listeners[name]
  }
  // By default the shell knows of no update and its operations succeed. `answers` is spread last
  // and so replaces single functions.
  window.updateAPI = {
    check: async () => ({}),
    getCachedUpdate: async () => undefined,
    getCurrentVersion: async () => ({}),
    download: async () => ({ ok: true }),
    install: async () => ({ ok: true }),
    onAvailable: event('available'),
    onNotAvailable: event('notAvailable'),
    onProgress: event('progress'),
    onDownloaded: event('downloaded'),
    onError: event('error'),
    ...answers,
  } as UpdateAPI
  // The store itself can stand for the context, as `init` takes nothing but `commit` from it.
  return updateService.init(store)
}

// A part that does not begin with a digit counts as 0, so "v3.1" is read as 0.1 and comes out
// older than "1.0".
it.each([
  ['1.10', '1.9', 1],
  ['1.2', '1.2.0', 0],
  ['1.99.99', '2', -1],
  ['1.2.3-beta', '1.2.3', 0],
  ['v3.1', '1.0', -1],
  ['', '0.0', 0],
])('version %s against %s: %i', (a, b, order) => {
  expect(updateService.compareVersions(a, b)).toBe(order)
})

it('follows the shell from a known update to a verified installer', async () => {
  const end = openShell({
    getCachedUpdate: async () => ({ currentVersion: '2.1', latestVersion: '2.2', isNewer: true }),
  })
  // `init` does not wait for the cached finding, so it reaches the store a little later.
  await vi.waitFor(() => expect(getters['updates/updatesAvailable']).toBe(true))
  listeners.progress!({ percent: 130 })
  expect(getters['updates/updatesProgressPercent']).toBe(100)
  // The path alone is not enough: with a failed checksum the installer does not count as
  // downloaded.
  listeners.downloaded!({ path: '/tmp/setup', sha256Ok: false })
  expect(getters['updates/updatesDownloading']).toBe(false)
  expect(getters['updates/updatesIsDownloaded']).toBe(false)
  listeners.downloaded!({ path: '/tmp/setup', sha256Ok: true })
  expect(getters['updates/updatesIsDownloaded']).toBe(true)
  end()
  expect(Object.values(listeners).filter(Boolean)).toEqual([])
})

it('a download that can not start ends and says why', async () => {
  // No shell is open yet, so `run` answers NO_API without calling anything.
  await dispatch('updates/downloadUpdate')
  expect(getters['updates/updatesError']).toEqual({ code: 'NO_API', message: 'updateAPI not available' })
  openShell({ download: () => Promise.reject(new Error('The disk is full')) })
  await dispatch('updates/downloadUpdate')
  expect(getters['updates/updatesError']).toEqual({ code: 'EXCEPTION', message: 'The disk is full' })
  expect(getters['updates/updatesDownloading']).toBe(false)
})

it('work in progress holds an install back, a gate that fails does not', async () => {
  // The mocked counts hold for one call. In the second evaluation the print queue is back at its
  // own 0, so only the failing kitchen gate is tested there.
  vi.spyOn(updateGates.printQueue, 'count').mockResolvedValueOnce(1)
  vi.spyOn(updateGates.kitchen, 'count').mockResolvedValueOnce(2)
  const gate = await updateService.evaluateUpdateGate()
  expect(gate).toMatchObject({
    blocked: true,
    reason: '1 background job in progress / 2 open kitchen tickets. Finish or cancel them before installing.',
  })
  // Keeps the warning about the failed gate, which is expected here, out of the test output.
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(updateGates.kitchen, 'count').mockRejectedValueOnce(new Error('gone'))
  expect(await updateService.evaluateUpdateGate()).toEqual({ blocked: false })
})
