import { FileOpener } from '@capacitor-community/file-opener'
import { Directory, Encoding, Filesystem } from '@capacitor/filesystem'
import { Share } from '@capacitor/share'
import { ToastService } from '@/core/messages/toasts'
import { whileHostAsks } from '@/core/navigation/waiting/holding'
import type { FileContent } from './files'
import { unknownType } from './fileTypes'
import { isPhoneWrapper, phonePlatform } from './host'

/** Files on a phone, saved and shown by its own facilities. Loaded only there. */

export interface SavedFile {
  uri: string
  fileName: string
  mime: string
}

const workbookType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

export async function openCsvNative(content: FileContent, name = 'export.csv'): Promise<void> {
  onlyOnAndroid('openCsvNative')
  await openFromCache(content, 'exports', withEnding(name, 'csv'), 'text/csv')
}

export async function openExcelNative(content: FileContent, name = 'report.xlsx'): Promise<void> {
  onlyOnAndroid('openExcelNative')
  await openFromCache(content, 'xlsx', withEnding(name, 'xlsx'), workbookType)
}

export async function openPdfNative(content: FileContent, name = 'document.pdf'): Promise<void> {
  onlyOnAndroid('openPdfNative')
  await openFromCache(content, 'pdf', withEnding(name, 'pdf'), 'application/pdf')
}

export async function openFileNativeByMime(content: FileContent, type = unknownType, name = 'file.bin'): Promise<void> {
  if (!isPhoneWrapper()) throw new Error('openFileNativeByMime is native-only.')
  await openFromCache(content, 'files', name, type)
}

export async function saveAndOpenAndroidFile(
  content: FileContent,
  name: string,
  type = unknownType,
): Promise<SavedFile> {
  if (phonePlatform() !== 'android') throw new Error('saveAndOpenAndroidFile is Android-only')
  const saved = await saveDirectToAndroidDownloads(content, name, type)
  ToastService.success(`${saved.fileName} saved to Downloads`, 'File Saved', { duration: 2000 })
  try {
    await FileOpener.open({ filePath: saved.uri, contentType: type, openWithDefault: false })
  } catch (error) {
    console.warn('Could not open file, but it was saved:', error)
  }
  return saved
}

export async function saveDirectToAndroidDownloads(
  content: FileContent,
  name: string,
  type = unknownType,
): Promise<SavedFile> {
  if (phonePlatform() !== 'android') throw new Error('saveDirectToAndroidDownloads is Android-only')
  await askForStorage()
  const fileName = name || 'export.bin'
  return { uri: await write(content, `Download/${fileName}`, Directory.ExternalStorage), fileName, mime: type }
}

/** Into the app's documents, which iOS shows in its Files app. */
export async function saveToDocuments(content: FileContent, name: string): Promise<void> {
  await write(content, `Documents/${name}`, Directory.Documents)
}

/** Keeps a file among the documents and opens the share sheet for it. False when it was only kept. */
export async function keepAndShare(
  content: FileContent,
  name: string,
  words: { title: string; text: string; dialogTitle: string },
): Promise<boolean> {
  const url = await write(content, name, Directory.Documents)
  return whileHostAsks(Share.share({ ...words, url })).then(
    () => true,
    () => false,
  )
}

/** Opens the phone's share sheet for a file. Cancelling it is not a failure. */
export async function shareFile(content: FileContent, name = 'export.dat'): Promise<void> {
  const address = await write(content, `exports/${name}`, Directory.Cache)
  try {
    await whileHostAsks(Share.share({ title: name, text: 'Exported file', url: address, dialogTitle: 'Share or save' }))
  } catch (error) {
    if (!/cancel/i.test(String(error))) followLink(address, name)
  }
}

/** The phone's viewer for the kind of file, else its share sheet, else whatever follows a link to it. */
export async function openWithViewer(address: string, type: string, title: string): Promise<void> {
  try {
    await FileOpener.open({ filePath: address, contentType: type || unknownType, openWithDefault: true })
  } catch {
    try {
      await whileHostAsks(Share.share({ title, url: address, dialogTitle: 'Open with…' }))
    } catch {
      followLink(address, title)
    }
  }
}

function followLink(address: string, name: string): void {
  Object.assign(document.createElement('a'), { href: address, target: '_system', download: name }).click()
}

async function openFromCache(content: FileContent, kind: string, name: string, type: string): Promise<void> {
  const address = await write(content, `tessora/${kind}/${Date.now()}-${name}`, Directory.Cache)
  await openWithViewer(address, type, name)
}

/** Returns the address of the written file. */
async function write(content: FileContent, path: string, directory: Directory): Promise<string> {
  const isText = typeof content === 'string' && !isBase64(content)
  const data = typeof content === 'string' ? content : await toBase64(content)
  await Filesystem.writeFile({ path, directory, data, recursive: true, ...(isText && { encoding: Encoding.UTF8 }) })
  return (await Filesystem.getUri({ path, directory })).uri
}

/** Services also send files as Base64; a text this long without any blank is taken to be Base64. */
function isBase64(text: string): boolean {
  return text.length > 100 && /^[A-Za-z0-9+/=]+$/.test(text)
}

/** Converted in slices, because a whole file exceeds the argument limit of one call. */
async function toBase64(content: Blob | BufferSource): Promise<string> {
  const bytes = new Uint8Array(await new Blob([content]).arrayBuffer())
  const slices: string[] = []
  for (let start = 0; start < bytes.length; start += 32768)
    slices.push(String.fromCharCode(...bytes.subarray(start, start + 32768)))
  return btoa(slices.join(''))
}

/** If the permission request fails, saving is still tried and reports its own error. */
async function askForStorage(): Promise<void> {
  try {
    const { publicStorage } = await Filesystem.checkPermissions()
    if (publicStorage !== 'granted') await whileHostAsks(Filesystem.requestPermissions())
  } catch (error) {
    console.warn('Storage permission not known:', error)
  }
}

function onlyOnAndroid(operation: string): void {
  if (phonePlatform() !== 'android') throw new Error(`${operation} is Android-only.`)
}

function withEnding(name: string, ending: string): string {
  if (!name) return `document.${ending}`
  return name.toLowerCase().endsWith(`.${ending}`) ? name : `${name}.${ending}`
}
