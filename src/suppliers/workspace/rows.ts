import { isRefused, isSet } from '@/core/values/flags'
import { sumOf } from '@/core/values/numbers'

type Amount = number | string | null

export const isFinalized = ({ processed }: { processed?: unknown }) => isSet(processed)

/** A voucher that doesn't say how far it is can't be offered for resuming. */
export const isPending = ({ processed }: { processed?: unknown }) => isRefused(processed)

/** Services of different ages name the one who captured a voucher differently. */
export function creatorOf(row: { User?: string; user?: string; Username?: string; createdBy?: string }): string {
  const names = [row.User, row.user, row.Username, row.createdBy].map((name) => String(name ?? '').trim())
  return names.find(Boolean) ?? '-'
}

/** Only a missing amount gives way to another field; 0 is an amount. */
export const paymentsTotal = (payments: { Inclusive?: Amount; amount?: Amount; Amount?: Amount }[]) =>
  sumOf(payments, (payment) => payment.Inclusive ?? payment.amount ?? payment.Amount)

export const returnsTotal = (returns: { Amount?: Amount; amount?: Amount }[]) =>
  sumOf(returns, (voucher) => voucher.Amount ?? voucher.amount)

/** For boards whose filter also finds what no column shows. */
export const everyField = (row: object) => Object.values(row).join(' ')
