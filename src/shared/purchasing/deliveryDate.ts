import type { Doubt } from '@/core/dialogs/doubts'
import { displayDay, toDateText } from '@/core/values/dates'

/** In December next January's date is soon typed with the old year. An order that is written down afterwards may have one. */
export function deliveryDoubt(date: string | undefined): Doubt | undefined {
  if (!date || date.slice(0, 10) >= toDateText(new Date())) return undefined
  return {
    title: 'Is the delivery date right?',
    text: `The delivery is expected on ${displayDay(date)}, which has passed.`,
    confirm: 'Order All the Same',
    cancel: 'Back',
  }
}
