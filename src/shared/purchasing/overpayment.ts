import { roundAmount } from '@/core/values/format'
import type { Doubt } from '@/core/dialogs/doubts'

interface Payment {
  amount: number
  owed: number
  /** Writes a figure in the supplier's currency. */
  money: (figure: number) => string
}

/** One digit too many is soon typed, and only the supplier would notice. */
export function overpayment({ amount, owed, money }: Payment): Doubt | undefined {
  const excess = roundAmount(amount - Math.max(0, owed))
  if (!(excess > 0)) return undefined
  const text = `${money(amount)} is ${money(excess)} more than is still to be paid.`
  return { title: 'Pay more than is owed?', text, confirm: 'Pay', cancel: 'Cancel' }
}
