import { openDialog } from '@/core/dialogs/dialogs'
import { ask } from '@/core/dialogs/questions'
import { quietly } from '@/core/failures/errorHandler'
import { toDateText } from '@/core/values/dates'
import { isRefused, isSet } from '@/core/values/flags'
import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import type { AccountType } from '@/shared/pettyCash/accountTypes'
import { paymentPath } from '@/shared/pettyCash/link'
import { readPayingAccounts } from '@/shared/safes/payingAccounts'
import { rateOf } from '@/store/finance/currencies'
import { orderPaymentName, type PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'
import { grvPaymentName, type GrvRecord } from '@/store/purchasing/stockReceive'
import type { SupplierGrvRow } from '@/store/purchasing/suppliers'
import { dispatch, getters } from '@/store/store'
import { currencyOf } from '../choosing/supplierCurrency'
import { paymentNames, readPayments, totalForIt, type PaidDocument } from './debts'
import type { PaymentWays } from './paymentWays'

/** "paid" is also a payment that was sent for approval. */
export type PaymentOutcome = 'paid' | 'declined' | 'cancelled'

/** A delivery as its list has it, or just its number where it has only come. */
type PaidVoucher = Partial<Omit<SupplierGrvRow, 'GrvNum'>> & { GrvNum: number | string }

interface VoucherOptions {
  /** The rate to pay at; that of the supplier's currency unless given. */
  rate?: number
  accountTypes?: AccountType[]
  /** Right after receiving, the driver waits for the money: it is paid at once, whoever else would need an approval. */
  isDirect?: boolean
}

/** Asks whether to pay a delivery now, and proposes what is still owed for it. `supplier` is the supplier's code. */
export async function payVoucher(
  voucher: PaidVoucher,
  supplier: string,
  { rate, accountTypes, isDirect }: VoucherOptions = {},
): Promise<PaymentOutcome> {
  const { GrvNum, InvNum } = voucher
  const question = await ask({
    title: 'Pay for GRV?',
    text: InvNum ? `Invoice Number : ${InvNum}` : `GRV Number : ${GrvNum}`,
    icon: 'question',
    confirm: 'Yes',
    cancel: 'No',
    closable: true,
    work: () => Promise.all([readWays(isDirect), readCurrencyOf(supplier), quietly(dispatch('readGrv', GrvNum))]),
  })
  if (!question.confirmed) return 'declined'
  const [ways, currency, record] = question.result
  const isPaid = await openDialog(() => import('./PaymentDialog.vue'), {
    title: 'Make GRV Payment',
    subject: `GRV No. : ${GrvNum}`,
    symbol: currency?.Symbol,
    document: paidDocument(voucher, supplier, record),
    reason: paymentNames.voucher(GrvNum),
    otherExpenses: otherExpensesOn(record, supplier),
    ways,
    accountTypes,
    proposesSafe: ways.route === 'direct',
    books: grvPaymentName(GrvNum),
    pay: (entries) =>
      dispatch('makeGRVPayment', {
        grvNumber: GrvNum,
        rate: rateOf(rate ? { Rate: rate } : currency),
        ...entries,
      }),
  })
  return isPaid ? 'paid' : 'cancelled'
}

/** As `payVoucher`, without a question first. Fails when the safes can't be read, so it belongs in an action. */
export async function payOrder(order: PurchaseOrderRow, supplier: string): Promise<PaymentOutcome> {
  const { orderNum, Symbol } = order
  const [ways] = await Promise.all([readWays(), dispatch('requireCurrencies')])
  const currency = getters.getCurrencyBySymbol(Symbol)
  const isPaid = await openDialog(() => import('./PaymentDialog.vue'), {
    title: 'Make Purchase Order Payment',
    subject: `Purchase Order No. : ${orderNum}`,
    symbol: Symbol,
    document: orderedDocument(order, supplier),
    reason: paymentNames.order(orderNum),
    ways,
    books: orderPaymentName(orderNum),
    pay: (entries) => dispatch('makePurchaseOrderPayment', { orderNum, rate: rateOf(currency), ...entries }),
  })
  return isPaid ? 'paid' : 'cancelled'
}

const orderedDocument = (
  { orderNum, Total, created, processed }: PurchaseOrderRow,
  supplier: string,
): PaidDocument => ({
  supplier,
  order: orderNum,
  date: created ?? '',
  total: toNumber(Total),
  isReceived: isSet(processed),
})

/** What was paid for an order in advance. */
export const paidAhead = async (order: PurchaseOrderRow, supplier: string) =>
  totalForIt(await readPayments(orderedDocument(order, supplier)))

/** Only its record names the order that it came for. */
function paidDocument(voucher: PaidVoucher, supplier: string, record: GrvRecord | undefined): PaidDocument {
  const { GrvNum, InvNum, Reference, Date: cameOn, created, Amount, Total, InclAmount, processed } = voucher
  const captured = sumOf(record?.items ?? [], ({ qty, InclCost }) => toNumber(qty) * toNumber(InclCost))
  return {
    supplier,
    voucher: GrvNum,
    invoice: InvNum ?? Reference ?? record?.invoiceNumber,
    order: record?.purchaseOrder,
    date: cameOn ?? created ?? toDateText(new Date()),
    total: toNumber(Amount) || toNumber(Total) || toNumber(InclAmount) || roundAmount(captured),
    isReceived: !isRefused(processed),
    isUnread: !record,
  }
}

/** Another supplier who brought the goods sends an invoice of their own. An expense that names nobody is on this one. */
const otherExpensesOn = (record: Partial<GrvRecord> | undefined, supplier: string) =>
  (record?.otherExpenses ?? [])
    .filter((expense) => String(expense.supplier || supplier) === supplier)
    .map(({ description, expensesCategory, price }) => ({ words: description || expensesCategory, price }))

async function readCurrencyOf(code: string) {
  const [supplier] = await Promise.all([dispatch('getSupplierByCode', code), dispatch('requireCurrencies')])
  return currencyOf(supplier, getters.getStoreCurrencies)
}

/** Read at every payment, so that the route doesn't depend on the screens visited before. */
async function readWays(isDirect = false): Promise<PaymentWays> {
  const [accounts, path] = await Promise.all([readPayingAccounts(), isDirect ? null : paymentPath()])
  return { accounts, route: path ?? 'direct' }
}
