import { roundAmount } from '@/core/values/format'
import type { Doubt } from '@/core/dialogs/doubts'

interface Payment {
  amount: number
  owed: number
  /** Writes a figure in the supplier's currency. */
  money: (figure: number) => string
}

/** Cash is often rounded up. */
const isTooMuch = (amount: number, owed: number) => amount > Math.ceil(Math.max(0, owed))

/** One digit too many is soon typed, and only the supplier would notice. */
export function overpayment({ amount, owed, money }: Payment): Doubt | undefined {
  if (!isTooMuch(amount, owed)) return undefined
  const text = `${money(amount)} is ${money(roundAmount(amount - Math.max(0, owed)))} more than is still to be paid.`
  return { title: 'Pay more than is owed?', text, confirm: 'Pay', cancel: 'Cancel' }
}
