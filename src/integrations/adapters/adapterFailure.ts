import { failedReply, tellInPlace, isUnconfirmed } from '@/core/failures/errorHandler'

/**
 * A failure in the adapter's own words where it gave some: its 401 is about a key, not about the user's sign-in. The
 * warning that a write may have been saved is never replaced.
 */
export function adapterFailure(failure: unknown, otherwise: string): string {
  const usual = tellInPlace(failure, otherwise)
  const { message } = failedReply(failure)
  return typeof message === 'string' && message && !isUnconfirmed(failure) ? message : usual
}

/** The request of a load, failing with those words. */
export function inAdapterWords<Reply>(request: Promise<Reply>, otherwise: string): Promise<Reply> {
  return request.catch((failure) => Promise.reject(new Error(adapterFailure(failure, otherwise))))
}
