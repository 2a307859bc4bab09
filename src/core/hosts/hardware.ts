import { stored } from '@/core/storage/stored'
import { messageOf } from '@/core/failures/messageOf'
import type { Address } from '@/core/requests/http'
import { unlessStopped } from '@/core/navigation/waiting/holding'
import { openInOtherApp } from '@/core/navigation/unsaved'
import { isRecord } from '@/core/values/shapes'
import { printDebug } from './printLog'
import { settings } from '@/core/requests/settings'
import type { HardwareCapabilities, HardwareIPC, PrinterDiagnosis } from './bridges'
import { isPhoneWrapper, phonePlatform } from './host'

/** Raw data for a receipt printer. Further fields reach the shell as they are. */
export interface RawPrint {
  base64?: string
  /** The same data as a data URL, as an alternative. */
  dataUrl?: string
  /** The printer under any of these names; none means the default one. */
  deviceName?: string
  printer?: string
  printerName?: string
  addFeed?: boolean
  addCut?: boolean
  [option: string]: unknown
}

interface PdfPrint {
  /** None means the default printer. */
  deviceName?: string
  filePath?: string
  base64?: string
  buffer?: ArrayBuffer | Uint8Array
  [option: string]: unknown
}

const noHardware: HardwareCapabilities = {
  platform: 'web',
  isWindows: false,
  isLinux: false,
  printerModuleAvailable: false,
  printerServiceAvailable: false,
  linuxCupsCommandAvailable: false,
  supportedOperations: { labelPrintRaster: false, printerDiagnostics: false, testZpl: false },
}

/** Printers and data of the workstation. The desktop shell reaches them, an Android phone prints receipts through another app. */
export const hardwareBridge = {
  isDesktopShell: hasHardware,
  ...keepingNobody({
    getCapabilities,
    getPrinters,
    getDefaultPosPrinter,
    setDefaultPosPrinter,
    diagnosePrinter,
    printBase64,
    printPdf,
    printTest,
    getPcData,
    getPcName: async () => (hasHardware() ? window.hardwareIPC?.getPcName?.() : 'web-client'),
    getStoreDB: async () => (hasHardware() ? window.hardwareIPC?.getStoreDB?.() : 'none'),
    setStoreDB: async (database: string) => (hasHardware() ? window.hardwareIPC?.setStoreDB?.(database) : false),
  }),
}

/** A printer may sleep for minutes. */
function keepingNobody<Operations extends object>(operations: Operations): Operations {
  const stoppable = Object.entries(operations).map(
    ([name, ask]: [string, (...values: unknown[]) => Promise<unknown>]) => [
      name,
      (...values: unknown[]) => unlessStopped(ask(...values)),
    ],
  )
  return Object.fromEntries(stoppable) as Operations
}

/** A shell that reaches printers and the like. One that is too old for this is a desktop shell all the same: see `host.ts`. */
function hasHardware(): boolean {
  return Boolean(window.hardwareIPC || window.shellBridge)
}

async function getCapabilities(): Promise<HardwareCapabilities> {
  try {
    const ask = shellOperation<HardwareCapabilities>('getCapabilities', 'hardware:getCapabilities')
    return (await ask?.()) ?? noHardware
  } catch (error) {
    printDebug('HB:getCapabilities:error', messageOf(error))
    return noHardware
  }
}

/** Names of the workstation's printers. */
async function getPrinters(): Promise<string[]> {
  if (!hasHardware()) return []
  printDebug('HB:getPrinters:invoking IPC')
  try {
    const printers = await window.hardwareIPC?.getPrinters?.()
    if (!Array.isArray(printers)) {
      printDebug('HB:getPrinters:received:nonArray', typeof printers)
      return []
    }
    const names = printers
      .map((printer: unknown) => (isRecord(printer) ? printer.name || printer.displayName : printer))
      .filter(Boolean) as string[]
    printDebug('HB:getPrinters:received', { count: names.length, names })
    return names
  } catch (error) {
    printDebug('HB:getPrinters:error', messageOf(error))
    return []
  }
}

/** The receipt printer that this workstation uses unless told otherwise. */
async function getDefaultPosPrinter(): Promise<string | null> {
  try {
    const ask = shellOperation<string | null>('getDefaultPosPrinter', 'hardware:getDefaultPosPrinter')
    if (ask) return await ask()
  } catch {
    // If the shell can't report its default printer, the one stored in this browser is used.
  }
  return stored.defaultPrinter.get()
}

async function setDefaultPosPrinter(printer?: string | null): Promise<unknown> {
  try {
    const tell = shellOperation('setDefaultPosPrinter', 'hardware:setDefaultPosPrinter')
    if (tell) return await tell(printer)
  } catch {
    // If the shell can't store the choice, it is stored in this browser.
  }
  try {
    stored.defaultPrinter.set(printer ?? '')
    return true
  } catch {
    return false
  }
}

async function diagnosePrinter(printer: string): Promise<PrinterDiagnosis> {
  if (!printer) return { success: false, error: 'Printer name is required' }
  try {
    const ask = shellOperation<PrinterDiagnosis>('diagnosePrinter', 'printing:diagnose', (name) => ({ printer: name }))
    return ask
      ? await ask(printer)
      : { success: false, error: 'Printer diagnostics are only available in the desktop app.' }
  } catch (error) {
    return { success: false, error: messageOf(error) }
  }
}

