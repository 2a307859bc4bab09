import { signature } from '@/core/storage/currentSession'
import { inChunks, type RefusedRow } from '@/store/stockWork/inChunks'
import type { StartedStockTake, StockTakeScope } from '@/store/stockWork/stockTake'
import { dispatch } from '@/store/store'

interface CountedLine {
  plu: string
  countedQty: number
}

/** Has the services open a numbered stock take. */
export async function openChunkedCount(scope: StockTakeScope): Promise<StartedStockTake> {
  const started = await dispatch('startStockTakeChunked', { ...(await counter()), scope })
  // Without a number the counts could never be posted: better said now than after a night of counting.
  if ((started.stockTakeNumber ?? '') === '') throw new Error('The stock take was given no number. Please start again.')
  return started
}

/** Sends the counts of an open stock take, and closes it once the services have taken every one of them. */
export function chunkedCount({ stockTakeNumber }: StartedStockTake, counts: ReadonlyMap<string, number>) {
  const { taken, ...chunks } = inChunks<CountedLine>(async (lines, chunkId) =>
    dispatch('applyStockTakeChunked', { ...(await counter()), stockTakeNumber, chunkId, lines }),
  )

  const allLines = () => [...counts].map(([plu, countedQty]) => ({ plu, countedQty }))
  /** What was refused, never sent, or counted anew since. */
  const openLines = () => allLines().filter(({ plu, countedQty }) => taken.get(plu)?.countedQty !== countedQty)

  async function closeUnlessRefused(refused: RefusedRow<CountedLine>[]): Promise<boolean> {
    if (refused.length) return false
    await dispatch('finalizeStockTakeChunked', { ...(await counter()), stockTakeNumber })
    return true
  }

  return {
    progress: chunks.progress,
    hasOpenLines: () => openLines().length > 0,
    /** Both answer whether the stock take is closed. */
    finalize: async () =>
      closeUnlessRefused(await chunks.send(allLines(), (chunk) => `st-${stockTakeNumber}-c-${chunk}`)),
    retry: async () =>
      closeUnlessRefused(await chunks.retry(openLines(), (chunk) => `st-${stockTakeNumber}-retry-${chunk}`)),
  }
}

async function counter() {
  const { user, pc } = await signature()
  return { createdBy: user || 'Online', pc, fromSap: false }
}
