import { quietly } from '@/core/failures/errorHandler'
import { extractDatePart } from '@/core/values/dates'
import { toNumber } from '@/core/values/numbers'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import { requestedPayments } from '@/store/finance/sentForApproval'
import type { SupplierGrvRow, SupplierOtherInvoiceRow, SupplierPaymentRow } from '@/store/purchasing/suppliers'
import { everyOtherInvoice, everyPayment } from '../requests'
import { invoicesIn, isNumbered, isOneOfSeveral, namesInvoice, shareInvoice } from '../vouchers/sameInvoice'

/** What a payment can be for. The service names none with it: its words and its invoice number tell. */
export interface PaidDocument {
  voucher?: Pick<SupplierGrvRow, 'GrvNum' | 'InvNum' | 'Reference'> & { Date?: string }
  order?: number | string | null
}

export interface PaidOrRequested extends Omit<SupplierPaymentRow, 'id'> {
  /** This device has sent it for approval. */
  isRequested?: boolean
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

/** Payments for these and other documents together. */
export const jointPayments = (payments: PaidOrRequested[], documents: PaidDocument[]) =>
  withoutApproved(
    payments.filter((payment) => isOwnStore(payment) && documents.some((document) => isJoint(payment, document))),
  )

export const ownOtherInvoices = async (supplier: string) =>
  ((await quietly(everyOtherInvoice(supplier))) ?? []).filter(isOwnStore)

export const creditNotesFor = (vouchers: SupplierGrvRow[], otherInvoices: SupplierOtherInvoiceRow[]) =>
  otherInvoices.filter(
    ({ Total, description }) => toNumber(Total) < 0 && vouchers.some(({ InvNum }) => namesInvoice(description, InvNum)),
  )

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
  if (isJoint(payment, document)) return false
  const namedVoucher = voucherIn(Reason)
  if (namedVoucher === String(voucher?.GrvNum) || orderIn(Reason) === String(order)) return true
  if (vouchers.some(({ GrvNum }) => String(GrvNum) === namedVoucher)) return false
  if (!invoicesIn(InvoiceNumber).some((entry) => isNamedIn(entry, document))) return false
  // A word in place of the number stands on earlier deliveries as well.
  return isNumbered(InvoiceNumber) || extractDatePart(payment.Date ?? '') >= extractDatePart(voucher?.Date ?? '')
}

function isJoint(
  { Reason, InvoiceNumber }: Pick<SupplierPaymentRow, 'Reason' | 'InvoiceNumber'>,
  document: PaidDocument,
): boolean {
  const entries = invoicesIn(InvoiceNumber)
  const own = entries.filter((entry) => isNamedIn(entry, document))
  if (own.length > 0) return own.length < entries.length
  if (voucherIn(Reason) || orderIn(Reason)) return false
  return isOneOfSeveral(invoiceOf(document), InvoiceNumber) || namesInvoice(Reason, invoiceOf(document))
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
