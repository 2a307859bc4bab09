import { subMonths } from 'date-fns'
import { quietly } from '@/core/failures/errorHandler'
import { extractDatePart, readDate, toDateText } from '@/core/values/dates'
import { toNumber } from '@/core/values/numbers'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import { requestedPayments } from '@/store/finance/sentForApproval'
import type { SupplierGrvRow, SupplierOtherInvoiceRow, SupplierPaymentRow } from '@/store/purchasing/suppliers'
import { everyOtherInvoice, everyPayment } from '../requests'
import { invoicesIn, isNumbered, namesInvoice, shareInvoice } from '../vouchers/sameInvoice'

/** What a payment can be for. The service names none with it: its words and its invoice number tell. */
export interface PaidDocument {
  voucher?: Pick<SupplierGrvRow, 'GrvNum' | 'InvNum' | 'Reference'> & { Date?: string }
  order?: number | string | null
}

export interface PaidOrRequested extends Omit<SupplierPaymentRow, 'id'> {
  /** This device has sent it for approval. */
  isRequested?: boolean
  isCredit?: boolean
}

export async function paidAndRequested(supplier: string): Promise<PaidOrRequested[]> {
  const [paid, requested] = await Promise.all([everyPayment(supplier), requestedPayments(supplier)])
  return [...paid, ...requested.map((payment) => ({ ...payment, isRequested: true }))]
}

/** What was paid or sent for approval for any of some documents. */
export function paymentsFor(payments: PaidOrRequested[], documents: PaidDocument[], came: SupplierGrvRow[]) {
  const vouchers = came.filter(isOwnStore)
  return withoutApproved(
    payments.filter(
      (payment) => isOwnStore(payment) && documents.some((named) => isPaymentFor(payment, named, vouchers)),
    ),
  )
}

interface SupplierEntries {
  payments: PaidOrRequested[]
  otherInvoices: SupplierOtherInvoiceRow[]
  vouchers: SupplierGrvRow[]
}

/**
 * What may have been paid or credited for some documents, though nothing says so for certain: it names them among others or in
 * passing, or it is no more than a month older and names no document at all, as "EFT 8841" does.
 */
export function unclearFor(
  documents: PaidDocument[],
  documentDate: string | undefined,
  takenOff: PaidOrRequested[],
  { payments, otherInvoices, vouchers }: SupplierEntries,
): PaidOrRequested[] {
  const recent = toDateText(subMonths(readDate(documentDate) ?? new Date(), 1))
  const isUnclear = (entry: PaidOrRequested) =>
    isOwnStore(entry) &&
    !takenOff.includes(entry) &&
    (documents.some((document) => isMentioned(entry, document)) ||
      (extractDatePart(entry.Date) >= recent &&
        !orderIn(entry.Reason) &&
        !vouchers.some((voucher) => isMentioned(entry, { voucher })) &&
        !otherInvoices.some(({ description }) => namesInvoice(description, entry.InvoiceNumber))))
  return [...withoutApproved(payments.filter(isUnclear)), ...creditNotesIn(otherInvoices).filter(isUnclear)]
}

export const ownOtherInvoices = async (supplier: string) =>
  ((await quietly(everyOtherInvoice(supplier))) ?? []).filter(isOwnStore)

const isMentioned = ({ Reason, InvoiceNumber }: PaidOrRequested, document: PaidDocument) =>
  invoicesIn(InvoiceNumber).some((entry) => isNamedIn(entry, document)) ||
  isNamedIn(Reason, document) ||
  namesInvoice(Reason, invoiceOf(document))

/** They brought no goods back, and their amounts are below 0. */
const creditNotesIn = (otherInvoices: SupplierOtherInvoiceRow[]): PaidOrRequested[] =>
  otherInvoices
    .filter(({ Total }) => toNumber(Total) < 0)
    .map(({ Total, description, created, user, ...store }) => ({
      ...store,
      Inclusive: -Total,
      Reason: description,
      InvoiceNumber: '',
      Date: created,
      User: user,
      isCredit: true,
    }))

/** Transport that is on the invoice of the goods is booked apart. Who pays just that hasn't paid for the goods. */
export const withoutCharges = (payments: PaidOrRequested[], otherInvoices: SupplierOtherInvoiceRow[]) =>
  payments.filter(
    ({ Reason, InvoiceNumber, Inclusive }) =>
      voucherIn(Reason) ||
      orderIn(Reason) ||
      !otherInvoices.some(
        ({ Total, description }) => toNumber(Total) === toNumber(Inclusive) && namesInvoice(description, InvoiceNumber),
      ),
  )

/**
 * A payment names its voucher or order in its words, or the supplier's invoice. Two of the supplier's vouchers can have come
 * with one invoice: a payment that names the other one is none for this. Any other number in the words, as in "Standing
 * order 2026", says nothing.
 */
export function isPaymentFor(
  payment: Pick<SupplierPaymentRow, 'Reason' | 'InvoiceNumber'> & { Date?: string },
  { voucher, order }: PaidDocument,
  vouchers: Pick<SupplierGrvRow, 'GrvNum'>[],
): boolean {
  const { Reason, InvoiceNumber } = payment
  const document = { voucher, order }
  if (isJoint(InvoiceNumber, document)) return false
  const namedVoucher = voucherIn(Reason)
  if (namedVoucher === String(voucher?.GrvNum) || orderIn(Reason) === String(order)) return true
  if (vouchers.some(({ GrvNum }) => String(GrvNum) === namedVoucher)) return false
  if (!invoicesIn(InvoiceNumber).some((entry) => isNamedIn(entry, document))) return false
  // A word in place of the number stands on earlier deliveries as well.
  return isNumbered(InvoiceNumber) || extractDatePart(payment.Date ?? '') >= extractDatePart(voucher?.Date ?? '')
}

function isJoint(InvoiceNumber: string, document: PaidDocument): boolean {
  const entries = invoicesIn(InvoiceNumber)
  const own = entries.filter((entry) => isNamedIn(entry, document))
  return own.length > 0 && own.length < entries.length
}

/** A deposit is paid before there is an invoice: the number of the order or the delivery then stands in its place. */
export const isNamedIn = (entry: string, document: PaidDocument) =>
  shareInvoice(entry, invoiceOf(document)) ||
  voucherIn(entry) === String(document.voucher?.GrvNum) ||
  orderIn(entry) === String(document.order)

const invoiceOf = ({ voucher }: PaidDocument) => voucher?.InvNum ?? voucher?.Reference

/** The first number after a word: 41 in "Payment of GRV No. : 41, rest". */
const numberAfter = (word: string) => (text: unknown) =>
  new RegExp(`\\b(?:${word})(?![a-z])\\D{0,12}(\\d+)`, 'i').exec(String(text ?? ''))?.[1]
const voucherIn = numberAfter('GRV')
/** Also of a local purchase order, an LPO. */
export const orderIn = numberAfter('order|L?P[./]?O')

/** Of payments for the same documents: one that was approved meanwhile is listed as paid. */
export function withoutApproved(payments: PaidOrRequested[]): PaidOrRequested[] {
  const paid = payments.filter(({ isRequested }) => !isRequested)
  const listed = [...paid]
  const waiting = payments.filter(({ isRequested, Inclusive, Date }) => {
    if (!isRequested) return false
    const approved = listed.findIndex(
      (payment) => toNumber(payment.Inclusive) === Inclusive && extractDatePart(payment.Date) >= extractDatePart(Date),
    )
    if (approved >= 0) listed.splice(approved, 1)
    return approved < 0
  })
  return [...paid, ...waiting]
}
