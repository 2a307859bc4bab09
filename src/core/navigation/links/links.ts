import { isValidString } from '@/core/values/format'

const scheme = /^[a-z][a-z0-9+.-]*:/i
/** Addresses come from messages, announcements and records: none of them may run as a script in the page. */
const scripts = /^(javascript|data|vbscript):/i

/** Browsers skip blanks and control characters around and inside a scheme, so they must not hide one here. */
const readable = (address: string) => address.trim().replace(/[\u0000-\u001f]/g, '')

export const isScriptAddress = (address: string) => scripts.test(readable(address))

/** Opens a link in a new window; without a scheme it is taken as a web address. */
export function openUrl(url: unknown, target = '_blank'): void {
  const address = openable(url)
  if (!address) return
  try {
    window.open(address, target, target === '_blank' ? 'noopener' : undefined)
  } catch (error) {
    console.error('Failed to open URL', error)
  }
}

/** The whole address of a link; none for one that would run as a script. */
export function openable(url: unknown): string | null {
  if (!isValidString(url)) return null
  const text = readable(String(url))
  if (!isScriptAddress(text)) return scheme.test(text) ? text : `https://${text}`
  console.warn('Refused to open a script address')
  return null
}

/** Where the address of a message leads. One without a scheme is a web address; "host:8080" has none. */
export function messageLink(url: string | null | undefined): string | null {
  const text = url?.trim()
  if (!text) return null
  return /^[a-z][a-z0-9+.-]*:(?!\d)/i.test(text) ? safeLink(text) : `https://${text}`
}

/** Links inside messages: followed only to the web, to mail and to the telephone. */
export function safeLink(url: unknown): string | null {
  const text = String(url ?? '').trim()
  return /^(https?|mailto|tel):/i.test(text) ? text : null
}
