import { isUnconfirmed } from '@/core/failures/errorHandler'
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

/**
 * Sends the counts of an open stock take, and closes it once the services have taken every one of them. Those of the codes in
 * `held` the services have, or may have since their answer was lost: no request withdraws one.
 */
export function chunkedCount(
  { stockTakeNumber }: StartedStockTake,
  counts: ReadonlyMap<string, number>,
  held: Set<string>,
) {
  let mayBeClosed = false

  const { taken, ...chunks } = inChunks<CountedLine>(async (lines, chunkId) => {
    const chunk = { ...(await counter()), stockTakeNumber, chunkId, lines }
    try {
      const result = await dispatch('applyStockTakeChunked', chunk)
      const refused = new Set(result.failed?.map(({ plu, PLU }) => String(plu ?? PLU)))
      for (const { plu } of lines) if (!refused.has(plu)) held.add(plu)
      return result
    } catch (failure) {
      if (isUnconfirmed(failure)) for (const { plu } of lines) held.add(plu)
      throw failure
    }
  })

  const allLines = () => [...counts].map(([plu, countedQty]) => ({ plu, countedQty }))
  /** What was refused, never sent, or counted anew since. */
  const openLines = () => allLines().filter(({ plu, countedQty }) => taken.get(plu)?.countedQty !== countedQty)

  async function closeUnlessRefused(refused: RefusedRow<CountedLine>[]): Promise<boolean> {
    return refused.length === 0 && close()
  }

  async function close(): Promise<true> {
    try {
      await dispatch('finalizeStockTakeChunked', { ...(await counter()), stockTakeNumber })
    } catch (failure) {
      mayBeClosed ||= isUnconfirmed(failure)
      throw failure
    }
    return true
  }

  /** Counts are not sent again to a stock take that may be closed: what was sold since would be back in stock. */
  async function finalize(): Promise<boolean> {
    if (mayBeClosed) return openLines().length ? retry() : close()
    return closeUnlessRefused(await chunks.send(allLines(), (chunk) => `st-${stockTakeNumber}-c-${chunk}`))
  }

  async function retry(): Promise<boolean> {
    return closeUnlessRefused(await chunks.retry(openLines(), (chunk) => `st-${stockTakeNumber}-retry-${chunk}`))
  }

  return {
    progress: chunks.progress,
    hasOpenLines: () => openLines().length > 0,
    /** `finalize` and `retry` answer whether the stock take is closed. */
    finalize,
    retry,
  }
}

async function counter() {
  const { user, pc } = await signature()
  return { createdBy: user || 'Online', pc, fromSap: false }
}
