import type { Tone } from '@/core/kit/list/tones'
import { toNumber } from '@/core/values/numbers'
import type { InvoicePostAttempt, InvoicePostSummary, InvoiceRetryStats } from '@/store/integrations/invoicePostings'
import type { ErpId } from '../erps'

export const statusTones: Record<string, Tone | undefined> = {
  SUCCESS: 'good',
  FAILED: 'bad',
  PENDING: 'warning',
  DUPLICATE: 'muted',
}

/** An invoice may have been posted before the store moved on to a newer system. */
const documentFields = {
  sap: ['sapDocumentNumber'],
  sage: ['sageDocumentNumber', 'sapDocumentNumber'],
  sage300: ['sage300DocumentNumber', 'sageDocumentNumber', 'sapDocumentNumber'],
} as const

export function documentNumber(system: ErpId, attempt: InvoicePostAttempt): string {
  return documentFields[system].map((field) => attempt[field]).find(Boolean) ?? ''
}

export const attemptKey = ({ invoiceNumber, attemptNumber = 0, lastUpdatedAt }: InvoicePostAttempt) =>
  `${invoiceNumber}|${attemptNumber}|${lastUpdatedAt}`

/** A few failures among a few attempts are no news. */
export function warningOf(
  erpName: string,
  summary: Partial<InvoicePostSummary> | null,
  retries: Partial<InvoiceRetryStats> | null,
): { type: 'error' | 'warning' | 'info'; text: string } | null {
  const total = toNumber(summary?.totalAttempts)
  const failureRate = total ? toNumber(summary?.failedAttempts) / total : 0
  if (failureRate >= 0.5 && total >= 20)
    return { type: 'error', text: `High failure rate detected in ${erpName} invoice posts.` }
  if (failureRate >= 0.2 && total >= 10)
    return { type: 'warning', text: `Elevated failures — monitor ${erpName} invoice posts.` }
  if (toNumber(retries?.retryRatio) >= 0.4)
    return { type: 'info', text: 'Many invoices require retries — check integration stability.' }
  return null
}

/** What a row says of an attempt. An ERP wraps its reason in JSON, which begins alike for every failure, and may be cut off. */
export function reasonOf(message?: string | null): string {
  const text = (message ?? '').replaceAll('{EOL}', ' ')
  const reason = /^\s*[[{]/.test(text) && /"(?:message|value)"\s*:\s*"((?:[^"\\]|\\.)+)/.exec(text)?.[1]
  return reason || text
}

export function prettyMessage(message?: string | null): string {
  const text = (message ?? '').replaceAll('{EOL}', '\n').replaceAll('\\n', '\n').replaceAll('\\t', '\t')
  if (!/^\s*[[{]/.test(text)) return text
  try {
    return JSON.stringify(JSON.parse(text), null, 2)
  } catch {
    return text
  }
}
