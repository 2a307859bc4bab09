import { saveChanges } from '@/core/kit/record/record'
import { showWarning } from '@/core/messages/messages'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { atShelfPrices } from '@/shared/capture/lines/shelfPrices'
import { readSavedVoucher } from '@/shared/purchasing/vouchers/vouchers'
import { batchKey } from '@/store/purchasing/batches'
import type {
  GrvCaptureRequest,
  GrvLine,
  OpenCapture,
  OtherGrvExpense,
  SupplierReceivingInfo,
} from '@/store/purchasing/stockReceive'
import { commit, dispatch, getters } from '@/store/store'

interface Continued {
  grvNumber: string
  supplier: SupplierReceivingInfo
  request: GrvCaptureRequest
}

/** Keeps a saved voucher for later, with the lines that somebody else has added to it or changed meanwhile. */
export function saveContinued(continued: Continued): Promise<number | string> {
  return sendWithNews(continued, (request) => dispatch('saveGRV', request))
}

/**
 * Receives the goods of a saved voucher. Where somebody else has gone on with it meanwhile, their lines are shown first, and
 * nothing is received yet: then this answers null, as it does when a quantity is missing.
 */
export function receiveContinued(continued: Continued): Promise<number | string | null> {
  const inWords = (lines: GrvLine[]) => lines.map((line) => `${batchKey(line)} ${lineInWords(line)}`).join('\n')
  return sendWithNews(continued, async (request, stored) => {
    if (inWords(request.items) === inWords(continued.request.items)) return dispatch('createGRV', request)
    const priced = await atShelfPrices(request.items, continued.supplier)
    commit('beginCapture', stored)
    commit('setCapturedDocument', { ...getters.getCapturedDocument, invoiceNumber: request.invoiceNumber })
    commit('setItemsToReceive', priced)
    commit('SET_OTHER_EXPENSES', request.otherExpenses ?? [])
    showWarning('Somebody else has gone on with this voucher meanwhile. Check its lines, then finalize it again.')
    return null
  })
}

function sendWithNews<Result>(
  { grvNumber, supplier, request }: Continued,
  send: (request: GrvCaptureRequest, stored: OpenCapture) => Promise<Result>,
): Promise<Result> {
  /** A line that nobody has changed since goes out as it is shown, with the prices that its item has today. */
  const asShown = (line: GrvLine) =>
    request.items.find((shown) => batchKey(shown) === batchKey(line) && lineInWords(shown) === lineInWords(line)) ??
    line
  const voucher = {
    read: () => readSavedVoucher(grvNumber, supplier.currencyRate),
    save({ document, itemsToReceive, otherExpenses }: OpenCapture, stored: OpenCapture) {
      const items = itemsToReceive.map(asShown)
      return send({ ...request, items, otherExpenses, invoiceNumber: document.invoiceNumber.trim() }, stored)
    },
    rows: {
      key: (row: GrvLine | OtherGrvExpense) =>
        isLine(row) ? batchKey(row) : `${row.expensesCategory}\n${row.supplier}`,
      name: (row: GrvLine | OtherGrvExpense) => (isLine(row) ? row.Description : row.expensesCategory),
      text: (row: GrvLine | OtherGrvExpense) => (isLine(row) ? lineInWords(row) : String(row.price)),
    },
    labels: { invoiceNumber: 'Supplier Invoice No.' },
  }
  const captured = {
    document: { ...getters.getCapturedDocument, invoiceNumber: request.invoiceNumber },
    itemsToReceive: request.items,
    otherExpenses: request.otherExpenses ?? [],
  }
  return saveChanges(voucher, getters.getBegunCapture, captured)
}

const isLine = (row: GrvLine | OtherGrvExpense): row is GrvLine => 'PLU' in row

/** The selling price follows the shop's, unless it was typed. */
function lineInWords({ receivedQty, unitCost, selling, typed }: GrvLine): string {
  const bought = `${toNumber(receivedQty)} at ${toNumber(unitCost)}`
  return typed?.price !== undefined ? `${bought}, to sell at ${roundAmount(toNumber(selling))}` : bought
}
