/*
 * Runs the offer to print against the demo service and a faked desktop shell, answering the
 * dialogs in the order in which they open. The reply set for printGRV and what the fake printers
 * accept decide the route that a print takes. The tests then look at the shell's calls, the
 * requests and the messages. The shell on the window and the list of messages outlive a test, so
 * both are cleared after each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openQuestions } from '@/core/dialogs/questions'
import { toasts } from '@/core/messages/toasts'
import { confirmDialog, dialog, leaveDialog } from '@/testing/dialogs'
import { useDemo } from '@/testing/demo'
import { dispatch } from '@/store/store'
import { offerToPrintVoucher, type PrintOptions } from './voucherPrinting'

const demo = useDemo()
const receipt = btoa('GRV 4400')
const document = 'JVBERi0xLjQ='
const messages = () => toasts.map(({ message }) => message)

// Vitest runs a function returned from beforeEach as cleanup, and a spy is a function, so void
// keeps it from being returned.
beforeEach(() => void vi.spyOn(console, 'log').mockReturnValue())
afterEach(() => {
  delete window.hardwareIPC
  // Emptied in place, because the code under test adds to this same array.
  toasts.splice(0)
})

/** A workstation in the desktop shell, whose printers take what is said here. */
function workstation({ printers = ['Till'], usual = '', takesRaw = true, takes = [] as string[] } = {}) {
  // By default there is one printer, no usual one, and raw data is accepted. A PDF prints only if
  // its exact base64 is listed in `takes`.
  const shell = {
    getPrinters: async () => printers,
    getDefaultPosPrinter: async () => usual || null,
    setDefaultPosPrinter: vi.fn(async () => true),
    printBase64: vi.fn(async () => ({ ok: takesRaw })),
    printPdf: vi.fn(async ({ base64 }: { base64?: string }) => ({ ok: takes.includes(base64!) })),
  }
  window.hardwareIPC = shell as unknown as typeof window.hardwareIPC
  return shell
}

/**
 * The pending promise is wrapped in an object on purpose. Returned bare, it would be awaited by
 * the async function, while the printing still waits for dialogs that the test answers only
 * afterwards, and neither would go on.
 */
async function chooseReceipt(voucher: number | string = 4400, options?: PrintOptions) {
  const printed = offerToPrintVoucher(voucher, options)
  await confirmDialog('Do you want to Print GRV?')
  const { answer } = await dialog('Please Choose a Print Style')
  // The receipt is the confirm button for "station" and "service", but the deny button in the
  // usual question, where confirm means A4.
  const confirmed = options?.way === 'station' || options?.way === 'service'
  answer({ by: confirmed ? 'confirm' : 'deny', confirmed, values: {} })
  return { printed }
}

// The last two numbers are the expected calls of printBase64 and printPdf. In the third row the
// raw attempt is refused and the same data then goes out as a document, hence 1 and 1.
test.each([
  ['raw data on a receipt printer', receipt, workstation, {}, 1, 0],
  ['a document without trying it raw', document, workstation, { takes: [document] }, 0, 1],
  [
    'raw data as a document where the printer refuses it',
    receipt,
    workstation,
    { takesRaw: false, takes: [receipt] },
    1,
    1,
  ],
])('prints %s', async (_case, base64, open, options, raw, pdf) => {
  const shell = open(options)
  // The reply carries a data URL prefix, while `takes` holds bare base64, so the document rows
  // succeed only if the prefix is cut off first.
  demo.controls.behave({ path: 'printGRV', reply: { base64: `data:text/plain;base64,${base64}` } })
  const { printed } = await chooseReceipt()
  await confirmDialog('Select Printer', { value: 'Till' })
  await confirmDialog('Make default printer?')
  await printed
  expect([shell.printBase64.mock.calls.length, shell.printPdf.mock.calls.length]).toEqual([raw, pdf])
  expect(shell.setDefaultPosPrinter).toHaveBeenCalledWith('Till')
  expect(messages()).toContain('GRV printed successfully')
  expect(demo.controls.requests('printGRV')[0]!.body).toMatchObject({ printer: 'Till' })
})

test('the printer that is the default already needs no question', async () => {
  const shell = workstation({ printers: ['Till', 'Office'], usual: 'Till' })
  demo.controls.behave({ path: 'printGRV', reply: { base64: receipt } })
  const { printed } = await chooseReceipt()
  await confirmDialog('Select Printer', { value: 'Till' })
  // Nothing answers a question about the default printer here. Were it asked, this would wait
  // until the test timed out.
  await printed
  expect(shell.printBase64).toHaveBeenCalledOnce()
})

test("the older way leaves the printing to the service, here another store's", async () => {
  const shell = workstation()
  demo.controls.behave({ path: 'printGRV', reply: {} })
  const { printed } = await chooseReceipt(4400, { way: 'station', storeDB: 'mulonga_ndola' })
  await confirmDialog('Select Printer', { value: 'Till' })
  await printed
  expect(demo.controls.requests('mulonga_ndola/printGRV/4400')[0]!.body).toMatchObject({ Printer: 'Till' })
  expect(shell.printBase64).not.toHaveBeenCalled()
})

// No workstation is set up, so the window has no shell.
test('a browser, which knows no printers, leaves their choice to the service', async () => {
  demo.controls.behave({ path: 'printGRV', reply: {} })
  const { printed } = await chooseReceipt(4400, { way: 'service' })
  await confirmDialog('Select Printer')
  await printed
  const [printing] = demo.controls.requests('printing/mulonga_cairo/printGRV/4400')
  expect(printing!.body).toHaveProperty('posType')
  expect(printing!.body).not.toHaveProperty('Printer')
  expect(messages()).toEqual([])
})

test('a voucher that no printer takes can be downloaded, unless there is no document of it', async () => {
  workstation({ takesRaw: false })
  for (const [reply, offer] of [
    [{ base64: document }, 'Download PDF'],
    ['', undefined],
  ] as const) {
    // Both rounds share one test, so the replies of the first must be dropped before the second.
    demo.controls.reset()
    demo.controls.behave({ path: 'printGRV', reply })
    // The receipt answers a single request. A further one gets this round's reply: a document to
    // download, or nothing, in which case the failure offers no download.
    demo.controls.behave({ path: 'printGRV', reply: { base64: receipt }, times: 1 })
    const { printed } = await chooseReceipt()
    await confirmDialog('Select Printer', { value: 'Till' })
    // Each printer gets a second chance after a while.
    await vi.waitFor(
      () => expect(openQuestions.at(-1)?.question).toMatchObject({ title: 'Printing failed', deny: offer }),
      4000,
    )
    await leaveDialog('Printing failed')
    await leaveDialog('Make default printer?')
    await printed
  }
})

test('where nothing can print, the failure is told and nothing fails', async () => {
  const voucher = await dispatch('createGRV', {
    items: [{ PLU: demo.world.storeOf(undefined).stock.rows[0]!.PLU, Description: '', receivedQty: 1, unitCost: 5 }],
    invoiceNumber: 'A1',
    supplierNumber: 'S001',
    isApart: true,
  })
  // With the number 0 the offer would end in a warning before any dialog, and the next step would
  // wait in vain.
  expect(voucher).toBeGreaterThan(0)
  await (
    await chooseReceipt(voucher!)
  ).printed
  workstation({ printers: [] })
  await (
    await chooseReceipt()
  ).printed
  // The first message comes from the round without a shell, the second from the shell that lists
  // no printers.
  expect(messages()).toEqual(['RawBT printing failed', 'No printers detected on this device'])
})
