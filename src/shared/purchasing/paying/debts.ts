import { subMonths } from 'date-fns'
import { quietly } from '@/core/failures/errorHandler'
import { isSameCode } from '@/core/values/codes'
import { readDate, toDateText } from '@/core/values/dates'
import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import { dispatch } from '@/store/store'
import { readOtherInvoicesSince, readPaymentsSince, readReturnsSince } from '../requests'
import { creditOn, isCredit } from '../vouchers/credits'
import { balanceOf } from './balance'

/** A delivery or an order, with the numbers that name it on payments and returns. */
export interface PaidDocument {
  supplier: string
  /** In the supplier's currency. */
  total: number
  /** When the goods came or were ordered. An invoice number on anything older is that of another invoice. */
  date: string
  invoice?: string
  voucher?: number | string
  order?: number | string
  /** The supplier is owed an order only once its goods are booked. */
  isReceived: boolean
}

/** A payment, a return or a credit note on the supplier's account. */
export interface AccountEntry {
  date: string
  words: string
  amount: number
  user?: string
  isCredit?: boolean
  /** The entry bears the number of the document. */
  isForIt?: boolean
}

export interface Debt {
  total: number
  paid: number
  returned: number
  /** What the store owes the supplier in all. Infinite where that isn't known, or doesn't hold the document yet. */
  balance: number
  /** All that was paid and credited since, the last first. Only the user knows what else of it was for the document. */
  entries: AccountEntry[]
  /** Some of this couldn't be read. The user can pay all the same. */
  isIncomplete: boolean
}

export const stillOwed = ({ total, paid, returned, balance }: Omit<Debt, 'entries' | 'isIncomplete'>): number =>
  roundAmount(Math.max(0, Math.min(total - paid - returned, balance)))

export async function readDebt(document: PaidDocument): Promise<Debt> {
  const { supplier, total, date, isReceived } = document
  const [payments, returns, creditNotes, balance] = await Promise.all([
    quietly(readPayments(document)),
    quietly(readReturns(document)),
    quietly(readCreditNotes(document)),
    isReceived ? quietly(balanceOf(supplier)) : Infinity,
  ])
  const entries = [payments, returns, creditNotes].flatMap((list) => list ?? [])
  return {
    total,
    paid: totalForIt(payments ?? []),
    returned: totalForIt(returns ?? []),
    balance: balance ?? Infinity,
    entries: entries
      .filter((entry) => entry.isForIt || !isOlder(entry.date, date))
      .toSorted((one, other) => other.date.localeCompare(one.date)),
    isIncomplete: !payments || !returns || balance === undefined,
  }
}

/** What of these entries is for the document. */
export const totalForIt = (entries: AccountEntry[]) => sumOf(entries, ({ isForIt, amount }) => (isForIt ? amount : 0))

/** What the supplier was paid since a day. */
export async function readSupplierPayments(supplier: string, day: string) {
  return (await readPaymentsSince(supplier, day)).filter(isOwnStore).map((payment) => ({
    ...payment,
    date: payment.Date,
    words: [payment.InvoiceNumber, payment.Reason].filter(Boolean).join(', '),
    amount: toNumber(payment.Inclusive),
    user: payment.User,
  }))
}

/**
 * The service writes "GRV 41" or "Purchase order 7" on what was paid for a delivery or an order. On other payments stands
 * the invoice number that somebody typed.
 */
export async function readPayments({ supplier, date, ...document }: PaidDocument): Promise<AccountEntry[]> {
  const names = [`GRV ${document.voucher}`, `Purchase order ${document.order}`]
  const payments = await readSupplierPayments(supplier, document.order ? monthsBefore(date, longestOrder) : date)
  return payments.map((payment) => {
    const { Reason, InvoiceNumber } = payment
    const isNamed = names.some((name) => isSameCode(Reason, name) || isSameCode(InvoiceNumber, name))
    const isOfInvoice = isInvoice(InvoiceNumber, document.invoice) && !isOlder(payment.date, date)
    return { ...payment, isForIt: isNamed || (isOfInvoice && !namesDocument(Reason)) }
  })
}

const namesDocument = (words: string) => /^(GRV|Purchase order) \d+$/i.test(words)

/** A return's number names the invoice that it credits. Where the supplier's own was typed, its voucher names the delivery. */
async function readReturns({ supplier, date, invoice, voucher }: PaidDocument): Promise<AccountEntry[]> {
  const returns = (await readReturnsSince(supplier, date)).filter(isOwnStore)
  return Promise.all(
    returns.map(async ({ GrvNum, InvNum, Date: wentOn, Amount, User }) => {
      const record = voucher && !isCredit(InvNum) ? await quietly(dispatch('readGrv', GrvNum)) : undefined
      const isNamed = Boolean(record?.oldGrvNumber) && String(record?.oldGrvNumber) === String(voucher)
      const isOfInvoice = isInvoice(InvNum, invoice && creditOn(invoice)) && !isOlder(wentOn, date)
      return {
        date: wentOn,
        words: InvNum,
        amount: toNumber(Amount),
        user: User,
        isCredit: true,
        isForIt: isNamed || isOfInvoice,
      }
    }),
  )
}

/** A credit that brings no goods back, as for a wrong price, is an invoice below 0. */
async function readCreditNotes({ supplier, date }: PaidDocument): Promise<AccountEntry[]> {
  return (await readOtherInvoicesSince(supplier, date))
    .filter((invoice) => isOwnStore(invoice) && toNumber(invoice.Total) < 0)
    .map(({ Total, description, created, user }) => ({
      date: created,
      words: description,
      amount: -toNumber(Total),
      user,
      isCredit: true,
    }))
}

const isInvoice = (number: unknown, invoice: string | undefined) => Boolean(invoice) && isSameCode(number, invoice)

/** Goods from abroad are ordered, and paid in advance, up to so many months before they come. */
const longestOrder = 3
const monthsBefore = (date: string, months: number) => toDateText(subMonths(readDate(date) ?? new Date(), months))

/** By the minute, since a payment has no seconds. One of the two may be a day without a time. */
function isOlder(one: string, other: string): boolean {
  const length = Math.min(16, one.length, other.length)
  return one.slice(0, length) < other.slice(0, length)
}
