/*
 * Makes up daily sales and costs for the ninety days that end with today, both varied at random
 * around a pattern of weekdays and paydays.
 */
import { toDateText } from '../../src/core/values/dates.ts'
import { Random } from '../world/random.ts'

export interface SalesDay {
  day: string
  sales: number
  cost: number
}

/** Ninety days of turnover: strong at month-end, strongest on Saturdays, quiet on Sundays. */
export function makeSales(seed: number, today: Date): SalesDay[] {
  const random = new Random(seed * 13)
  const weekday = [0.72, 0.9, 0.92, 0.95, 1.05, 1.3, 1.45]
  return Array.from({ length: 90 }, (_, index) => {
    // Day numbers below 1 roll back into earlier months. Index 89 is today itself.
    const date = new Date(today.getFullYear(), today.getMonth(), today.getDate() - 89 + index)
    const payday = date.getDate() >= 26 || date.getDate() <= 3 ? 1.25 : 1
    // A Saturday at month-end starts from 38000 * 1.45 * 1.25 = 68875 before the random factor.
    const sales = Number((38_000 * weekday[date.getDay()]! * payday * random.between(0.85, 1.15)).toFixed(2))
    return { day: toDateText(date), sales, cost: Number((sales * random.between(0.74, 0.81, 3)).toFixed(2)) }
  })
}
