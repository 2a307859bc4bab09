import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { mayBeBooked } from '@/core/requests/repeats'
import { displayDate, extractDatePart, toDateText } from '@/core/values/dates'
import { formatMoney, formatQTY, phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { shortList } from '@/core/values/shortList'
import { isLeaving, transferName } from '@/store/stockWork/stockTransfer'
import type { NewTransferLine } from '@/store/stockWork/transferRecords'
import { dispatch, getters } from '@/store/store'
import type { Draft } from './draft'
import { transferTotal } from './lines'
import { exceedsStock, stockOnHandRead } from './stockOnHand'

const answers = { confirm: 'Send Stock', cancel: "Don't Send" }

/** Why a transfer looks like a slip. After a lost answer the user is asked anyway, and its stock may have left already. */
export async function sendingDoubts(draft: Draft): Promise<(Doubt | undefined)[]> {
  if (await mayBeBooked(transferName({ storeID: draft.storeID, saleNum: draft.documentNumber }))) return []
  const [before] = await Promise.all([sentBefore(draft), stockOnHandRead()])
  return [before, sendsTooMuch(getters.getItemsToSend)]
}

/**
 * Two people may key the list of one van, and only the receiving store can send back what left twice. A stored transfer has a
 * number, by which it is known.
 */
async function sentBefore({ storeID, documentNumber }: Draft): Promise<Doubt | undefined> {
  if (documentNumber) return undefined
  const today = toDateText(new Date())
  const total = transferTotal(getters.getItemsToSend)
  const same = (await quietly(dispatch('getNotReceived')))?.find(
    (sent) =>
      String(sent.storeID) === String(storeID) &&
      extractDatePart(sent.DateTime) === today &&
      toNumber(sent.Total) === total,
  )
  if (!same) return undefined
  return {
    title: 'Sent before?',
    text: phrase`Transfer ${same.DocumentNumber} took goods for ${formatMoney(total)} there already (${displayDate(same.DateTime)}, ${same.User}). This would send the same amount once more.`,
    ...answers,
  }
}

function sendsTooMuch(lines: readonly NewTransferLine[]): Doubt | undefined {
  const slips = lines.filter((line) => isLeaving(line) && exceedsStock(line))
  if (!slips.length) return undefined
  const words = slips.map(
    ({ Description, QTY, sendQty }) =>
      phrase`${Description}: ${formatQTY(QTY).trim()} in stock, and ${formatQTY(sendQty).trim()} would be sent.`,
  )
  return { title: 'Send more than there is?', text: shortList(words).join('\n'), ...answers }
}
