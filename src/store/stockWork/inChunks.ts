import { reactive } from 'vue'
import { isUnconfirmed } from '@/core/failures/errorHandler'
import { toNumber } from '@/core/values/numbers'
import type { ItemCode } from '@/store/catalogue/stockItem'

/** A service's answer to one chunk. Rows it refuses aren't a failed request. */
export interface ChunkApplyResult {
  applied?: number
  failed?: { plu?: ItemCode; PLU?: ItemCode; reason?: string }[]
}

export interface RefusedRow<Row> {
  chunkId: string
  plu: ItemCode
  reason: string
  /** As it was sent; nothing when the service names a code that wasn't in the chunk. */
  row?: Row
}

export interface ChunkProgress<Row> {
  isRunning: boolean
  totalRows: number
  appliedRows: number
  totalChunks: number
  processedChunks: number
  failed: RefusedRow<Row>[]
  /** What a run that broke off has left over. The answer for the first `unanswered` of them was lost: they may be applied. */
  left: Row[]
  unanswered: number
}

const chunkSize = 500

/**
 * Sends many rows in chunks of 500, each after the answer to the one before, and keeps count for a progress panel:
 *
 *     const counts = inChunks<CountLine>((lines, chunkId) => dispatch('applyStockTakeChunked', { stockTakeNumber, chunkId, lines }))
 *     const refused = await counts.send(lines, (chunk) => `st-${stockTakeNumber}-c-${chunk}`)
 *
 * Rows that the service refused can be sent again with `retry`. A failed request ends the run, and so does a user who stops
 * waiting: the chunks before it stay applied, those behind it aren't sent, and the failure reaches the caller. `retry` then
 * goes on with what is left.
 */
export function inChunks<Row extends { plu: ItemCode }>(
  apply: (rows: Row[], chunkId: string) => Promise<ChunkApplyResult>,
) {
  const progress = reactive(start()) as ChunkProgress<Row>
  /** By code, the rows as the service holds them. */
  const taken = new Map<string, Row>()

  async function send(rows: Row[], chunkId: (number: number) => string): Promise<RefusedRow<Row>[]> {
    Object.assign(progress, start(), { totalRows: rows.length, totalChunks: Math.ceil(rows.length / chunkSize) })
    try {
      return await run(rows, chunkId, (refused) => {
        progress.processedChunks += 1
        progress.failed.push(...refused)
      })
    } catch (failure) {
      const left = rows.slice(progress.processedChunks * chunkSize)
      Object.assign(progress, { left, unanswered: isUnconfirmed(failure) ? Math.min(left.length, chunkSize) : 0 })
      throw failure
    }
  }

  /**
   * What is left of a run is a run of its own. After a whole one its counts go on, and what was refused before stays on
   * record until all of the retry has been answered.
   */
  async function retry(rows: Row[], chunkId: (number: number) => string): Promise<RefusedRow<Row>[]> {
    if (progress.left.length) return send(rows, chunkId)
    const refused = await run(rows, chunkId)
    progress.failed = refused
    return refused
  }

  async function run(rows: Row[], chunkId: (number: number) => string, onChunk?: (refused: RefusedRow<Row>[]) => void) {
    const allRefused: RefusedRow<Row>[] = []
    progress.isRunning = true
    try {
      for (let first = 0; first < rows.length; first += chunkSize) {
        const chunk = rows.slice(first, first + chunkSize)
        const id = chunkId(first / chunkSize + 1)
        for (const { plu } of chunk) taken.delete(String(plu))
        const { applied, failed } = await apply(chunk, id)
        const refused = (failed ?? []).map((row) => refusedRow(row, id, chunk))
        for (const row of chunk) taken.set(String(row.plu), row)
        for (const { plu } of refused) taken.delete(String(plu))
        progress.appliedRows += toNumber(applied)
        allRefused.push(...refused)
        onChunk?.(refused)
      }
    } finally {
      progress.isRunning = false
    }
    return allRefused
  }

  return { progress, taken, send, retry }

  function start(): ChunkProgress<Row> {
    const counts = { totalRows: 0, appliedRows: 0, totalChunks: 0, processedChunks: 0, unanswered: 0 }
    return { isRunning: false, ...counts, failed: [], left: [] }
  }
}

function refusedRow<Row extends { plu: ItemCode }>(
  { plu, PLU, reason }: NonNullable<ChunkApplyResult['failed']>[number],
  chunkId: string,
  chunk: Row[],
): RefusedRow<Row> {
  const code = plu ?? PLU ?? ''
  return {
    chunkId,
    plu: code,
    reason: reason || 'Unknown reason',
    row: chunk.find((row) => String(row.plu) === String(code)),
  }
}
