import { shallowReactive } from 'vue'
import { confirmed } from '@/core/dialogs/questions'
import { isUnconfirmed, tellInPlace, wasRefused } from '@/core/failures/errorHandler'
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

/** A numbered stock take, and how it stands with the counts of this device. */
export interface NumberedStockTake extends StartedStockTake {
  /** Its end was sent, and no answer came: nobody knows whether it still takes counts. */
  mayBeClosed?: boolean
  /** Codes of the counts that are booked with its end, or with that of an earlier one, and must not go out again. */
  booked?: string[]
}

interface NumberedCount {
  started: NumberedStockTake
  scope: StockTakeScope
  counts: ReadonlyMap<string, number>
  /** Codes whose counts the services have, or may have since their answer was lost: no request withdraws one. */
  held: Set<string>
  /** Writes to the device how the stock take stands: a phone may drop the page before the next answer comes. */
  keep: () => void
}

/** Sends the counts of a numbered stock take, and closes it once the services have taken every one of them. */
export function chunkedCount({ started, scope, counts, held, keep }: NumberedCount) {
  const stockTake = shallowReactive({ mayBeClosed: false, booked: [] as string[], ...started })

  const { taken, ...chunks } = inChunks<CountedLine>(async (lines, chunkId) => {
    const chunk = { ...(await counter()), stockTakeNumber: stockTake.stockTakeNumber, chunkId, lines }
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

  /** Counts that are booked stay out: what was sold since would be back in stock. */
  function allLines(): CountedLine[] {
    const booked = new Set(stockTake.booked)
    return [...counts].flatMap(([plu, countedQty]) => (booked.has(plu) ? [] : { plu, countedQty }))
  }
  /** What was refused, never sent, or counted anew since. */
  const openLines = () => allLines().filter(({ plu, countedQty }) => taken.get(plu)?.countedQty !== countedQty)

  async function closeUnlessRefused(refused: RefusedRow<CountedLine>[]): Promise<boolean> {
    if (refused.length) return false
    await close()
    return true
  }

  async function close(): Promise<void> {
    const before = { ...stockTake }
    if (!before.mayBeClosed) change({ mayBeClosed: true, booked: [...counts.keys()] })
    try {
      await dispatch('finalizeStockTakeChunked', { ...(await counter()), stockTakeNumber: stockTake.stockTakeNumber })
    } catch (failure) {
      if (!isUnconfirmed(failure)) change(before)
      throw failure
    }
  }

  /** The services may refuse to close it twice. Only a reader knows whether that is what their words mean. */
  async function closeAgain(): Promise<void> {
    try {
      await close()
    } catch (failure) {
      if (!wasRefused(failure)) throw failure
      const isClosed = await confirmed({
        title: `Is stock take ${stockTake.stockTakeNumber} closed already?`,
        text: `The answer was: ${tellInPlace(failure)}`,
        confirm: 'It Is Closed',
        cancel: 'Not Yet',
      })
      if (!isClosed) throw failure
    }
  }

  /** What was counted after the end of a stock take was sent is booked in another one. */
  async function finalize(): Promise<boolean> {
    if (stockTake.mayBeClosed) {
      await closeAgain()
      if (!allLines().length) return true
      change({ ...(await openChunkedCount(scope)), mayBeClosed: false })
      taken.clear()
    }
    return closeUnlessRefused(await chunks.send(allLines(), (chunk) => `st-${stockTake.stockTakeNumber}-c-${chunk}`))
  }

  async function retry(): Promise<boolean> {
    const lines = openLines()
    return closeUnlessRefused(await chunks.retry(lines, (chunk) => `st-${stockTake.stockTakeNumber}-retry-${chunk}`))
  }

  function change(changes: Partial<typeof stockTake>): void {
    Object.assign(stockTake, changes)
    keep()
  }

  return {
    stockTake,
    progress: chunks.progress,
    hasOpenLines: () => openLines().length > 0,
    /** An item is counted once more: that count is still to be booked. */
    countAnew: (code: string) => void (stockTake.booked = stockTake.booked.filter((plu) => plu !== code)),
    /** `finalize` and `retry` answer whether the stock take is closed. */
    finalize,
    retry,
  }
}

async function counter() {
  const { user, pc } = await signature()
  return { createdBy: user || 'Online', pc, fromSap: false }
}
