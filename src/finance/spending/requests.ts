import { period } from '@/core/values/period'

export const mostRecords = 1500

/** Lists of records are asked for by the shared period. */
export const recordsQuery = () => ({ reason: '', ...period.range, limit: mostRecords })
