/*
 * Looks for a transfer that took the same items to the same store today, and words it as a
 * question to be asked before sending. Candidates come from the list of transfers not yet
 * received; their lines and the working list are each put into words in one order and compared as
 * text. A search that fails yields no question and doesn't hold up the sending.
 */
import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { mayBeBooked } from '@/core/requests/repeats'
import { displayDate, extractDatePart, toDateText } from '@/core/values/dates'
import { phrase } from '@/core/values/format'
import { isLeaving, readTransferLines, transferName } from '@/store/stockWork/stockTransfer'
import type { NewTransferLine, NotReceivedTransferRow } from '@/store/stockWork/transferRecords'
import { dispatch, getters } from '@/store/store'
import { inWords, type Draft } from './draft'

/** Two people may key the list of one van, and only the receiving store can send back what left twice. */
export async function sentBefore({ storeID, documentNumber: saleNum }: Draft): Promise<Doubt | undefined> {
  // If this transfer may be booked already, the match could be its own first attempt.
  if (await mayBeBooked(transferName({ storeID, saleNum }))) return undefined
  const same = await quietly(findSame({ storeID, documentNumber: saleNum }))
  if (!same) return undefined
  return {
    title: 'Sent before?',
    text: phrase`Transfer ${same.DocumentNumber} took the same items there already (${displayDate(same.DateTime)}, ${same.User}). This would send them once more.`,
    confirm: 'Send Stock',
    cancel: "Don't Send",
  }
}

/** A saved transfer that was sent meanwhile is refused, and no question. */
async function findSame({ storeID, documentNumber }: Draft): Promise<NotReceivedTransferRow | undefined> {
  const today = toDateText(new Date())
  // Ids are compared as text, so 4102 equals '4102'. The draft's own number is left out; a new
  // draft has none, and then no row is excluded by it.
  const sent = (await dispatch('getNotReceived')).filter(
    (row) =>
      String(row.storeID) === String(storeID) &&
      String(row.DocumentNumber) !== String(documentNumber) &&
      extractDatePart(row.DateTime) === today,
  )
  // `Promise.all` keeps the order of `sent`, which lets the index below pair a transfer with its
  // lines.
  const lines = await Promise.all(sent.map(({ DocumentNumber }) => readTransferLines(DocumentNumber)))
  const composed = inAnyOrder(getters.getItemsToSend)
  return sent.find((_, index) => inAnyOrder(lines[index]!) === composed)
}

/**
 * Sorting by Plu makes b, a equal to a, b. Lines that aren't leaving don't count.
 */
const inAnyOrder = (lines: readonly NewTransferLine[]) =>
  inWords(lines.filter(isLeaving).toSorted((one, other) => String(one.Plu).localeCompare(String(other.Plu))))
