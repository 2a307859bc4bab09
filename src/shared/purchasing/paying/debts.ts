import { subMonths } from 'date-fns'
import { quietly } from '@/core/failures/errorHandler'
import { isSameCode } from '@/core/values/codes'
import { extractDatePart, readDate, toDateText } from '@/core/values/dates'
import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import { readSentPayments, type SentPayment } from '@/store/finance/sentForApproval'
import type { SupplierPaymentRow } from '@/store/purchasing/suppliers'
import { readOtherInvoicesSince, readPaymentsSince, readReturnsSince } from '../requests'
import { readWentBack } from '../vouchers/wentBack'
import { balanceOf } from './balance'
import { leftOnInvoice, readOthersOnInvoice } from './splitInvoice'

/** A delivery or an order, with the numbers that name it on payments and returns. */
export interface PaidDocument {
  supplier: string
  /** In the supplier's currency. */
  total: number
  /** When the goods came or were ordered. An invoice number on anything older may be that of another invoice. */
  date: string
  invoice?: string
  voucher?: number | string
  order?: number | string
  /** The supplier is owed an order only once its goods are booked. */
  isReceived: boolean
  /** Its record, which alone names its order, couldn't be read. */
  isUnread?: boolean
}

/** A payment, a return or a credit note on the supplier's account. */
export interface AccountEntry {
  date: string
  words: string
  amount: number
  user?: string
  isCredit?: boolean
  /** The delivery or order that a payment names: "GRV 41". */
  document?: string
  /** The supplier's number of what was paid, where the entry names no delivery or order. */
  invoice?: string
  /** The entry bears the number of the document. */
  isForIt?: boolean
  /** The entry bears the number of another delivery or order. */
  isForAnother?: boolean
}

export interface Debt {
  total: number
  paid: number
  returned: number
  /** What is still owed on its invoice, where that came with other deliveries too. Else infinite. */
  onInvoice: number
  /** What the store owes the supplier in all. Infinite where that isn't known, or doesn't hold the document yet. */
  balance: number
  /**
   * All that was paid and credited since, and what was paid before under the same invoice number, the last first. Only the
   * user knows what else of it was for the document.
   */
  entries: AccountEntry[]
  /** All that was paid under its numbers by then, also for other deliveries on its invoice. */
  paidInAll: number
  /** Some of this couldn't be read. The user can pay all the same. */
  isIncomplete: boolean
}

export const stillOwed = ({ total, paid, returned, onInvoice, balance }: Debt): number =>
  roundAmount(Math.max(0, Math.min(total - paid - returned, onInvoice, balance)))

export async function readDebt(document: PaidDocument): Promise<Debt> {
  const { supplier, total, date, invoice, isReceived, isUnread } = document
  const [payments, returns, creditNotes, balance] = await Promise.all([
    quietly(readPayments(document)),
    quietly(readReturns(document)),
    quietly(readCreditNotes(document)),
    isReceived ? quietly(balanceOf(supplier)) : Infinity,
  ])
  const listed = payments ?? []
  const ofInvoice = listed.filter((payment) => isInvoice(payment.invoice, invoice))
  const others = ofInvoice.length
    ? await quietly(readOthersOnInvoice(document, (number) => totalNaming(paymentNames.voucher(number), listed)))
    : []
  // What names only the invoice is for all deliveries that came with it.
  const shared = others?.length ? ofInvoice : []
  const own = listed.map((payment) => (shared.includes(payment) ? { ...payment, isForIt: false } : payment))
  const [paid, returned] = [totalForIt(own), totalForIt(returns?.entries ?? [])]
  const entries = [own, returns?.entries, creditNotes].flatMap((list) => list ?? [])
  return {
    total,
    paid,
    returned,
    onInvoice: leftOnInvoice({ date, amount: total - paid - returned }, others ?? [], shared),
    balance: balance ?? Infinity,
    entries: entries
      .filter((entry) => entry.isForIt || isInvoice(entry.invoice, invoice) || !isOlder(entry.date, date))
      .toSorted((one, other) => other.date.localeCompare(one.date)),
    paidInAll: totalForIt(listed),
    isIncomplete: isUnread || !payments || !others || !returns || returns.isIncomplete || balance === undefined,
  }
}

