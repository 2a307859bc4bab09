import { fileFromBase64 } from '@/core/values/base64'
import { isRecord } from '@/core/values/shapes'
import { showError } from '@/core/messages/messages'
import { unlessStopped, whileHostAsks } from '@/core/navigation/waiting/holding'
import type { SaveDialog } from './bridges'
import { typeByEnding, unknownType, workbookType } from './fileTypes'
import { currentHost, phonePlatform } from './host'

export type FileContent = string | Blob | BufferSource

/** A document as a service sent it. */
export interface ResponseFile {
  data: FileContent
  headers?: object
}

/** `saveDirect` and `openAfterSave` apply to Android only, and are true unless given. */
export interface OpenFileOptions {
  /** Into the public Downloads folder instead of the app's own cache. */
  saveDirect?: boolean
  openAfterSave?: boolean
}

/**
 * Hands a file to the user: Android saves it to Downloads and opens it, the desktop shell asks where to save it, a browser
 * downloads it. Returns whether the user got it. A failure is shown here; it is rethrown only on Android with direct
 * saving off.
 */
export async function openFile(
  file: ResponseFile | FileContent,
  name = 'download.bin',
  options: OpenFileOptions = {},
): Promise<boolean> {
  const { data, headers } = isResponse(file) ? file : { data: file, headers: undefined }
  const fileName = plainName(name)
  const type = typeOf(fileName, contentType(headers))
  if (phonePlatform() === 'android' && options.saveDirect === false) {
    await openFromCache(data, fileName, type)
    return true
  }
  try {
    if (phonePlatform() === 'android') await saveToDownloads(data, fileName, type, options.openAfterSave !== false)
    else if (canSaveInShell())
      return await saveInShell(asBlob(data, type), {
        title: 'Save As',
        defaultPath: fileName,
        filters: [{ name: type || 'File', extensions: [ending(fileName)] }],
      })
    else download(asBlob(data, type), fileName)
    return true
  } catch (error) {
    console.error('openFile failed', error)
    showError(`${fileName} could not be saved. ${error instanceof Error ? error.message : ''}`.trim())
    return false
  }
}

/** Shows a document that a service sent: a PDF in a window of its own, anything else as a download. */
export async function openResponseFile(
  { data, headers }: { data: unknown; headers?: object },
  baseName: string,
): Promise<void> {
  try {
    const document =
      data instanceof Blob
        ? data
        : data instanceof ArrayBuffer || ArrayBuffer.isView(data)
          ? asBlob(data as BufferSource, contentType(headers) || 'application/pdf')
          : null
    if (!document) throw new Error('Unsupported response data type')
    const name = `${baseName}.${responseEndings[mediaType(document.type)] ?? 'bin'}`
    if (phonePlatform() === 'android') await openFile(document, name)
    else if (mediaType(document.type) !== 'application/pdf' || !openWindow(document)) download(document, name)
  } catch (error) {
    console.error('Error handling file:', error)
    throw error
  }
}

const responseEndings: Record<string, string> = {
  'application/pdf': 'pdf',
  'application/vnd.ms-excel': 'xls',
  'text/csv': 'csv',
}

/** Shows a PNG picture in a window of its own; where there is none, or it was blocked, it is saved. */
export async function openPicture(base64: string, name: string): Promise<void> {
  const picture = fileFromBase64(base64, 'image/png')
  if (currentHost() !== 'browser' || !openWindow(picture)) await openFile(picture, name)
}

/** Whether the desktop shell offers a "Save as" dialog and can write files. */
export function canSaveInShell(): boolean {
  return Boolean(window.fileAPI?.showSaveDialog && window.fileAPI.saveFile)
}

/** Asks for a place in the desktop shell and writes the file there. False when the user cancelled. */
export async function saveInShell(content: Blob, dialog: SaveDialog): Promise<boolean> {
  const filePath = await askForPath(dialog)
  if (filePath) await writeInShell(content, filePath)
  return Boolean(filePath)
}

/** The place that the user chose in the desktop shell; nothing when they cancelled. */
export async function askForPath(dialog: SaveDialog): Promise<string | undefined> {
  const choice = await whileHostAsks(window.fileAPI!.showSaveDialog!(dialog))
  return choice?.canceled ? undefined : choice?.filePath
}

export async function writeInShell(content: Blob, filePath: string): Promise<void> {
  const file = { filePath, content: new Uint8Array(await content.arrayBuffer()), options: { binary: true } } as const
  const reply = await unlessStopped(window.fileAPI!.saveFile!(file))
  if (reply === false) throw new Error('Save failed')
  if (isRecord(reply) && !reply.ok && !reply.success) throw new Error(String(reply.error || 'Save failed'))
}

/** The browser's own download. */
export function download(content: Blob, name: string): void {
  const address = URL.createObjectURL(content)
  const link = Object.assign(document.createElement('a'), { href: address, download: name, rel: 'noopener' })
  document.body.append(link)
  link.click()
  setTimeout(() => {
    link.remove()
    URL.revokeObjectURL(address)
  }, 100)
}

/** False when the browser blocked the window. The blob address isn't revoked: the viewer needs it again for saving. */
function openWindow(document: Blob): boolean {
  const address = URL.createObjectURL(document)
  if (window.open(address, '_blank')) return true
  URL.revokeObjectURL(address)
  return false
}

async function saveToDownloads(data: FileContent, name: string, type: string, openAfterSave: boolean): Promise<void> {
  const phone = await import('./phoneFiles')
  if (openAfterSave) await phone.saveAndOpenAndroidFile(data, name, type)
  else await phone.saveDirectToAndroidDownloads(data, name, type)
}

async function openFromCache(data: FileContent, name: string, type: string): Promise<void> {
  const phone = await import('./phoneFiles')
  if (type === 'application/pdf' || /\.pdf$/i.test(name)) await phone.openPdfNative(data, name)
  else if (type === workbookType || /\.xlsx?$/i.test(name)) await phone.openExcelNative(data, name)
  else await phone.openFileNativeByMime(data, type, name)
}

function isResponse(file: ResponseFile | FileContent): file is ResponseFile {
  return isRecord(file) && 'data' in file && file.data !== undefined && file.data !== null
}

function asBlob(data: FileContent, type: string): Blob {
  return data instanceof Blob ? data : new Blob([data], { type })
}

/** Services often send a generic content type; the file name's ending then decides. */
const typeOf = (name: string, sent: string) => (sent && sent !== unknownType ? sent : typeByEnding(name))

function contentType(headers: object | undefined): string {
  const read = (headers as { get?: unknown } | undefined)?.get
  const value: unknown =
    typeof read === 'function'
      ? read.call(headers, 'content-type')
      : (headers as Record<string, unknown> | undefined)?.['content-type']
  return value ? String(value) : ''
}

const mediaType = (type: string) => type.split(';')[0]!.trim().toLowerCase()

/** File names are built from record data, so path separators are removed. */
export const plainName = (name: string) => name.replace(/[\\/:*?"<>|\u0000-\u001f]+/g, '-')

/** What follows the last dot; the whole name without one. */
const ending = (name: string) => name.split('.').at(-1) || '*'
