import type { MobileUserRecord, StoreRecord } from './records'

/** The sign-in record that a link left for this page. It holds no password. */
export interface LinkedRecord {
  mobileUser?: MobileUserRecord
  store?: StoreRecord & { customerId?: number | string }
  user?: unknown
}

export function linkedRecord(): LinkedRecord | null {
  try {
    return JSON.parse(sessionStorage.getItem('deepLinkAuth') ?? 'null') as LinkedRecord | null
  } catch (error) {
    console.error('The sign-in record of the link can not be read:', error)
    return null
  }
}

/** The sign-in screens shall fill themselves in from the record and go on. */
export const isPrefilled = () =>
  sessionStorage.getItem('deepLinkPrefill') === 'true' && Boolean(sessionStorage.getItem('deepLinkAuth'))

export function forgetLinkedRecord(): void {
  sessionStorage.removeItem('deepLinkPrefill')
  sessionStorage.removeItem('deepLinkAuth')
}
