import { isReadable } from './classify'
import { tellInPlace, isUnconfirmed } from './errorHandler'

/** For the work of a dialog, which has no title for its failure: says what failed before the reason. */
export async function withFailurePrefix<Result>(prefix: string, request: Promise<Result>): Promise<Result> {
  try {
    return await request
  } catch (error) {
    // A write that may have gone through must not be called failed.
    if (isUnconfirmed(error)) throw error
    // Whoever called it off needs no notice.
    if (isReadable(error) && error.normalizedError.isCanceled) throw error
    throw new Error(`${prefix}${/[.!]$/.test(prefix) ? '' : ':'} ${tellInPlace(error)}`, { cause: error })
  }
}
