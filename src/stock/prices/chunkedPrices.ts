import { showSuccess, showWarning } from '@/core/messages/messages'
import { signature } from '@/core/storage/currentSession'
import { sendNewPrices } from '@/shared/itemFields/scalePrices'
import { inChunks } from '@/store/stockWork/inChunks'
import type { MassPriceChange } from '@/store/stockWork/stockMassUpdates'
import { dispatch } from '@/store/store'
import type { PriceChanges } from './priceChanges'

/** Sends the typed prices in chunks, and again what was refused or left over. */
export function chunkedPrices(changes: PriceChanges) {
  const { progress, taken, ...chunks } = inChunks<MassPriceChange>(async (chunk, chunkId) => {
    const createdBy = (await signature()).user || 'Online'
    return dispatch('applyMassPriceChunked', { chunkId, createdBy, changes: chunk })
  })

  async function apply(): Promise<void> {
    const sent = changes.pending()
    if (!sent.length) return void showWarning('No Items updated')
    const refused = await settled(chunks.send(sent, (chunk) => `mp-${Date.now()}-c-${chunk}`))
    if (refused.length) showWarning(`Applied ${progress.appliedRows}/${sent.length}. Some rows failed.`)
    else showSuccess('Prices Updated')
  }

  /** Sends the rows that were refused or left over as they stand now, so that one can be corrected first. */
  async function retry(): Promise<void> {
    const isRest = progress.left.length > 0
    const sent = changes.pending([...progress.failed, ...progress.left].map(({ plu }) => plu))
    if (!sent.length) return void showWarning('No Items updated')
    const refused = await settled(chunks.retry(sent, (chunk) => `mp-retry-${Date.now()}-c-${chunk}`))
    if (!refused.length) showSuccess(isRest ? 'Prices Updated' : 'Failed rows were applied successfully.')
  }

  /** Where a run breaks off, the chunks before it are stored all the same. */
  async function settled<Refused>(run: Promise<Refused>): Promise<Refused> {
    try {
      return await run
    } finally {
      changes.settle(taken.values())
      const codes = new Set(taken.keys())
      void sendNewPrices((code) => codes.has(code))
      taken.clear()
    }
  }

  /** After a lost answer the items were read again: what turned out to be stored isn't left over any more. */
  function recount(): void {
    const isOpen = ({ plu }: MassPriceChange) => changes.pending([plu]).length > 0
    const { left, unanswered, totalChunks } = progress
    const open = left.filter(isOpen)
    progress.appliedRows += left.length - open.length
    Object.assign(progress, { left: open, unanswered: left.slice(0, unanswered).filter(isOpen).length })
    if (left.length && !open.length) progress.processedChunks = totalChunks
  }

  return { progress, recount, apply, retry }
}
