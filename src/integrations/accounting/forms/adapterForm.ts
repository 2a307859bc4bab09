import type { Doubt } from '@/core/dialogs/doubts'
import { getters } from '@/store/store'

/** One field of a form; a text unless stated. */
export interface AdapterField<Entries> {
  key: keyof Entries & string
  label: string
  kind?: 'amount' | 'quantity' | 'price' | 'date'
  choices?: (string | { title: string; value: unknown })[]
  placeholder?: string
  isWide?: boolean
  when?: (entries: Entries) => boolean
}

/** A form that makes one request of the accounting adapter. */
export interface AdapterRequestForm<Entries> {
  fields: AdapterField<Entries>[]
  button: string
  /** What the button reads while the request runs. */
  busyText?: string
  /** Checks the entries and sends them. */
  send: (entries: Entries) => Promise<unknown>
  /** None for a look-up, whose reply says it all. */
  success?: string
  /** What looks like a slip is asked about. */
  doubt?: (entries: Entries) => Doubt | undefined
  /** The same entries, sent twice, are booked twice. */
  booksEachTime?: boolean
  /**
   * What the fields hold after a success: only what the next record shares with this one. An email that stayed would go to
   * the next customer too. None for a look-up.
   */
  next?: (sent: Entries) => Entries
  /** For a failure that says nothing itself. */
  failure: string
}

export const storeField = { key: 'storeDB', label: 'Store DB' } as const

export const currentDatabase = () => getters.getCurrentStore?.StoreDB ?? ''
