import { addDays } from 'date-fns'
import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { backOffice, postForList } from '@/core/requests/http'
import { mayBeBooked } from '@/core/requests/repeats'
import { storeDB } from '@/core/storage/currentSession'
import { displayDate, extractDatePart, readDate, toDateText } from '@/core/values/dates'
import { phrase, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { readAccounts } from '@/shared/safes/payingAccounts'
import { readMovements } from '@/store/finance/safes'
import type { DebtorInvoiceRow, DebtorPaymentRow } from '@/store/sales/debtors'
import { currentDate } from '@/store/session/root'

interface CustomerPayment {
  customer: string
  /** In the account's currency. */
  amount: number
  /** The same in the store's currency, where it was entered in that. */
  received?: number
  /** The amount as it was entered, in whichever currency. */
  money: string
  /** "yyyy-MM-dd" */
  day: string
}

/** One payment may be entered on the bank's date, and once more on the day when its proof is approved. */
const daysBetween = 5
/** No rate moves further meanwhile. */
const rateChange = 0.1

/**
 * Two people may enter one bank statement, each in their own words. Customers do pay in parts and in advance, so this asks
 * only about the same amount within some days.
 */
export async function paidBefore(payment: CustomerPayment): Promise<Doubt | undefined> {
  if (await mayBeBooked(`Payment of customer ${payment.customer}`)) return undefined
  const text = await samePayment(payment)
  return text ? { title: 'Paid before?', text, confirm: 'Process Payment', cancel: 'Cancel' } : undefined
}

/** Names the payment that looks like this one. */
export async function samePayment(payment: CustomerPayment): Promise<string | undefined> {
  const { customer, amount, money, day } = payment
  const around = [-daysBetween, daysBetween + 1].map((days) => daysAfter(day, days)) as [string, string]
  const payments = (await quietly(readPayments(customer, ...around))) ?? []
  const exact = payments.filter((paid) => roundAmount(toNumber(paid.amount)) === roundAmount(amount))
  const alike = exact.length ? exact : await paidAtOtherRate(payments, payment)
  // Some pay the same for their bread each day.
  const same = alike.find(({ Date: paidOn }) => extractDatePart(paidOn) === day) ?? (alike[1] ? undefined : alike[0])
  return same && `${bookedAlready(same, money)} This would be ${money} more.`
}

/**
 * What was paid since an invoice. One sum often pays several invoices, or a part of one, so its words are looked at and not its
 * amount. Words that don't name the invoice, as "EFT 8841" or "10844/45", leave it open: the last such payments are listed.
 */
export async function paidSince(
  { TranactionID, date }: DebtorInvoiceRow,
  { id, money }: { id: string; money: (amount: number) => string },
): Promise<{ named?: string; unclear: string[] }> {
  const [ownDB, payments] = await Promise.all([
    storeDB(),
    quietly(readPayments(id, extractDatePart(date), daysAfter(currentDate(), daysBetween + 1))),
  ])
  const numbersIn = (words: unknown) => (String(words ?? '').match(/\d+/g) ?? []).map(Number)
  // Another store of the account gives its invoices the same numbers.
  const own = (payments ?? []).filter((payment) => (payment.storeDB || ownDB) === ownDB)
  const paid = own.find(({ description }) => numbersIn(description).includes(Number(TranactionID)))
  if (paid) return { named: bookedAlready(paid, money(toNumber(paid.amount))), unclear: [] }
  const last = own.toSorted((one, other) => String(other.Date).localeCompare(String(one.Date))).slice(0, 5)
  const inWords = ({ amount, description, Date: paidOn, User }: DebtorPaymentRow) =>
    phrase`${displayDate(paidOn)}: ${money(toNumber(amount))}, ${description} (${User})`
  return { unclear: last.map(inWords) }
}

const bookedAlready = ({ description, Date: paidOn, User }: DebtorPaymentRow, money: string) =>
  phrase`${money} was booked as "${description}" already (${displayDate(paidOn)}, ${User}).`

/**
 * A foreign account has each payment at the rate of its day, so the same sum is another amount once the rate has changed. The
 * safe that it went into has the sum itself.
 */
async function paidAtOtherRate(
  payments: DebtorPaymentRow[],
  { amount, received = amount }: CustomerPayment,
): Promise<DebtorPaymentRow[]> {
  if (received === amount) return []
  const near = payments.filter((paid) => Math.abs(toNumber(paid.amount) - amount) <= amount * rateChange)
  const safes = near.length ? await readAccounts() : []
  const sums = await Promise.all(
    near.map(async ({ PaidFrom, Date: paidOn }) => {
      const safe = safes?.find(({ ChartName }) => ChartName === PaidFrom)
      const day = extractDatePart(paidOn)
      const range = { from: day, to: toDateText(addDays(readDate(day)!, 1)) }
      return safe ? quietly(readMovements({ chartID: safe.id, debit: true, closed: true }, range)) : null
    }),
  )
  return near.filter((_, place) => sums[place]?.some((sum) => roundAmount(toNumber(sum.amount)) === received))
}

const daysAfter = (day: string, days: number) => toDateText(addDays(readDate(day)!, days))

async function readPayments(id: string, from: string, to: string): Promise<DebtorPaymentRow[]> {
  return postForList(backOffice`debtor/${await storeDB()}/Payments`, { from, to, id }, { orEmpty: true })
}
