/*
 * Reads one page of the Sage 300 request log and gives its methods and statuses their tones.
 * readLogPage takes the key from the store, asks the adapter and passes the reply to pageOf, which
 * brings the different shapes of a reply into one LogPage. Page numbers count from 1 on this side,
 * so they are shifted by one on the way out and again on the way back.
 */
import type { Tone } from '@/core/kit/list/tones'
import { isRefused } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { isRecord } from '@/core/values/shapes'
import { fetchSage300Logs } from '@/store/integrations/sage300AdapterClient'
import { getters } from '@/store/store'
import { inAdapterWords } from '../../adapters/adapterFailure'

export interface LoggedRequest {
  method: string
  uri: string
  statusCode: number | string
  timestamp: string
}

export interface LogFilter {
  method: string
  uri: string
  size: number
}

export interface LogPage {
  entries: LoggedRequest[]
  /** From 1; the adapter counts from 0. */
  number: number
  size: number
  /**
   * An estimate where the reply gives only its number of pages: whole pages are counted, even if
   * the last is partly filled.
   */
  total: number
}

export async function readLogPage(number: number, { method, uri, size }: LogFilter): Promise<LogPage> {
  const key = getters['integrations/sage300/sage300ApiKey']
  if (!key) throw new Error('Sage 300 API key not available. Ensure Sage 300 integration is active.')
  // An empty filter goes out as undefined, not as an empty text to match.
  const query = { page: number - 1, size, method: method || undefined, uri: uri || undefined }
  return pageOf(await inAdapterWords(fetchSage300Logs(key, query), 'Failed to fetch logs.'), { number, size })
}

/** A bare list is the whole log, on one page however long it is. */
export function pageOf(reply: unknown, asked: Pick<LogPage, 'number' | 'size'>): LogPage {
  // Number 0 becomes page 1 below. Without it, a bare list would take on the number that was asked
  // for.
  const page = isRecord(reply) ? reply : { content: reply, number: 0 }
  // A refusal can arrive as an ordinary reply, and would otherwise pass for an empty log.
  if (isRefused(page.success)) throw new Error(String(page.message || 'Failed to fetch logs.'))
  const entries = Array.isArray(page.content) ? page.content : []
  return {
    entries,
    number: toNumber(page.number, asked.number - 1) + 1,
    size: Math.max(asked.size, entries.length),
    total: toNumber(
      page.totalElements,
      toNumber(page.totalPages) > 1 ? toNumber(page.totalPages) * asked.size : entries.length,
    ),
  }
}

const methodTones: Record<string, Tone> = { GET: 'info', POST: 'good', PUT: 'warning', DELETE: 'bad' }

/**
 * Lower case is accepted; a missing or unlisted method is muted.
 */
export const methodTone = ({ method }: LoggedRequest): Tone => methodTones[method?.toUpperCase()] ?? 'muted'

export function statusTone({ statusCode }: Pick<LoggedRequest, 'statusCode'>): Tone {
  // The status may arrive as text, so '503' is bad like 503. The checks run from the highest class
  // down, and what lies below 200, such as 0, is muted.
  const status = toNumber(statusCode)
  if (status >= 500) return 'bad'
  if (status >= 400) return 'warning'
  if (status >= 300) return 'info'
  return status >= 200 ? 'good' : 'muted'
}