/** What of these entries is for the document. */
export const totalForIt = (entries: AccountEntry[]) => sumOf(entries, ({ isForIt, amount }) => (isForIt ? amount : 0))

const totalNaming = (name: string, payments: AccountEntry[]) =>
  sumOf(payments, ({ document, amount }) => (isSameCode(document, name) ? amount : 0))

/** What the supplier was paid since some months before a day, and what waits to be approved. */
export async function readSupplierPayments(supplier: string, day: string) {
  const [all, sent] = await Promise.all([readPaymentsSince(supplier, monthsBefore(day)), readSentPayments(supplier)])
  const listed = all.filter(isOwnStore)
  const waiting = sent.filter((payment) => !listed.some((row) => isApproved(payment, row)))
  return [...listed.map((row) => entryOf(row)), ...waiting.map((row) => entryOf(row, 'sent for approval'))]
}

const entryOf = ({ Date, InvoiceNumber, Reason, Inclusive, User }: Omit<SupplierPaymentRow, 'id'>, state?: string) => ({
  date: Date,
  words: [InvoiceNumber, Reason, state].filter(Boolean).join(', '),
  amount: toNumber(Inclusive),
  user: User,
  invoice: InvoiceNumber,
  document: [Reason, InvoiceNumber].find(namesDocument),
})

/** Once it is approved, the service lists it too. */
const isApproved = (sent: SentPayment, row: SupplierPaymentRow) =>
  isSameCode(row.Reason, sent.Reason) &&
  (namesDocument(sent.Reason) || isSameCode(row.InvoiceNumber, sent.InvoiceNumber)) &&
  roundAmount(toNumber(row.Inclusive)) === roundAmount(sent.Inclusive) &&
  !isOlder(row.Date, sent.Date)

/** What the service writes on a payment of a delivery or an order. On others stands what somebody typed. */
export const paymentNames = {
  voucher: (number: unknown) => `GRV ${number}`,
  order: (number: unknown) => `Purchase order ${number}`,
}
const namesDocument = (words: string | undefined) => /^(GRV|Purchase order) \d+$/i.test(words?.trim() ?? '')

/**
 * The number of a delivery or an order never comes back, so what bears it is for the document whenever it was paid. Invoice
 * numbers do come back, so they count from its day on.
 */
export async function readPayments({ supplier, date, invoice, voucher, order }: PaidDocument): Promise<AccountEntry[]> {
  const names = [paymentNames.voucher(voucher), paymentNames.order(order)]
  return (await readSupplierPayments(supplier, date)).map((payment) => {
    const { document } = payment
    const isNamed = names.some((name) => isSameCode(name, document))
    const typed = document ? undefined : payment.invoice
    const isOfInvoice = isInvoice(typed, invoice) && !isOlder(payment.date, date)
    return {
      ...payment,
      invoice: typed,
      isForIt: isNamed || isOfInvoice,
      isForAnother: Boolean(document) && !isNamed,
    }
  })
}

async function readReturns({ supplier, date, invoice, voucher }: PaidDocument) {
  const returns = (await readReturnsSince(supplier, date)).filter(isOwnStore)
  const wentBack = voucher ? await readWentBack(returns, [{ grvNumber: voucher, invoiceNumber: invoice }]) : []
  const entries = returns.map((row) => ({
    date: row.Date,
    words: row.InvNum,
    amount: toNumber(row.Amount),
    user: row.User,
    isCredit: true,
    isForIt: wentBack.some((back) => back.row === row && back.delivery),
  }))
  return { entries, isIncomplete: wentBack.some(({ record }) => !record) }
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
const monthsBefore = (date: string) => toDateText(subMonths(readDate(date) ?? new Date(), longestOrder))

const isOlder = (one: string, other: string) => extractDatePart(one) < extractDatePart(other)
