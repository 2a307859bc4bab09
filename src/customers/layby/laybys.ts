import { readDate } from '@/core/values/dates'
import { toNumber } from '@/core/values/numbers'
import { isRecord, readJson } from '@/core/values/shapes'
import type { LaybyCustomerRecord, LaybyPaymentRecord, LaybySaleRecord } from './requests'

export type OverdueSale = LaybySaleRecord & { daysOverdue: number }

const day = 86_400_000

/** The sales whose term has run out while something is owed. One that doesn't say what is left counts as owing. */
export function overdueSales(pending: LaybySaleRecord[], now = new Date()): OverdueSale[] {
  return pending
    .filter(({ remainingAmount }) => toNumber(remainingAmount ?? NaN, Infinity) > 0)
    .map((sale) => ({ ...sale, daysOverdue: daysOverdue(sale, now) }))
    .filter((sale) => sale.daysOverdue > 0)
}

/** Every day that has begun counts. A term that ends on a day which its month lacks runs on into the next month. */
function daysOverdue({ date, terms }: LaybySaleRecord, now: Date): number {
  const due = readDate(date)
  if (!due || !toNumber(terms)) return 0
  due.setMonth(due.getMonth() + toNumber(terms))
  return Math.ceil((now.getTime() - due.getTime()) / day)
}

export const paidAmount = ({ paymentAmount, soldAmount }: LaybyPaymentRecord) =>
  toNumber(paymentAmount) || toNumber(soldAmount)

/** The customer as the list handed them over in the address; empty where that can't be read. */
export function profileOf(customerData: string): Partial<LaybyCustomerRecord> {
  const profile = readJson(customerData)
  return isRecord(profile) ? profile : {}
}
