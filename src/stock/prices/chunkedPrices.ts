import { showSuccess, showWarning } from '@/core/messages/messages'
import { signature } from '@/core/storage/currentSession'
import { sendNewPrices } from '@/shared/itemFields/scalePrices'
import { inChunks } from '@/store/stockWork/inChunks'
import type { MassPriceChange } from '@/store/stockWork/stockMassUpdates'
import { dispatch } from '@/store/store'
import type { PriceChanges } from './priceChanges'
import type { PriceRow } from './priceRows'

/** Sends the pending changes in chunks. All of them stay pending until a run has come to its end: a price can be set twice. */
export function chunkedPrices(changes: PriceChanges, loadedRows: () => readonly PriceRow[]) {
  const { progress, taken, ...chunks } = inChunks<MassPriceChange>(async (chunk, chunkId) => {
    const createdBy = (await signature()).user || 'Online'
    changes.noteSent(chunk.map(({ plu }) => plu))
    return dispatch('applyMassPriceChunked', { chunkId, createdBy, changes: chunk })
  })

  async function apply(): Promise<void> {
    const sent = changes.pending()
    if (!sent.length) return void showWarning('No Items updated')
    const refused = await chunks.send(sent, (chunk) => `mp-${Date.now()}-c-${chunk}`)
    settle()
    if (refused.length) showWarning(`Applied ${progress.appliedRows}/${sent.length}. Some rows failed.`)
    else showSuccess('Prices Updated')
  }

  /** Sends the rows that were refused or left over as they stand now, so that one can be corrected first. */
  async function retry(): Promise<void> {
    const isRest = progress.left.length > 0
    const sent = changes.pending([...progress.failed, ...progress.left].map(({ plu }) => String(plu)))
    if (!sent.length) return void showWarning('No Items updated')
    const refused = await chunks.retry(sent, (chunk) => `mp-retry-${Date.now()}-c-${chunk}`)
    settle()
    if (!refused.length) showSuccess(isRest ? 'Prices Updated' : 'Failed rows were applied successfully.')
  }

  function settle(): void {
    const codes = new Set(taken.keys())
    void sendNewPrices((code) => codes.has(code))
    changes.settle(taken, loadedRows())
    taken.clear()
  }

  /** After a lost answer the list was read again: what turned out to be stored isn't left over any more. */
  function recount(): void {
    const isOpen = ({ plu }: MassPriceChange) => changes.pending([String(plu)]).length > 0
    const { left, unanswered, totalChunks } = progress
    const open = left.filter(isOpen)
    progress.appliedRows += left.length - open.length
    Object.assign(progress, { left: open, unanswered: left.slice(0, unanswered).filter(isOpen).length })
    if (left.length && !open.length) progress.processedChunks = totalChunks
  }

  return { progress, recount, apply, retry }
}
