import { addDays } from 'date-fns'
import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { backOffice, postForList } from '@/core/requests/http'
import { mayBeBooked } from '@/core/requests/repeats'
import { storeDB } from '@/core/storage/currentSession'
import { displayDate, readDate, toDateText } from '@/core/values/dates'
import { formatCurrency, phrase, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { DebtorPaymentRow } from '@/store/sales/debtors'

interface CustomerPayment {
  customer: string
  /** In kwacha, of which the account's currency is worth `rate`. */
  amount: number
  rate: number
  /** "yyyy-MM-dd" */
  day: string
}

/**
 * Two people may enter one bank statement, each in their own words. Customers do pay in parts and in advance, so this asks
 * only about the same amount on the same day.
 */
export async function paidBefore({ customer, amount, rate, day }: CustomerPayment): Promise<Doubt | undefined> {
  if (await mayBeBooked(`Payment of customer ${customer}`)) return undefined
  const payments = await quietly(readPaymentsOn(day, customer))
  const same = payments?.find((payment) => roundAmount(toNumber(payment.amount)) === roundAmount(amount / rate))
  if (!same) return undefined
  const money = formatCurrency(amount, 2, 'ZMW')
  return {
    title: 'Paid before?',
    text: phrase`${money} was booked as "${same.description}" already (${displayDate(same.Date)}, ${same.User}). This would be ${money} more.`,
    confirm: 'Process Payment',
    cancel: 'Cancel',
  }
}

async function readPaymentsOn(day: string, id: string): Promise<DebtorPaymentRow[]> {
  const to = toDateText(addDays(readDate(day)!, 1))
  return postForList(backOffice`debtor/${await storeDB()}/Payments`, { from: day, to, id }, { orEmpty: true })
}
