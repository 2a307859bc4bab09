import { confirmed } from '@/core/dialogs/questions'
import { roundAmount } from '@/core/values/format'

interface Overpayment {
  amount: number
  owed: number
  /** Writes a figure in the supplier's currency. */
  money: (figure: number) => string
}

/** One digit too many is soon typed, and only the supplier would notice. */
export async function mayPay({ amount, owed, money }: Overpayment): Promise<boolean> {
  const excess = roundAmount(amount - Math.max(0, owed))
  if (!(excess > 0)) return true
  const text = `${money(amount)} is ${money(excess)} more than is still to be paid.`
  return confirmed({ title: 'Pay more than is owed?', text, icon: 'warning', confirm: 'Pay', cancel: 'Cancel' })
}
