import { confirmed } from '@/core/dialogs/questions'
import { tellSaved } from '@/core/failures/present'
import { Storage } from '@/core/storage/storage'

/**
 * Writes whose answer was lost: they may have been saved. Sent once more with the id that it had, a write is known to the
 * service. Any other that says the same could book a second time, also from a dialog that was closed in between, so the
 * user is asked first.
 */
const unconfirmed = new Map<string, string>()

const id = /[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}/gi
const time = /\d{4}-\d\d-\d\d[ T]\d\d:\d\d[\d:.]*Z?/g

export interface Write {
  method?: string
  url?: string
  data?: unknown
  /** Names what it books, and in which store. Otherwise its content tells it from other writes. */
  books?: string
}

export function noteUnconfirmed(write: Write): void {
  unconfirmed.set(contentOf(write), idsIn(write))
}

/** Whether no answer came to the last write that books this: then the next one asks about that by itself. */
export const mayBeBooked = async (books: string) => unconfirmed.has((await inStore({ books })).books)

/** Codes and numbers repeat: two stores can have an invoice 77 each. */
export async function inStore<Named extends { books?: string }>(write: Named): Promise<Named> {
  return write.books ? { ...write, books: `${write.books} in ${await Storage.getCurrentStoreDB()}` } : write
}

export async function maySend(write: Write): Promise<boolean> {
  const content = contentOf(write)
  const lastIds = unconfirmed.get(content)
  if (lastIds === undefined) return true
  const isKnownAgain = lastIds !== '' && lastIds === idsIn(write)
  if (isKnownAgain) return true
  if (!(await isCheckedByUser())) return false
  unconfirmed.delete(content)
  tellSaved(true)
  return true
}

/** The service took the write. A repeat that was turned away in between says nothing about the first time. */
export function noteConfirmed(write: Write): void {
  if (unconfirmed.size > 0 && unconfirmed.delete(contentOf(write))) tellSaved(true)
}

/** Writes of one batch that repeat themselves side by side are one question. */
let question: Promise<boolean> | undefined
const isCheckedByUser = () => (question ??= ask().finally(() => (question = undefined)))

const ask = () =>
  confirmed({
    title: 'Send it again?',
    text: 'The last time no answer came, so it may have been saved already. Please check before you send it again.',
    icon: 'warning',
    confirm: 'Send Again',
    cancel: "Don't Send",
  })

/**
 * Ids and times that are made anew for each sending don't make it another write. An id in the address does: it names the
 * record, such as the template that is applied.
 */
const contentOf = (write: Write) =>
  write.books ?? `${write.method} ${write.url} ${bodyOf(write).replace(id, '').replace(time, '')}`
const idsIn = (write: Write) => (bodyOf(write).match(id) ?? []).join()

const bodyOf = ({ data }: Write) => JSON.stringify(data instanceof FormData ? [...data].map(partOf) : data) ?? ''

const partOf = ([name, value]: [string, FormDataEntryValue]) =>
  value instanceof File ? [name, value.name, value.size, value.lastModified] : [name, value]
