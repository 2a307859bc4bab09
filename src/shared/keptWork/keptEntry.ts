import { inject, ref, type Ref } from 'vue'
import { ownDialog } from '@/core/dialogs/dialogs'
import { renewDate } from '@/core/dialogs/proposedDate'
import { keepChanges } from './keptChanges'

interface DatedEntry<Entry> {
  /** Tells it from every other, and stands in the question. */
  name: string
  entry: Ref<Entry>
  blank: () => Entry
  /** The field whose date is proposed. */
  dateKey: keyof Entry
  /** What tells the user which entry it was. */
  facts: (entry: Entry) => unknown[]
  /** Whether anything was entered, where the facts are not all that counts. */
  isBegun?: (entry: Entry) => boolean
}

/**
 * Keeps a booking that is half entered in a kept dialog, since a phone may drop the page, and something that it needs may be
 * created on another screen. Its date is proposed by `renewDate`, and not kept at first. What may be booked is found by its
 * day, so call what this answers when the booking is sent, and before the user is asked whether it was booked already. It
 * takes the `isKnown` of `bookMoney`.
 */
export function keepEntry<Entry extends object>({
  name,
  entry,
  blank,
  dateKey,
  facts,
  isBegun = (typed) => facts(typed).some(Boolean),
}: DatedEntry<Entry>): (isKnown?: boolean) => void {
  const date = renewDate(entry, dateKey, blank)
  const findDialog = inject(ownDialog, undefined)
  /** As it stood when the user saw that it is booked already: nothing is lost with it. */
  const knownAsBooked = ref('')

  keepChanges({
    name,
    changes() {
      if (!isBegun(entry.value) || JSON.stringify(entry.value) === knownAsBooked.value) return null
      return { draft: { ...entry.value, ...(date.isProposed() && { [dateKey]: undefined }) } }
    },
    goOn({ draft }) {
      Object.assign(entry.value, draft)
      // A date that was kept was typed, or had been sent.
      if (draft[dateKey]) date.settle()
    },
    describe: ({ draft }) => facts(draft).filter(Boolean).join(', '),
  })
  return (isKnown) => {
    date.settle()
    if (!isKnown) return
    knownAsBooked.value = JSON.stringify(entry.value)
    if (findDialog) findDialog().isBegun = false
  }
}
