import { watch } from 'vue'
import { onReopened } from '@/core/dialogs/dialogs'
import { isMeant, type Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { mayBeBooked } from '@/core/requests/repeats'

interface MoneyBooking {
  /** Names the write. Where no answer came to the last one, the next asks about that by itself. */
  books: string
  /** The same stands among what the form has read. */
  repeated: Doubt | undefined
  /** What else looks like a slip. */
  doubts: (Doubt | undefined)[]
  /**
   * From here on it may be booked: the form keeps its day, or isn't offered to a later page. Under another day nobody would be
   * asked.
   */
  settle: () => void
  send: () => Promise<unknown>
}

/**
 * The one way for every form that books money. It asks once, by what the form has read, and then the write goes out. False when
 * the user thought better of it.
 */
export async function bookMoney({ books, repeated, doubts, settle, send }: MoneyBooking): Promise<boolean> {
  const again = (await mayBeBooked(books)) ? undefined : repeated
  if (again) settle()
  if (!(await isMeant(again, ...doubts))) return false
  settle()
  await send()
  return true
}

/**
 * Reads what a question goes by while the form is filled in: when it opens, and again for another day or account. Where it
 * can't be had, the answer is undefined and the question is left out.
 *
 *     const listed = readWithForm(() => expense.value.date, readExpensesOf)
 *     await bookMoney({ repeated: bookedBefore(await listed(), expense.value), … })
 */
export function readWithForm<Key extends string | number, Value>(
  key: () => Key | null | undefined,
  read: (key: Key) => Promise<Value>,
): () => Promise<Value | undefined> {
  let reading: Promise<Value | undefined>
  function start() {
    const wanted = key()
    reading = wanted ? quietly(read(wanted)) : Promise.resolve(undefined)
  }
  watch(key, start, { immediate: true })
  onReopened(start)
  return () => reading
}
