import type { Doubt } from '@/core/dialogs/doubts'
import { displayDay, toDateText } from '@/core/values/dates'
import { costDoubt } from '@/shared/capture/lines/costSlips'
import type { GrvLine } from '@/store/purchasing/stockReceive'

const confirm = 'Order All the Same'

/** What looks like a slip on an order. Its costs are those at which its goods are received and owed later. */
export const orderDoubts = (lines: readonly GrvLine[], deliveryDate: string | undefined, symbol: string) => [
  costDoubt(lines, symbol, confirm),
  deliveryDoubt(deliveryDate),
]

/** In December next January's date is soon typed with the old year. An order that is written down afterwards may have one. */
function deliveryDoubt(date: string | undefined): Doubt | undefined {
  if (!date || date.slice(0, 10) >= toDateText(new Date())) return undefined
  return {
    title: 'Is the delivery date right?',
    text: `The delivery is expected on ${displayDay(date)}, which has passed.`,
    confirm,
    cancel: 'Back',
  }
}
