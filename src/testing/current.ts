import type { Current } from '@/core/kit/record/record'

/** For tests of the requests that replace a whole record, which screens only reach by `useRecord`. */
export const asCurrent = <Value>(record: Value) => record as Current<Value>
