/*
 * Checks how a device gets its id and name, and how a phone's insets and a window's description
 * are worked out. The host is played by bridges put on `window` and by a fixed browser
 * fingerprint, while stored ids go through the real Storage, so one test's id is still there for
 * the next.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { Storage } from '@/core/storage/storage'
import { getDeviceID, getPCName, usableId } from './device'
import { DeviceDetection } from './deviceDetection'

vi.mock('@fingerprintjs/fingerprintjs', () => ({
  load: async () => ({ get: async () => ({ visitorId: 'browser-print' }) }),
}))

afterEach(() => {
  // With a bridge left behind, the following tests would no longer run as a plain browser.
  delete window.shellBridge
  delete window.hardwareIPC
})

// In the record, `hardware` is looked at first but holds only zeros, so the search moves on to
// `id` and never needs `other`.
it.each([
  ['00000000-0000-0000-0000-000000000000', null],
  ['FFFFFFFF-FFFF-FFFF-FFFF-FFFFFFFFFFFF', null],
  ['[object Object]', null],
  [' a-1 ', 'a-1'],
  [{ hardware: '000', id: 'b-2', other: 'c' }, 'b-2'],
  [['', 'none', { serial: 's-3' }], 's-3'],
  [42, null],
])('takes from %o the id %s', (answer, id) => {
  expect(usableId(answer)).toBe(id)
})

it('a browser keeps its id, and replaces one that means nothing', async () => {
  // A placeholder counts as no id, so the fingerprint is asked for and stored in its place.
  await Storage.setDeviceID('unknown')
  expect(await getDeviceID()).toBe('browser-print')
  await Storage.setDeviceID('kept')
  expect(await getDeviceID()).toBe('kept')
})

it('the desktop shell names its machine anew each time', async () => {
  await Storage.setDeviceID('copied-profile')
  window.shellBridge = { hardwareInvoke: async () => ({ machineId: 'machine-9' }) }
  window.hardwareIPC = { getPcName: async () => ({ hostname: 'TILL 3/front' }) }
  expect(await getDeviceID()).toBe('machine-9')
  expect(await getPCName()).toBe('TILL-3-front')
})

it('a shell that never tells its name keeps no booking from being sent', async () => {
  vi.useFakeTimers()
  window.shellBridge = { hardwareInvoke: async () => 'machine-9' }
  window.hardwareIPC = { getPcName: () => new Promise(() => {}) }
  const name = getPCName()
  // The name is asked for twice, once through getHostname and once directly, and each attempt
  // gives up after 2500 ms. So 6000 ms outlasts both, and the machine id is used instead.
  await vi.advanceTimersByTimeAsync(6000)
  vi.useRealTimers()
  expect(await name).toMatch(/machine-9$/)
})

// The last agent matches two makers: the base insets take it for a Pixel (top 24), the adjustments
// for a Samsung (times 1.1), which gives 26.4 and so 26.
it.each([
  ['Samsung SM-S911', 'Galaxy S23', { top: 35, bottom: 17 }],
  ['Samsung SM-A536', 'Galaxy A53', { top: 35, bottom: 9 }],
  ['Redmi Note 12', 'Redmi', { top: 33, bottom: 4 }],
  ['Pixel 7 by Samsung', 'Pixel', { top: 26, bottom: 0 }],
])('keeps the screens of a %s (%s) inside its edges', async (agent, model, insets) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)
  const device = {
    model,
    isSamsungDevice: DeviceDetection.isSamsungDevice(),
    isPixelDevice: DeviceDetection.isPixelDevice(),
    isXiaomiDevice: DeviceDetection.isXiaomiDevice(),
  }
  const final = DeviceDetection.calculateFinalInsets(
    await DeviceDetection.getSafeAreaInsets(),
    DeviceDetection.getManufacturerAdjustments(device),
  )
  expect(final).toMatchObject(insets)
})

// At 768 the window still counts as mobile. At 769 touch points alone don't make it so, but the
// user agent can, and a width of 0 isn't taken for a narrow window.
it.each([
  [768, 5, 'Desktop', 'Mobile Browser'],
  [769, 5, 'Desktop', 'Desktop Browser'],
  [769, 0, 'Android tablet', 'Tablet Browser'],
  [0, 0, 'Desktop', 'Desktop Browser'],
])('a window %i wide with %i touch points on "%s" is a %s', async (width, touchPoints, agent, description) => {
  vi.spyOn(window, 'innerWidth', 'get').mockReturnValue(width)
  vi.spyOn(navigator, 'maxTouchPoints', 'get').mockReturnValue(touchPoints)
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)
  expect(await DeviceDetection.getDeviceDescription()).toBe(description)
})
