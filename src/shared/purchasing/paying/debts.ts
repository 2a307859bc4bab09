import { nullIfNotFound } from '@/core/failures/errorHandler'
import { extractDatePart } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import type { PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'
import type { GrvRecord } from '@/store/purchasing/stockReceive'
import type { SupplierGrvReturnRow, SupplierGrvRow } from '@/store/purchasing/suppliers'
import { dispatch } from '@/store/store'
import { balanceOf } from './balance'
import { everyPayment, everyReturn, everyVoucher } from '../requests'
import { isCredit, isReturnOf } from '../vouchers/credits'
import { invoicesIn, isNumbered, shareInvoice } from '../vouchers/sameInvoice'
import {
  isNamedIn,
  isPaymentFor,
  orderIn,
  ownOtherInvoices,
  paidAndRequested,
  paymentsFor,
  withoutApproved,
  unclearFor,
  withoutCharges,
  type PaidDocument,
  type PaidOrRequested,
} from './paidFor'

/** What a voucher or an order costs, and what has come off that before. In the supplier's currency. */
export interface Debt {
  total: number
  /** What its supplier charges for bringing the goods, say. It stands on the same invoice, and is booked apart. */
  expenses: number
  paid: number
  /** The part of what was paid that a manager has yet to approve. */
  requested: number
  /** What it was paid with, to be seen: only their words and their invoice numbers tell what payments were for. */
  payments: PaidOrRequested[]
  /** What may have been paid or credited for it as well. Nothing says so for certain, so it takes nothing off. */
  unclear: PaidOrRequested[]
  returned: number
  /** What the store owes the supplier for everything. Infinite until the goods are booked, since they are owed only then. */
  balance: number
}

/** A voucher, by its number. Its order tells what was paid before the goods came. */
export interface VoucherOf {
  GrvNum: number | string
  supplier: string
  purchaseOrder?: number | string
}

interface SupplierLists {
  vouchers: SupplierGrvRow[]
  returns: SupplierGrvReturnRow[]
  payments: PaidOrRequested[]
}

type Standing = Pick<Debt, 'total' | 'paid' | 'returned' | 'balance'>

export function stillOwed({ total, paid, returned, balance }: Standing): number {
  return roundAmount(Math.max(0, Math.min(total - paid - returned, balance)))
}

/** What is left of the supplier's whole invoice. */
export const leftOfInvoice = ({ total, expenses, ...standing }: Standing & Pick<Debt, 'expenses'>) =>
  stillOwed({ ...standing, total: total + expenses })

/** The service names what a voucher was paid and credited with only in the supplier's lists. */
export async function readVoucherDebt({ GrvNum, supplier, purchaseOrder }: VoucherOf): Promise<Debt> {
  const [vouchers, returns, paid, record, balance, otherInvoices] = await Promise.all([
    everyVoucher(supplier),
    everyReturn(supplier),
    paidAndRequested(supplier),
    dispatch('readGrv', GrvNum),
    balanceOf(supplier),
    ownOtherInvoices(supplier),
  ])
  const payments = withoutCharges(paid, otherInvoices)
  const voucher = vouchers.find((row) => isOwnStore(row) && String(row.GrvNum) === String(GrvNum))
  if (!voucher) throw new Error(`GRV ${GrvNum} is not in the supplier's list yet. Pay it from there later.`)
  const documents = [{ voucher, order: purchaseOrder ?? record.purchaseOrder }]
  const standing = {
    ...standingOf([voucher], paymentsFor(payments, documents, vouchers), returns),
    expenses: await openExpenses([{ voucher, expenses: ownExpenses(record, supplier) }], returns, supplier),
  }
  return {
    ...standing,
    ...(await paidAfterEarlier([voucher], standing, { vouchers, returns, payments }, supplier)),
    unclear: unclearFor(documents, voucher.Date, standing.payments, { payments: paid, otherInvoices, vouchers }),
    balance: isSet(voucher.processed) ? balance : Infinity,
  }
}

/**
 * What was paid for vouchers whose invoice came with earlier ones too. A payment that names only the invoice is for the
 * earlier goods first, and just the rest of it for these. Goods that were captured wrongly may have been paid before they
 * went back: then they are paid, also when they are received anew.
 */
async function paidAfterEarlier(
  own: SupplierGrvRow[],
  standing: Omit<Debt, 'balance' | 'unclear'>,
  { vouchers, returns, payments }: SupplierLists,
  supplier: string,
): Promise<Pick<Debt, 'paid' | 'requested'>> {
  const isOwn = ({ GrvNum }: SupplierGrvRow) => own.some((voucher) => String(voucher.GrvNum) === String(GrvNum))
  const isEarlier = (row: SupplierGrvRow) =>
    isOwnStore(row) &&
    !isCredit(row.InvNum) &&
    !isOwn(row) &&
    own.some(
      ({ GrvNum, InvNum }) =>
        isNumbered(InvNum) && toNumber(row.GrvNum) < toNumber(GrvNum) && shareInvoice(row.InvNum, InvNum),
    )
  const earlier = await withRecords(vouchers.filter(isEarlier), supplier)
  if (!earlier.length) return standing
  const leftOf = async (documents: typeof earlier) => {
    const rows = documents.map(({ voucher }) => voucher)
    const joined = standingOf(rows, paymentsFor(payments, documents, vouchers), returns)
    const expenses = await openExpenses(documents, returns, supplier)
    return leftOfInvoice({ ...joined, expenses, balance: Infinity })
  }
  const together = [...earlier, ...(await withRecords(own, supplier))]
  const left = roundAmount(Math.max(0, (await leftOf(together)) - (await leftOf(earlier))))
  if (left === leftOfInvoice({ ...standing, balance: Infinity })) return standing
  const paid = roundAmount(Math.max(0, standing.total + standing.expenses - standing.returned - left))
  return { paid, requested: Math.min(standing.requested, paid) }
}

/** Once its goods have come, an order costs what its vouchers do, and what was paid for them was paid for it. */
export async function readOrderDebt(order: PurchaseOrderRow, supplier: string): Promise<Debt> {
  const [{ later, received }, vouchers, returns, paid, otherInvoices] = await Promise.all([
    vouchersOf(order, supplier),
    everyVoucher(supplier),
    everyReturn(supplier),
    paidAndRequested(supplier),
    ownOtherInvoices(supplier),
  ])
  const payments = withoutCharges(paid, otherInvoices)
  const own = received.map(({ voucher }) => voucher)
  const documents = [{ order: order.orderNum }, ...own.map((voucher) => ({ voucher }))]
  const standing = {
    ...standingOf(own, paymentsFor(payments, documents, later), returns),
    expenses: await openExpenses(received, returns, supplier),
  }
  const entries = { payments: paid, otherInvoices, vouchers }
  const unclear = unclearFor(documents, order.created, standing.payments, entries)
  // Its list may have been read before the goods came.
  const isReceived = [order, ...own].some(({ processed }) => isSet(processed))
  const balance = isReceived ? await balanceOf(supplier) : Infinity
  if (!isReceived || !own.length) return { ...standing, total: toNumber(order.Total), unclear, balance }
  const lists = { vouchers, returns, payments }
  return { ...standing, ...(await paidAfterEarlier(own, standing, lists, supplier)), unclear, balance }
}

/** What was paid for an invoice, the last first, and what is left of it: that is known only where goods came with it. */
export async function readInvoicePayments(
  supplier: string,
  invoiceNumber: string,
): Promise<{ payments: PaidOrRequested[]; left: number | null }> {
  const [everyPaid, vouchers, returns] = await Promise.all([
    paidAndRequested(supplier),
    everyVoucher(supplier).then((rows) => rows.filter(isOwnStore)),
    everyReturn(supplier),
  ])
  const entries = invoicesIn(invoiceNumber)
  const came = vouchers.filter((voucher) => entries.some((entry) => isNamedIn(entry, { voucher })))
  // A word in place of the number stands on too many deliveries to read them all.
  const delivered = isNumbered(invoiceNumber) ? await withRecords(came, supplier) : came.map((voucher) => ({ voucher }))
  const documents: PaidDocument[] = [...delivered, { order: orderIn(invoiceNumber) }]
  const isForIt = (payment: PaidOrRequested) =>
    shareInvoice(payment.InvoiceNumber, invoiceNumber) ||
    documents.some((document) => isPaymentFor(payment, document, vouchers))
  const payments = withoutApproved(everyPaid.filter((payment) => isOwnStore(payment) && isForIt(payment))).toSorted(
    (one, other) => String(other.Date).localeCompare(String(one.Date)),
  )
  const expenses = await openExpenses(delivered, returns, supplier)
  const standing = { ...standingOf(came, payments, returns), expenses, balance: Infinity }
  const left = came.length ? leftOfInvoice(standing) : null
  return { payments, left }
}

/** What was paid for an order that hasn't come yet. */
export async function paidAhead(order: PurchaseOrderRow, supplier: string): Promise<number> {
  return sumOf(paymentsFor(await everyPayment(supplier), [{ order: order.orderNum }], []), ({ Inclusive }) => Inclusive)
}

/** What vouchers cost, and what their payments and returns have taken off that. */
function standingOf(
  vouchers: SupplierGrvRow[],
  payments: PaidOrRequested[],
  returns: SupplierGrvReturnRow[],
): Omit<Debt, 'balance' | 'unclear' | 'expenses'> {
  return {
    total: sumOf(vouchers, costOf),
    paid: sumOf(payments, ({ Inclusive }) => Inclusive),
    requested: sumOf(payments, ({ isRequested, Inclusive }) => (isRequested ? Inclusive : 0)),
    payments,
    returned: sumOf(returnsOf(vouchers, returns), ({ Amount }) => Amount),
  }
}

const returnsOf = (vouchers: SupplierGrvRow[], returns: SupplierGrvReturnRow[]) =>
  returns.filter((row) => vouchers.some((voucher) => isReturnOf(row, voucher)))

/** The vouchers with which an order came, among all since it was placed. */
async function vouchersOf({ orderNum, created }: PurchaseOrderRow, supplier: string) {
  const later = (await everyVoucher(supplier, extractDatePart(created ?? ''))).filter(
    (row) => isOwnStore(row) && !isCredit(row.InvNum),
  )
  const received = (await withRecords(later, supplier)).filter(({ order }) => String(order) === String(orderNum))
  return { later, received }
}

/** Only the voucher itself names its order and its expenses. */
const withRecords = <Row extends Pick<SupplierGrvRow, 'GrvNum'>>(vouchers: Row[], supplier: string) =>
  Promise.all(
    vouchers.map(async (voucher) => {
      const record = await dispatch('readGrv', voucher.GrvNum).catch(nullIfNotFound)
      return { voucher, order: record?.purchaseOrder, expenses: ownExpenses(record, supplier) }
    }),
  )

/** Another supplier who brought the goods sends an invoice of their own. An expense that names nobody is on this one. */
const ownExpenses = (record: GrvRecord | null, supplier: string) =>
  sumOf(
    (record?.otherExpenses ?? []).filter((expense) => String(expense.supplier || supplier) === String(supplier)),
    ({ price }) => price,
  )

/** What went back with the goods isn't owed any more. */
async function openExpenses(
  delivered: { voucher: SupplierGrvRow; expenses?: number }[],
  returns: SupplierGrvReturnRow[],
  supplier: string,
): Promise<number> {
  const charged = delivered.filter(({ expenses }) => expenses)
  const credited = returnsOf(
    charged.map(({ voucher }) => voucher),
    returns,
  )
  const wentBack = await withRecords(credited, supplier)
  return roundAmount(sumOf(charged, ({ expenses }) => expenses) - sumOf(wentBack, ({ expenses }) => expenses))
}

const costOf = ({ Amount, Total, InclAmount }: SupplierGrvRow) =>
  toNumber(Amount) || toNumber(Total) || toNumber(InclAmount)
