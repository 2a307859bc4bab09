import { isUnconfirmed } from '@/core/failures/errorHandler'
import { supportLine } from '@/core/failures/support/support'
import { isRecord } from '@/core/values/shapes'
import { notReached, refusalIn, type SmartInvoiceRetryError } from '@/store/fiscal/smartInvoicing'

/** No answer came, so the invoice may have been taken all the same. */
export const isUnanswered = (failure: unknown) => isUnconfirmed(rawOf(failure))

/** Why an invoice wasn't taken, in one line. */
export function failureLine(failure: unknown): string {
  const { code, message = '' } = (failure ?? {}) as Partial<SmartInvoiceRetryError>
  if (message.includes('has not reached ZRA') && message.includes('portal')) return notReached
  return code ? `${code}: ${message}` : message || 'Retry failed'
}

/** What came back with the failure, as lines of plain text. */
export function failureDetail(failure: unknown): string {
  const raw = rawOf(failure)
  const body = (isRecord(raw) && isRecord(raw.response) && raw.response.data) || raw
  const words = isRecord(body) ? body.message : body
  return refusalIn(body)?.text ?? `${String(words || 'An error occurred')}\n${supportLine()}`
}

const rawOf = (failure: unknown) => (isRecord(failure) && failure.raw) || failure
