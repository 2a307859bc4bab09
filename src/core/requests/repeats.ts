import { confirmed } from '@/core/dialogs/questions'
import { tellSaved } from '@/core/failures/present'
import { Storage } from '@/core/storage/storage'

/**
 * Writes whose answer was lost: they may have been saved. Sent once more with the id that it had, a write is known to the
 * service. Any other that says the same could book a second time, also from a dialog that was closed in between, so the
 * user is asked first.
 */
let unconfirmed: { content: Content; ids: string }[] = []

/**
 * What a write books. Where its name is also that of the next one, what tells them apart stands behind it:
 * `['Expense', amount, invoiceNumber, reason]`. Whoever corrects an expense changes one of these. Where more differ, it is
 * another expense.
 */
export type BookingName = string | [name: string, ...facts: unknown[]]
type Content = [name: string, ...facts: unknown[]]

const id = /[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}/gi
const time = /\d{4}-\d\d-\d\d[ T]\d\d:\d\d[\d:.]*Z?/g

export interface Write {
  method?: string
  url?: string
  data?: unknown
  /** Names what it books, and in which store. Otherwise its content tells it from other writes. */
  books?: BookingName
}

export function noteUnconfirmed(write: Write): void {
  forget(write)
  unconfirmed.push({ content: contentOf(write), ids: idsIn(write) })
}

/** Whether no answer came to the last write that books this: then the next one asks about that by itself. */
export const mayBeBooked = async (books: BookingName) => Boolean(findUnconfirmed(await inStore({ books })))

/** The user, or the client by itself, has seen what became of this: the next write doesn't ask. */
export const noteChecked = async (books: BookingName) => noteConfirmed(await inStore({ books }))

/**
 * For what is booked in parts, such as the credits of an invoice: how much of it the services list before the next part goes
 * out. If that is more than before the last one, then the last one went through, though its answer may have been lost.
 */
export async function noteListed(books: string, listed: number): Promise<void> {
  const key = String((await inStore({ books })).books)
  if (listed > (listedBefore.get(key) ?? Infinity)) await noteChecked(books)
  listedBefore.set(key, listed)
}
const listedBefore = new Map<string, number>()

/** Codes and numbers repeat: two stores can have an invoice 77 each. */
export async function inStore<Named extends { books?: BookingName }>(write: Named): Promise<Named> {
  if (!write.books) return write
  const [name, ...facts] = [write.books].flat()
  return { ...write, books: [`${name} in ${await Storage.getCurrentStoreDB()}`, ...facts] }
}

export async function maySend(write: Write): Promise<boolean> {
  const last = findUnconfirmed(write)
  if (!last) return true
  const isKnownAgain = last.ids !== '' && last.ids === idsIn(write)
  if (isKnownAgain) return true
  if (!(await isCheckedByUser())) return false
  noteConfirmed(write)
  return true
}

/** The service took the write. A repeat that was turned away in between says nothing about the first time. */
export function noteConfirmed(write: Write): void {
  if (forget(write)) tellSaved(true)
}

function findUnconfirmed(write: Write) {
  if (unconfirmed.length === 0) return undefined
  const content = contentOf(write)
  return unconfirmed.find((last) => isSame(last.content, content))
}

function forget(write: Write): boolean {
  const last = findUnconfirmed(write)
  unconfirmed = unconfirmed.filter((one) => one !== last)
  return last !== undefined
}

const isSame = ([name, ...facts]: Content, [otherName, ...others]: Content) =>
  name === otherName && facts.filter((fact, place) => String(fact) !== String(others[place])).length <= 1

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
  [write.books ?? `${write.method} ${write.url} ${bodyOf(write).replace(id, '').replace(time, '')}`].flat() as Content
const idsIn = (write: Write) => (bodyOf(write).match(id) ?? []).join()

const bodyOf = ({ data }: Write) => JSON.stringify(data instanceof FormData ? [...data].map(partOf) : data) ?? ''

const partOf = ([name, value]: [string, FormDataEntryValue]) =>
  value instanceof File ? [name, value.name, value.size, value.lastModified] : [name, value]
