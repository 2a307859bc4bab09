import { isSet } from '@/core/values/flags'
import { isValidString } from '@/core/values/format'

/** Empty fields of an account's record can hold the word "null". */
export const filled = (text: string | undefined) => (isValidString(text) ? String(text).trim() : '')

export const yesNo = (flag: unknown) => (isSet(flag) ? 'Yes' : 'No')