/** Returns whether the receipt printed; on Android, whether the printing app was given it. */
async function printBase64(request: RawPrint): Promise<boolean> {
  const deviceName = request.deviceName ?? request.printer ?? request.printerName
  const { addFeed, addCut } = request
  const base64 = printData(request)
  printDebug('HB:printBase64:start', {
    deviceName,
    hasBase64: Boolean(request.base64),
    hasDataUrl: Boolean(request.dataUrl),
    addFeed,
    addCut,
  })
  if (!base64) {
    printDebug('HB:printBase64:missingBase64')
    return false
  }
  if (isAndroid()) {
    openInOtherApp(rawPrintAddress(base64, request))
    return true
  }
  if (!hasHardware()) return false
  try {
    const print = shellOperation('printBase64', 'hardware:printBase64')
    if (!print) printDebug('HB:printBase64:missingBridge')
    const reply = await print?.({ ...request, base64, deviceName })
    printDebug('HB:printBase64:done', { ok: succeeded(reply), res: reply })
    return succeeded(reply)
  } catch (error) {
    printDebug('HB:printBase64:error', messageOf(error))
    return false
  }
}

/** The address that the raw-printing app on Android listens to. */
export function rawPrintAddress(
  base64: string,
  { addFeed, addCut }: Pick<RawPrint, 'addFeed' | 'addCut'> = {},
): string {
  return `rawbt:base64,${encodeURIComponent(base64)},${addFeed === true ? 10 : 0},${addCut === true ? 1 : 0}`
}

function printData({ base64, dataUrl }: RawPrint): string {
  const data = base64 ?? (typeof dataUrl === 'string' ? dataUrl.slice(dataUrl.indexOf(',') + 1) : '')
  const text = data.trim()
  return (text.includes(',') ? text.split(',')[1]! : text).replace(/\s+/g, '')
}

/** Prints without a dialog. A printer that just woke up often refuses the first time, so data is sent twice. */
async function printPdf(request: PdfPrint): Promise<boolean> {
  if (!hasHardware()) throw new Error('Printing is only available in the desktop app.')
  try {
    const { deviceName, filePath, base64, buffer } = request
    printDebug('HB:printPdf:start', {
      deviceName,
      hasFilePath: Boolean(filePath),
      hasBase64: Boolean(base64),
      hasBuffer: Boolean(buffer),
    })
    let reply = await window.hardwareIPC?.printPdf?.(request)
    if (!succeeded(reply) && (base64 || buffer)) {
      printDebug('HB:printPdf:retry')
      await new Promise((resolve) => setTimeout(resolve, 500))
      reply = await window.hardwareIPC?.printPdf?.(request)
    }
    printDebug('HB:printPdf:done', { ok: succeeded(reply), res: reply })
    return succeeded(reply)
  } catch (error) {
    printDebug('HB:printPdf:error', messageOf(error))
    return false
  }
}

async function printTest(printerName: string): Promise<boolean> {
  if (!hasHardware()) throw new Error('A test print is only available in the desktop app.')
  try {
    printDebug('HB:printTest:start', { printerName })
    const reply = await window.shellBridge?.printTest?.(printerName)
    printDebug('HB:printTest:done', { ok: succeeded(reply), res: reply })
    return succeeded(reply)
  } catch (error) {
    printDebug('HB:printTest:error', messageOf(error))
    throw error
  }
}

/** What the shell, else a service on this machine, tells about the workstation. */
async function getPcData(): Promise<object> {
  try {
    const data = await window.hardwareIPC?.getPcData?.()
    if (data) return data
  } catch {
    // The shell couldn't tell: ask the local hardware service next.
  }
  try {
    const { get } = await import('@/core/requests/http')
    const base = settings.hardwareApi || 'http://localhost:9090/'
    return await get<object>(`${base.endsWith('/') ? base : `${base}/`}utils/getPcData` as Address)
  } catch {
    return { environment: 'web' }
  }
}

/** An operation as the shell offers it: a method of its own, else the same request over the general channel. */
function shellOperation<Reply = unknown>(
  method: keyof HardwareIPC,
  channel: string,
  forChannel = (value: unknown) => value,
) {
  const { hardwareIPC, shellBridge } = window
  const offered = hardwareIPC?.[method] as ((...values: unknown[]) => Promise<Reply>) | undefined
  if (offered) return (...values: unknown[]) => offered.apply(hardwareIPC, values)
  if (!shellBridge?.hardwareInvoke) return undefined
  return (...values: unknown[]) => shellBridge.hardwareInvoke!(channel, ...values.map(forChannel)) as Promise<Reply>
}

/** Depending on its version, the shell replies with a record or a plain boolean. */
function succeeded(reply: unknown): boolean {
  return isRecord(reply) ? reply.ok === true || reply.success === true : Boolean(reply)
}

function isAndroid(): boolean {
  return phonePlatform() === 'android' || (isPhoneWrapper() && /android/i.test(navigator.userAgent))
}
