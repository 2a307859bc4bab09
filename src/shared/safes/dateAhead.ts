import type { Doubt } from '@/core/dialogs/doubts'
import { displayDay, toDateText } from '@/core/values/dates'

/** Next year's date is soon typed in December, and what is booked there stands in no list of today. */
export function dateAhead(date: string): Doubt | undefined {
  if (date.slice(0, 10) <= toDateText(new Date())) return undefined
  return {
    title: 'Book it for a day to come?',
    text: `${displayDay(date)} is still to come. Until then, the lists of this month leave it out.`,
    confirm: 'Book',
    cancel: 'Cancel',
  }
}
