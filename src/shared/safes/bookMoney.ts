import { onScopeDispose, watch } from 'vue'
import { onReopened } from '@/core/dialogs/dialogs'
import { isMeant, type Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { shownLoads } from '@/core/navigation/waiting/holding'
import { mayBeBooked, noteChecked, type BookingName } from '@/core/requests/repeats'

interface MoneyBooking {
  /** As its request names it. Where no answer came to the last one, the next asks about that by itself. */
  books: BookingName
  /** The same stands among what the form has read. */
  repeated: Doubt | undefined
  /** What else looks like a slip. */
  doubts: (Doubt | undefined)[]
  /**
   * From here on it may be booked: the form keeps its day, or isn't offered to a later page. Under another day nobody would be
   * asked. With `isKnown` the user has seen that it is booked, and leaves it at that: nothing is lost with the form.
   */
  settle: (isKnown?: boolean) => void
  send: () => Promise<unknown>
}

/**
 * What was booked once more on purpose, by the words of its question. Where that got no answer, the same words wouldn't tell
 * whether it went through.
 */
const repeatedOnPurpose = new Set<string>()

/**
 * The one way for every form that books money. It asks once, by what the form has read, and then the write goes out. False when
 * the user thought better of it.
 */
export async function bookMoney({ books, repeated, doubts, settle, send }: MoneyBooking): Promise<boolean> {
  const wasAsked = repeated && repeatedOnPurpose.has(repeated.text) && (await mayBeBooked(books))
  const again = wasAsked ? undefined : repeated
  if (again) {
    settle()
    // The user is shown what was booked. So nothing is left to be asked about an answer that was lost.
    await noteChecked(books)
  }
  if (!(await isMeant(again, ...doubts))) {
    if (again) settle(true)
    return false
  }
  if (again) repeatedOnPurpose.add(again.text)
  settle()
  await send()
  return true
}

/**
 * Reads what a question goes by while the form is filled in: when it opens, and again for another day or account, or after a
 * lost answer. What could not be read by then is asked for once more at the press. Where it can't be had, the answer is
 * undefined and the question is left out.
 *
 *     const listed = readWithForm(() => expense.value.date, readExpensesOf)
 *     await bookMoney({ repeated: bookedBefore(await listed(), expense.value), … })
 */
export function readWithForm<Key extends string | number, Value>(
  key: () => Key | null | undefined,
  read: (key: Key) => Promise<Value>,
): () => Promise<Value | undefined> {
  let reading: Promise<Value | undefined>
  let failed: typeof reading | undefined
  async function start(): Promise<boolean> {
    const wanted = key()
    const current = (reading = wanted ? quietly(read(wanted)) : Promise.resolve(undefined))
    if (wanted && (await current) === undefined) failed = current
    return failed !== current
  }
  watch(key, start, { immediate: true })
  onReopened(start)
  shownLoads.add(start)
  onScopeDispose(() => shownLoads.delete(start))
  return () => {
    if (failed === reading) void start()
    return reading
  }
}
