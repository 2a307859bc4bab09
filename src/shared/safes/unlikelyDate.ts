import { addYears, subMonths } from 'date-fns'
import type { Doubt } from '@/core/dialogs/doubts'
import { displayDay, readDate, toDateText } from '@/core/values/dates'

/**
 * Next year's date is soon typed in December, and the old year's in January. What is booked there stands in no list of
 * today.
 */
export function unlikelyDate(date: string): Doubt | undefined {
  const day = date.slice(0, 10)
  const today = toDateText(new Date())
  if (day > today) {
    return {
      title: 'Book it for a day to come?',
      text: `${displayDay(day)} is still to come. Until then, the lists of this month leave it out.`,
      confirm: 'Book',
      cancel: 'Cancel',
    }
  }
  const typed = readDate(day)
  const yearLater = typed && toDateText(addYears(typed, 1))
  if (!yearLater || yearLater > today || yearLater < toDateText(subMonths(new Date(), 2))) return undefined
  return {
    title: 'Book it a year ago?',
    text: `${displayDay(day)} is a year ago. The lists of this year leave it out.`,
    confirm: 'Book',
    cancel: 'Cancel',
  }
}
