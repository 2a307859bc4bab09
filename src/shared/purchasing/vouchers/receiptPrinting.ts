/*
 * Prints a voucher as a receipt by one of three routes: the print service, an app on the phone, or
 * a printer of the desktop shell. The last two first fetch Base64 data from the service and hand
 * it to the hardware bridge, while the first lets the service print by itself. In the shell a
 * refused print is tried again as a document, and then offered as a download. Steps are written to
 * the print log along the way, which the user can copy after a failure.
 */
import { fileFromBase64, stripMimeType } from '@/core/values/base64'
import { copyText } from '@/core/hosts/clipboard'
import { messageOf } from '@/core/failures/messageOf'
import { isRecord } from '@/core/values/shapes'
import { download } from '@/core/hosts/files'
import { hardwareBridge } from '@/core/hosts/hardware'
import { get, onlinePrinting, onlineSales, post } from '@/core/requests/http'
import { showError, showInfo, showSuccess } from '@/core/messages/messages'
import { getPrintLogs, printDebug } from '@/core/hosts/printLog'
import { ask, askFor, confirmed } from '@/core/dialogs/questions'
import type { PrintOptions } from './voucherPrinting'

/** A voucher as a receipt, on whatever printer the device has. */
export async function printReceipt(
  grvNumber: number | string,
  database: string,
  way: PrintOptions['way'],
): Promise<void> {
  try {
    // Without the await, a rejected print would pass by the catch and leave no entry in the log.
    await print(grvNumber, database, way)
  } catch (failure) {
    printDebug('GRV:print:error', messageOf(failure))
    throw failure
  }
}

async function print(grvNumber: number | string, database: string, way: PrintOptions['way']): Promise<void> {
  printDebug('GRV:print:start', { grvNumber, note: 'User chose Receipt (POS)' })
  printDebug('GRV:print:storeDB', { storeDB: database })
  // A store without settings gets an empty object, so the kind of printer becomes an empty text
  // and the service request still has something to spread.
  const settings = (await get<{ posType?: string } | null>(onlineSales`settings/${database}/Online`)) ?? {}
  printDebug('GRV:print:loadSettings:done')
  printDebug('GRV:print:platform', { isDesktopShell: hardwareBridge.isDesktopShell() })

  const receipt = { grvNumber, database, posType: settings.posType ?? '' }
  // The order decides: "service" wins on every device, but "station" counts only in the desktop
  // shell. On a phone "station" therefore prints through the app, like any way other than
  // "service".
  if (way === 'service') await printThroughService(receipt, settings)
  else if (!hardwareBridge.isDesktopShell()) await printOnPhone(receipt)
  else if (way === 'station') await printThroughService(receipt, settings)
  else await printInShell(receipt)
}

interface Receipt {
  grvNumber: number | string
  database: string
  /** Kind of receipt printer that the store has; "PDF" asks for a document instead. */
  posType: string
}

/** An app on the phone prints the raw data; a plain browser has nobody to hand it to. */
async function printOnPhone(receipt: Receipt): Promise<void> {
  printDebug('GRV:print:mobile:usingRawbt')
  // The printer's name stays empty, because on this route nobody has chosen one.
  const base64 = await printData(receipt, '')
  if (!base64) throw new Error('No print data received')
  if (!(await hardwareBridge.printBase64({ base64, addFeed: true, addCut: true })))
    throw new Error('RawBT printing failed')
  showSuccess('Sent to RawBT for printing')
}

async function printThroughService({ database, grvNumber }: Receipt, settings: object): Promise<void> {
  // Three results are possible: a name, undefined for "let the service decide", and null for
  // "cancelled". Only null stops the request, so a check for a falsy value would break printing
  // from devices that name no printers.
  const Printer = hardwareBridge.isDesktopShell() ? await choosePrinter() : await leavePrinterToService()
  if (Printer !== null) await post(onlinePrinting`printing/${database}/printGRV/${grvNumber}`, { ...settings, Printer })
}

/** Only the desktop shell knows printers. Null for whoever doesn't want that. */
async function leavePrinterToService(): Promise<undefined | null> {
  const text = 'This device names no printers. The print service will use the one that it knows.'
  return (await confirmed({ title: 'Select Printer', text, confirm: 'Print', cancel: 'Cancel' })) ? undefined : null
}

async function printInShell(receipt: Receipt): Promise<void> {
  const printer = await choosePrinter()
  if (!printer) return
  printDebug('GRV:print:printer:selected', { printerName: printer })
  const base64 = await printData(receipt, printer)
  if (!base64) throw new Error('No print data received from server')

  // False means that neither the raw data nor a document was accepted; a bridge call that throws
  // skips the offer below and goes up to the caller.
  const isPrinted = await printAnyWay(receipt, printer, base64)
  printDebug('GRV:print:hardwareBridge:result', { ok: isPrinted })
  if (isPrinted) showSuccess('GRV printed successfully')
  else await offerDocument(receipt, printer, base64)

  // A default that can't be read counts as none, so the question is asked then too.
  if (printer === (await usualPrinter())) return
  const isUsual = await confirmed({
    title: 'Make default printer?',
    text: 'Use this printer automatically next time on this device',
  })
  // Failing to remember the printer is ignored, since the receipt has been dealt with by now.
  if (isUsual) await hardwareBridge.setDefaultPosPrinter(printer).catch(() => undefined)
}

