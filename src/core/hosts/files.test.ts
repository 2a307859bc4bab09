/*
 * Follows files from openFile and openResponseFile to where they end up: the desktop shell's save
 * dialog, a browser download or a window of their own. The shell is a pair of mocks that counts as
 * present only after openShell, and the arrays below record what was written or downloaded. Each
 * test starts with these arrays and the toasts emptied.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { toasts } from '@/core/messages/toasts'
import { hold, isHeld } from '@/core/navigation/waiting/holding'
import { openFile, openResponseFile } from './files'

const saved: { filePath: string; text: string }[] = []
const downloaded: string[] = []
const showSaveDialog = vi.fn()
const saveFile = vi.fn()

beforeEach(() => {
  // Calls left from earlier tests would satisfy the wait for the dialog further down at once.
  showSaveDialog.mockClear()
  // Without this bridge openFile takes the browser's download, so tests of the shell have to call
  // openShell first.
  delete window.fileAPI
  // Setting the length empties the arrays in place, which matters for `toasts`: the code under
  // test adds to the same array.
  saved.length = downloaded.length = toasts.length = 0
  showSaveDialog.mockImplementation(async ({ defaultPath }) => ({ filePath: `/home/${defaultPath}` }))
  saveFile.mockImplementation(async ({ filePath, content }) => {
    saved.push({ filePath, text: new TextDecoder().decode(content) })
    return { ok: true }
  })
  // download() puts the file name on a link and clicks it, so recording the click shows the name
  // without a real download.
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    downloaded.push(this.download)
  })
})

const openShell = () => (window.fileAPI = { showSaveDialog, saveFile })

// The view leaves out the hyphens at both ends of an 8-byte buffer, as "ï" takes two bytes.
// Writing the whole buffer would bring them back.
it.each([
  ['text', 'naïve'],
  ['a blob', new Blob(['naïve'])],
  ['exactly the bytes that a view covers', new TextEncoder().encode('-naïve-').subarray(1, 7)],
])('the desktop shell writes %s where the user wants it', async (_kind, data) => {
  openShell()
  expect(await openFile(data, 'a/b.csv')).toBe(true)
  expect(saved).toEqual([{ filePath: '/home/a-b.csv', text: 'naïve' }])
})

// A generic content type gives way to the file's ending, while a specific one is kept with its
// parameters. The extension keeps its case, and a name without a dot serves as its own extension.
it.each([
  ['labels.pdf', 'application/octet-stream', 'application/pdf', 'pdf'],
  ['list.csv', 'text/csv;charset=utf-8', 'text/csv;charset=utf-8', 'csv'],
  ['Report.XLS', undefined, 'application/vnd.ms-excel', 'XLS'],
  ['README', undefined, 'application/octet-stream', 'README'],
])('%s sent as %s is offered as %s', async (name, sent, type, extension) => {
  openShell()
  await openFile({ data: 'x', headers: new Headers(sent ? { 'content-type': sent } : {}) }, name)
  expect(showSaveDialog).toHaveBeenLastCalledWith({
    title: 'Save As',
    defaultPath: name,
    filters: [{ name: type, extensions: [extension] }],
  })
})

it('a cancelled dialog writes nothing, and a refused save is told and not counted as done', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  openShell()
  // A dialog that answers null counts as cancelled too, and cancelling shows no message.
  for (const answer of [{ canceled: true }, null]) {
    showSaveDialog.mockResolvedValueOnce(answer)
    expect(await openFile('x', 'a.csv')).toBe(false)
  }
  expect(toasts).toHaveLength(0)
  saveFile.mockResolvedValueOnce({ ok: false, error: 'The disk is full' })
  expect(await openFile('x', 'a.csv')).toBe(false)
  expect(toasts[0]).toMatchObject({ type: 'error', message: 'a.csv could not be saved. The disk is full' })
  // A bare false carries no reason, so the message falls back to "Save failed".
  saveFile.mockResolvedValueOnce(false)
  expect(await openFile('x', 'b.csv')).toBe(false)
  expect(toasts[1]).toMatchObject({ type: 'error', message: 'b.csv could not be saved. Save failed' })
})

it('while the file dialog is open, nobody waits for a slow service', async () => {
  openShell()
  let choose = (_answer: object) => {}
  showSaveDialog.mockReturnValueOnce(new Promise((resolve) => (choose = resolve)))
  const saving = hold(() => openFile('x', 'a.csv'))
  await vi.waitFor(() => expect(showSaveDialog).toHaveBeenCalled())
  // The hold is suspended while the user chooses, as that time isn't spent waiting for a service.
  expect(isHeld.value).toBe(false)
  // The save succeeds only if the hold is back in force by the time of writing, so the final
  // `true` proves that it was resumed.
  saveFile.mockImplementationOnce(async () => ({ ok: isHeld.value }))
  choose({ filePath: '/home/b.csv' })
  expect(await saving).toBe(true)
})

it('a document opens in its own window, and is downloaded when that is blocked or it is no PDF', async () => {
  // Any object stands for an opened window; the null returned later is what a browser gives when
  // it blocks one.
  const window_ = vi.spyOn(window, 'open').mockReturnValue({} as Window)
  const bytes = new TextEncoder().encode('x').buffer
  // Bytes without a content type are taken for a PDF.
  await openResponseFile({ data: bytes }, 'Invoice')
  expect(window_).toHaveBeenCalledOnce()
  window_.mockReturnValue(null)
  await openResponseFile({ data: bytes }, 'Invoice')
  await openResponseFile({ data: bytes, headers: { 'content-type': 'application/vnd.ms-excel' } }, 'Prices')
  await openResponseFile({ data: new Blob(['x'], { type: 'image/png' }) }, 'Logo')
  // The first invoice is absent because its window opened. The picture's type has no ending of its
  // own among the responses, hence "bin".
  expect(downloaded).toEqual(['Invoice.pdf', 'Prices.xls', 'Logo.bin'])
  vi.spyOn(console, 'error').mockReturnValue()
  // Unlike openFile, which answers false, openResponseFile logs a failure and passes it on to its
  // caller.
  await expect(openResponseFile({ data: 'text' }, 'x')).rejects.toThrow('Unsupported response data type')
})
