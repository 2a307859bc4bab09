import { showSuccess, showWarning } from '@/core/messages/messages'
import { signature } from '@/core/storage/currentSession'
import { inChunks, type RefusedRow } from '@/store/stockWork/inChunks'
import type { MassPriceChange } from '@/store/stockWork/stockMassUpdates'
import { dispatch } from '@/store/store'
import type { PriceChanges } from './priceChanges'
import type { PriceRow } from './priceRows'

/** Sends the pending changes in chunks. After a failed request all of them stay pending: a price can be set twice. */
export function chunkedPrices(changes: PriceChanges, loadedRows: () => readonly PriceRow[]) {
  const { progress, ...chunks } = inChunks<MassPriceChange>(async (chunk, chunkId) => {
    const createdBy = (await signature()).user || 'Online'
    return dispatch('applyMassPriceChunked', { chunkId, createdBy, changes: chunk })
  })

  async function apply(): Promise<void> {
    const sent = changes.pending()
    if (!sent.length) return void showWarning('No Items updated')
    const refused = await chunks.send(sent, (chunk) => `mp-${Date.now()}-c-${chunk}`)
    settle(sent, refused)
    if (refused.length) showWarning(`Applied ${progress.appliedRows}/${sent.length}. Some rows failed.`)
    else showSuccess('Prices Updated')
  }

  /** Sends the refused rows as they stand now, so that one can be corrected first. */
  async function retry(): Promise<void> {
    const sent = changes.pending(progress.failed.map(({ plu }) => String(plu)))
    if (!sent.length) return void showWarning('No Items updated')
    const refused = await chunks.retry(sent, (chunk) => `mp-retry-${Date.now()}-c-${chunk}`)
    settle(sent, refused)
    if (!refused.length) showSuccess('Failed rows were applied successfully.')
  }

  function settle(sent: MassPriceChange[], refused: RefusedRow<MassPriceChange>[]): void {
    const taken = new Set(sent.map(({ plu }) => String(plu)))
    for (const { plu } of refused) taken.delete(String(plu))
    changes.settle(taken, loadedRows())
  }

  return { progress, apply, retry }
}
