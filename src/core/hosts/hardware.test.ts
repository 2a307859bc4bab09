/*
 * Runs hardwareBridge against fake shells planted on window.hardwareIPC or window.shellBridge, and
 * checks rawPrintAddress by itself. A test offers only the operations it needs, then compares what
 * reached the fake with what the bridge returned. The bridge looks at window again on a call, so a
 * shell can be swapped halfway through a test. Both globals are deleted afterwards, since a
 * leftover would count as a shell in the next test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { hardwareBridge, rawPrintAddress } from './hardware'

beforeEach(() => void vi.spyOn(console, 'log').mockReturnValue())
afterEach(() => {
  delete window.hardwareIPC
  delete window.shellBridge
})

it.each([
  [{ dataUrl: 'data:application/pdf;base64,QUJD' }, 'QUJD'],
  [{ base64: ' QU\nJD\r\n ' }, 'QUJD'],
  [{ base64: 'data:image/png;base64,QUJD' }, 'QUJD'],
])('a receipt reaches the printer as data alone: %o', async (request, base64) => {
  const printBase64 = vi.fn().mockResolvedValue({ success: true })
  window.hardwareIPC = { printBase64 }
  expect(await hardwareBridge.printBase64({ ...request, printer: 'POS-58', copies: 2 })).toBe(true)
  expect(printBase64).toHaveBeenCalledWith(expect.objectContaining({ base64, deviceName: 'POS-58', copies: 2 }))
  // Without data the bridge returns false before it looks for a shell, so the count below stays at
  // one.
  expect(await hardwareBridge.printBase64({})).toBe(false)
  expect(printBase64).toHaveBeenCalledOnce()
})

it('asks an older shell over its channel', async () => {
  const hardwareInvoke = vi.fn().mockResolvedValue({ success: true })
  window.shellBridge = { hardwareInvoke }
  await hardwareBridge.diagnosePrinter('Zebra')
  expect(hardwareInvoke).toHaveBeenCalledWith('printing:diagnose', { printer: 'Zebra' })
  expect(await hardwareBridge.diagnosePrinter('')).toEqual({ success: false, error: 'Printer name is required' })
})

it("sends a refused PDF a second time, but never asks twice for a file that isn't there", async () => {
  vi.useFakeTimers()
  const printPdf = vi.fn().mockResolvedValueOnce({ ok: false }).mockResolvedValue(true)
  window.hardwareIPC = { printPdf }
  const printed = hardwareBridge.printPdf({ base64: 'QUJD' })
  // The bridge waits 500 ms before the second attempt. The async variant also lets pending
  // promises settle, so that timer exists before the clock reaches it.
  await vi.advanceTimersByTimeAsync(500)
  expect(await printed).toBe(true)
  printPdf.mockClear().mockResolvedValue({ ok: false })
  // Only base64 or buffer earns a second attempt. A path starts no timer, so this await ends
  // although the clock stands still.
  expect(await hardwareBridge.printPdf({ filePath: '/tmp/a.pdf' })).toBe(false)
  expect(printPdf).toHaveBeenCalledOnce()
  vi.useRealTimers()
})

it('the shell says which printer receipts go to, the page only where the shell is silent', async () => {
  localStorage.setItem('defaultPosPrinter', 'Old')
  // A null from the shell is an answer, so "Old" isn't consulted; the rejection further down is
  // what leads to it.
  window.hardwareIPC = { getDefaultPosPrinter: async () => null }
  expect(await hardwareBridge.getDefaultPosPrinter()).toBeNull()
  window.hardwareIPC = {
    getDefaultPosPrinter: () => Promise.reject(new Error('gone')),
    getPrinters: async () => [{ name: 'A' }, { displayName: 'B' }, {}],
  }
  expect(await hardwareBridge.getDefaultPosPrinter()).toBe('Old')
  expect(await hardwareBridge.getPrinters()).toEqual(['A', 'B'])
})

it('writes the address of the raw-printing app with its data encoded', () => {
  expect(rawPrintAddress('a+/=', { addFeed: true })).toBe('rawbt:base64,a%2B%2F%3D,10,0')
})
