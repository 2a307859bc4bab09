import { stored } from './stored'
import type { MobileUserRecord, StoreRecord } from './records'

/** The sign-in record that a link left for this page. It holds no password. */
export interface LinkedRecord {
  mobileUser?: MobileUserRecord
  store?: StoreRecord & { customerId?: number | string }
  user?: unknown
}

export function linkedRecord(): LinkedRecord | null {
  return stored.linkedSignIn.read<LinkedRecord>()
}

/** The sign-in screens shall fill themselves in from the record and go on. */
export const isPrefilled = () => stored.isLinkPrefilled.get() === 'true' && Boolean(stored.linkedSignIn.get())

export function forgetLinkedRecord(): void {
  stored.isLinkPrefilled.remove()
  stored.linkedSignIn.remove()
}
