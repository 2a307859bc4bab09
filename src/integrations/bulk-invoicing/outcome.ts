import { tellInPlace, isUnconfirmed } from '@/core/failures/errorHandler'
import { isRecord } from '@/core/values/shapes'
import { getSmartInvoiceResponseInfo } from '@/store/fiscal/smartInvoiceCodes'

/** How the sending of one invoice ended, be it a first submission or a retry. */
export interface Outcome {
  /**
   * "offline": the fiscal device wasn't reached, so the invoice has to be sent again whatever its code. "unanswered": it may
   * have been accepted all the same.
   */
  verdict: 'accepted' | 'offline' | 'refused' | 'unanswered'
  /** The invoice's status until the service tells its own. */
  status: 'success' | 'retry' | 'error' | 'unknown'
  code: string
  message: string
  /** The revenue authority's answer. */
  response?: Record<string, unknown>
  /** The body of a failed request. */
  error?: unknown
}

const offlineSign = 'ZRA VSCD is Offline'

export function outcomeOf(reply: unknown): Outcome {
  const body = isRecord(reply) ? reply : {}
  const response = isRecord(body.response) ? body.response : undefined
  const code = firstText(body.code)
  const receipt = response?.rcptSign ? [response.rcptSign, response.mrcNo].filter(Boolean).join(', ') : ''
  if (receipt.includes(offlineSign))
    return { verdict: 'offline', status: 'retry', code: code || 'Unknown', message: receipt, response }

  const { status, message } = getSmartInvoiceResponseInfo(code)
  if (status === 'success') return { verdict: 'accepted', status, code, message, response }
  return {
    verdict: 'refused',
    status,
    code: firstText(response?.Code, body.Code, code, 'Unknown'),
    message: firstText(
      response?.Message,
      body.Message,
      body.message,
      receipt,
      status === 'error' && message,
      'Unknown error',
    ),
    response,
  }
}

/** A failed request is never an acceptance, whatever code its body carries. */
export function outcomeOfFailure(failure: unknown): Outcome {
  const reason = tellInPlace(failure)
  const error = (failure as { response?: { data?: unknown } }).response?.data || { code: 'SYSTEM_ERROR' }
  const outcome = outcomeOf({ message: reason, ...(isRecord(error) && error) })
  if (isUnconfirmed(failure)) return { ...outcome, verdict: 'unanswered', status: 'unknown', message: reason, error }
  if (outcome.verdict !== 'accepted') return { ...outcome, error }
  return { ...outcome, verdict: 'refused', status: 'error', message: reason, error }
}

function firstText(...values: unknown[]): string {
  return String(values.find((value) => value && typeof value !== 'object') ?? '')
}
