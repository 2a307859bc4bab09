import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { readEach } from '@/core/requests/readEach'
import { mayBeBooked } from '@/core/requests/repeats'
import { displayDate, extractDatePart, toDateText } from '@/core/values/dates'
import { phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { shortList } from '@/core/values/shortList'
import { removesTooMuch } from '@/store/catalogue/quantityQuestions'
import { isLeaving, readTransferLines, transferName } from '@/store/stockWork/stockTransfer'
import type { NewTransferLine, NotReceivedTransferRow } from '@/store/stockWork/transferRecords'
import { dispatch, getters } from '@/store/store'
import { inWords, type Draft } from './draft'

/** Why a transfer looks like a slip. After a lost answer the user is asked anyway, and its stock may have left already. */
export async function sendingDoubts(draft: Draft): Promise<(Doubt | undefined)[]> {
  if (await mayBeBooked(transferName({ storeID: draft.storeID, saleNum: draft.documentNumber }))) return []
  return Promise.all([sentBefore(draft), sendsTooMuch(getters.getItemsToSend)])
}

/** Two people may key the list of one van, and only the receiving store can send back what left twice. */
async function sentBefore(draft: Draft): Promise<Doubt | undefined> {
  const same = await quietly(findSame(draft))
  if (!same) return undefined
  return {
    title: 'Sent before?',
    text: phrase`Transfer ${same.DocumentNumber} took the same items there already (${displayDate(same.DateTime)}, ${same.User}). This would send them once more.`,
    confirm: 'Send Stock',
    cancel: "Don't Send",
  }
}

/** 1200 typed for 12. What is sent on before it was booked in stands at 0 or below, and is none. */
async function sendsTooMuch(lines: readonly NewTransferLine[]): Promise<Doubt | undefined> {
  // Most lines know what there was when they were made, and what a store is short of was proposed as far as the stock goes.
  const large = lines.filter(
    ({ sendQty, ideaQty, QTY }) => toNumber(sendQty) > Math.max(10, toNumber(ideaQty), toNumber(QTY)),
  )
  const doubts = await readEach(large, async ({ Plu, sendQty }) => {
    const item = await quietly(dispatch('getItemByPLU', Plu))
    return item && toNumber(item.QTY) > 0 ? removesTooMuch(item, toNumber(sendQty)) : undefined
  })
  const slips = doubts.flatMap((doubt) => doubt?.text ?? [])
  if (!slips.length) return undefined
  return {
    title: 'Send more than there is?',
    text: shortList(slips).join('\n'),
    confirm: 'Send Stock',
    cancel: "Don't Send",
  }
}

/** A saved transfer that was sent meanwhile is refused, and no question. */
async function findSame({ storeID, documentNumber }: Draft): Promise<NotReceivedTransferRow | undefined> {
  const today = toDateText(new Date())
  const sent = (await dispatch('getNotReceived')).filter(
    (row) =>
      String(row.storeID) === String(storeID) &&
      String(row.DocumentNumber) !== String(documentNumber) &&
      extractDatePart(row.DateTime) === today,
  )
  const lines = await Promise.all(sent.map(({ DocumentNumber }) => readTransferLines(DocumentNumber)))
  const composed = inAnyOrder(getters.getItemsToSend)
  return sent.find((_, index) => inAnyOrder(lines[index]!) === composed)
}

const inAnyOrder = (lines: readonly NewTransferLine[]) =>
  inWords(lines.filter(isLeaving).toSorted((one, other) => String(one.Plu).localeCompare(String(other.Plu))))
