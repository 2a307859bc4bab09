import { confirmed } from '@/core/dialogs/questions'
import { displayDay, toDateText } from '@/core/values/dates'

/** Why what is about to be booked or changed looks like a slip, as a question of its own. */
export interface Doubt {
  title: string
  text: string
  confirm: string
  cancel: string
  /** It can't be taken back. */
  danger?: boolean
}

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

/** Whether the user wants it all the same. However many doubts there are, this is one question, which the first one names. */
export async function isMeant(...found: (Doubt | undefined)[]): Promise<boolean> {
  const doubts = found.filter((doubt) => doubt !== undefined)
  if (!doubts[0]) return true
  return confirmed({ ...doubts[0], text: doubts.map(({ text }) => text).join('\n'), icon: 'warning' })
}
