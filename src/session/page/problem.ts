import { failureText, tellFailure, wasRefused, wasShown } from '@/core/failures/errorHandler'

/**
 * Why a sign-in went no further, to stand in its box: what a service that refused says, or the client itself. A service
 * that failed is shown apart, with a way to support.
 */
export function problemOf(error: unknown): string {
  const isOwnWord = error instanceof Error && error.constructor === Error && !wasShown(error)
  if (isOwnWord || wasRefused(error)) return failureText(error)
  tellFailure(error)
  return ''
}
