import { toFormValue, withSeconds } from '@/core/values/dates'
import { amountText } from '@/core/values/numbers'
import type { SupplierPaymentForm } from '@/store/purchasing/suppliers'

/** "fallback": petty cash was asked for, but its link couldn't be checked, so the payment is a standard one. */
export type PaymentWay = 'standard' | 'pettyCash' | 'fallback'

/** What is typed into the payment form. */
export interface PaymentEntry {
  date: string | null
  amount: number | null
  PaidFrom: string | null
  invoiceNumber: string
  Reason: string
  accountType: string | null
  accountNumber: string
}

interface Circumstances {
  code: string
  way: PaymentWay
  /** Of the supplier's currency. */
  rate: number
  canBackDate: boolean
}

const thisMinute = () => withSeconds(toFormValue(new Date()))

export function blankPayment(): PaymentEntry {
  return {
    date: thisMinute(),
    amount: null,
    PaidFrom: null,
    invoiceNumber: '',
    Reason: '',
    accountType: null,
    accountNumber: '',
  }
}

export function paymentToSend(
  entry: PaymentEntry,
  { code, way, rate, canBackDate }: Circumstances,
): SupplierPaymentForm {
  return {
    SupID: code,
    InclAmount: amountText(entry.amount),
    invoiceNumber: entry.invoiceNumber,
    PaidFrom: entry.PaidFrom ?? '',
    date: (canBackDate && entry.date) || thisMinute(),
    Store: true,
    hasVat: false,
    SupPayment: true,
    Expense: null,
    Reason: entry.Reason,
    accountType: entry.accountType ?? '',
    accountNumber: entry.accountNumber,
    expenseMethod: 'POST',
    linked: way === 'pettyCash',
    pettyCash: way === 'pettyCash',
    rate,
  }
}
