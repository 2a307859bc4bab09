import { periods, type DateRange } from '@/core/values/dates'

export interface Found<Row> {
  rows: Row[]
  isByNumberAlone: boolean
}

/**
 * Whoever names a document by its number may mean one of last year, or a colleague's. So one that the period or the filters
 * hide is looked for by its number alone.
 */
export async function orByNumberAlone<Row>(
  rows: Row[],
  number: string,
  findEver: (ever: DateRange) => Promise<Row[]>,
): Promise<Found<Row>> {
  if (rows.length || !number.trim()) return { rows, isByNumberAlone: false }
  return { rows: await findEver(periods.ever()), isByNumberAlone: true }
}

export const byNumberAlone = 'by the number alone, whatever the period and the filters'
