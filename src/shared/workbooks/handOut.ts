/*
 * Hands an Excel template to the user by one of three routes, tried in this order: the desktop
 * shell reads the file and writes it to a chosen path, a phone keeps and shares it, and a browser
 * downloads it. The result names the route's outcome, so that the caller can word the message.
 */
import { askForPath, canSaveInShell, writeInShell } from '@/core/hosts/files'
import { isPhoneWrapper } from '@/core/hosts/host'
import { unlessStopped } from '@/core/navigation/waiting/holding'
import { fileFromBase64 } from '@/core/values/base64'
import type { WorkbookTemplate } from './templates'

/** Where the template went; "kept" lies among a phone's documents, without having been shared. */
export type HandOut = { way: 'saved'; path: string } | { way: 'cancelled' | 'downloaded' | 'shared' | 'kept' }

/** Gives the user a template in the way of the host. It says nothing itself, and a failure is thrown. */
export async function handOutTemplate(template: WorkbookTemplate): Promise<HandOut> {
  const path = `files/${template.file}`
  const name = template.savedAs ?? template.file
  if (window.fileAPI?.readFile && canSaveInShell()) return saveFromShell(path, name)
  // A page without an origin of its own reports the text "null", which would otherwise become part
  // of the address.
  const address = `${location.origin === 'null' ? '' : location.origin}/${path}`
  if (isPhoneWrapper()) return shareOnPhone(address, name, template.title)
  // "downloaded" means that the click was made; whether the browser finished is not known here.
  Object.assign(document.createElement('a'), { href: address, download: name }).click()
  return { way: 'downloaded' }
}

async function saveFromShell(source: string, name: string): Promise<HandOut> {
  const asked = window.fileAPI!.readFile!({ path: source, encoding: 'base64' })
  const { success, content = '', error } = await unlessStopped(asked)
  if (!success) throw new Error(error || 'Failed to read template file')
  // Asked after the read, so that nobody picks a path for a template that can't be read.
  const filePath = await askForPath({
    title: 'Save Template',
    defaultPath: name,
    filters: [
      { name: 'Excel Workbook', extensions: ['xlsx'] },
      { name: 'All Files', extensions: ['*'] },
    ],
  })
  if (!filePath) return { way: 'cancelled' }
  // "recipes" becomes "recipes.xlsx", while "recipes.XLSX" stays as typed.
  const path = /\.xlsx$/i.test(filePath) ? filePath : `${filePath}.xlsx`
  await writeInShell(fileFromBase64(content, 'application/octet-stream'), path)
  return { way: 'saved', path }
}

async function shareOnPhone(address: string, name: string, title: string): Promise<HandOut> {
  const [reply, phone] = await Promise.all([fetch(address), import('@/core/hosts/phoneFiles')])
  // `fetch` also resolves for a 404, whose error page would otherwise be shared as the workbook.
  if (!reply.ok) throw new Error('Cannot fetch file.')
  const words = { title, text: `Download the ${title.toLowerCase()}.`, dialogTitle: 'Save or share the file' }
  return { way: (await phone.keepAndShare(await reply.blob(), name, words)) ? 'shared' : 'kept' }
}