const usualPrinter = () => hardwareBridge.getDefaultPosPrinter().catch(() => null)

async function choosePrinter(): Promise<string | null> {
  const printers = await hardwareBridge.getPrinters()
  printDebug('GRV:print:printers:fetched', { count: printers.length, printers })
  if (printers.length === 0) throw new Error('No printers detected on this device')
  const usual = await usualPrinter()
  // The default is preselected only while it is still among the printers. With "A" as default, a
  // list of just "B" preselects "B", whereas "B" and "C" leave the choice open.
  const initial = printers.find((name) => name === usual) ?? (printers.length === 1 ? printers[0] : null)
  return askFor({
    title: 'Select Printer',
    icon: 'question',
    field: { label: 'Select Printer', kind: 'choice', options: printers, initial, required: true },
    confirm: 'Print',
    closeButton: true,
  })
}

/** Raw data that the printer doesn't take may still print as a document: first the same data, then one made for it. */
async function printAnyWay(receipt: Receipt, printer: string, base64: string): Promise<boolean> {
  const asDocument = (data: string) => hardwareBridge.printPdf({ base64: data, deviceName: printer })
  // Data that is a PDF already has no raw form to try, so this single attempt decides.
  if (isPdf(base64)) {
    printDebug('GRV:print:attempt:pdf')
    return asDocument(base64)
  }
  // Each attempt runs only after the one before reported false, which keeps a receipt from coming
  // out twice.
  if (await hardwareBridge.printBase64({ base64, deviceName: printer, addFeed: true, addCut: true })) return true
  printDebug('GRV:print:fallbackToPdf:samePayload')
  if (await asDocument(base64)) return true
  const document = await documentOf(receipt, printer)
  // An empty text means that no document could be had, and it must not reach the printer.
  return document !== '' && asDocument(document)
}

async function offerDocument(receipt: Receipt, printer: string, base64: string): Promise<void> {
  if (!isPdf(base64)) printDebug('GRV:print:prepareDownloadPdf')
  // A PDF in hand is used again; for raw data the service is asked for a document.
  const document = isPdf(base64) ? base64 : await documentOf(receipt, printer)
  const { by } = await ask({
    title: 'Printing failed',
    text: 'Hardware bridge was not able to print the payload. You can download the PDF and print it manually or view diagnostic logs.',
    icon: 'error',
    confirm: 'View Logs',
    deny: document ? 'Download PDF' : undefined,
    cancel: 'Close',
  })
  if (by === 'confirm') await copyLogs()
  // The download button has a label only when there is a document, so an empty one isn't saved.
  if (by === 'deny') save(document, `GRV-${receipt.grvNumber}.pdf`)
}

/** The voucher as a PDF; an empty text when the service has none. */
async function documentOf(receipt: Receipt, printer: string): Promise<string> {
  printDebug('GRV:print:fallbackToPdf:serverRequest')
  try {
    // Only the kind of printer is replaced, in a copy, so the caller's receipt keeps its own. A
    // failure becomes an empty text, and the dialog with the logs can still open.
    const base64 = await printData({ ...receipt, posType: 'PDF' }, printer)
    printDebug('GRV:print:fallbackToPdf:serverResponse', { hasBase64: base64 !== '', isPdf: isPdf(base64) })
    return base64
  } catch (error) {
    printDebug('GRV:print:fallbackToPdf:serverError', messageOf(error))
    return ''
  }
}

async function printData({ grvNumber, database, posType }: Receipt, printer: string): Promise<string> {
  const url = onlinePrinting`printing/${database}/printGRV/${grvNumber}`
  const payload = { posType, printer }
  printDebug('GRV:print:request', { url, payload })
  const reply = await post(url, payload)
  // The service may answer with a record that holds the data or with the bare text. Anything else
  // ends as an empty text, which callers treat as "no data".
  const data = isRecord(reply) ? reply.base64 : reply
  // The prefix has to go before `isPdf` looks at how the text begins.
  const base64 = typeof data === 'string' ? stripMimeType(data) : ''
  printDebug('GRV:print:response', { type: typeof reply, hasBase64: base64 !== '', base64Len: base64.length })
  return base64
}

/** How the Base64 text of every PDF begins. */
const isPdf = (base64: string) => base64.startsWith('JVBERi0')

async function copyLogs(): Promise<void> {
  // The console comes first, because the message about a refused clipboard sends the user there.
  console.log('[PRINT] Logs export →', getPrintLogs())
  await copyText(JSON.stringify(getPrintLogs(), null, 2)).catch(() => {
    throw new Error("The browser didn't allow copying. Its console shows the logs.")
  })
  showInfo('Logs copied to clipboard')
}

function save(base64: string, name: string): void {
  // A failed download is only shown and not thrown, so the question about the default printer can
  // still follow.
  try {
    download(fileFromBase64(base64, 'application/pdf'), name)
    showSuccess('PDF downloaded')
  } catch {
    showError('Failed to download PDF')
  }
}
