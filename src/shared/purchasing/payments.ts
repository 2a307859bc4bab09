import { openDialog } from '@/core/dialogs/dialogs'
import { ask } from '@/core/dialogs/questions'
import { paymentPath } from '@/shared/pettyCash/link'
import { rateOf } from '@/store/finance/currencies'
import type { PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'
import { dispatch, getters } from '@/store/store'
import { readOrderDebt, readVoucherDebt, type VoucherOf } from './debts'
import type { AccountType, PaymentWays } from './paymentWays'

/** "paid" is also a payment that was sent for approval. */
export type PaymentOutcome = 'paid' | 'declined' | 'cancelled'

interface VoucherOptions {
  /** The supplier's own number for it, by which the question names it. */
  invoice?: string
  /** The rate to pay at; that of the supplier's currency unless given. */
  rate?: number
  accountTypes?: AccountType[]
}

/** Asks whether to pay a voucher now, and proposes what is still owed for it. */
export async function payVoucher(
  named: VoucherOf,
  { invoice, rate, accountTypes }: VoucherOptions = {},
): Promise<PaymentOutcome> {
  const question = await ask({
    title: 'Pay for GRV?',
    text: invoice ? `Invoice Number : ${invoice}` : `GRV Number : ${named.GrvNum}`,
    icon: 'question',
    confirm: 'Yes',
    cancel: 'No',
    closable: true,
    work: () => Promise.all([readWays(), dispatch('getSupplierByCode', named.supplier)]),
  })
  if (!question.confirmed) return 'declined'
  const [ways, supplier] = question.result
  const currency = getters.getStoreCurrencies.find(({ id }) => String(id) === String(supplier.currency))
  const isPaid = await openDialog(() => import('./PaymentDialog.vue'), {
    title: 'Make GRV Payment',
    subject: `GRV No. : ${named.GrvNum}`,
    symbol: currency?.Symbol,
    readDebt: () => readVoucherDebt(named),
    ways,
    accountTypes,
    safe: ways.route === 'direct' ? ways.safes[0] : undefined,
    pay: (entries) =>
      dispatch('makeGRVPayment', {
        grvNumber: named.GrvNum,
        rate: rateOf(rate ? { Rate: rate } : currency),
        ...entries,
      }),
  })
  return isPaid ? 'paid' : 'cancelled'
}

/** As `payVoucher`, without a question first. Fails when the safes can't be read, so it belongs in an action. */
export async function payOrder(order: PurchaseOrderRow, supplier: string): Promise<PaymentOutcome> {
  const { orderNum, Symbol } = order
  const ways = await readWays()
  const rate = rateOf(getters.getCurrencyBySymbol(Symbol))
  const isPaid = await openDialog(() => import('./PaymentDialog.vue'), {
    title: 'Make Purchase Order Payment',
    subject: `Purchase Order No. : ${orderNum}`,
    symbol: Symbol,
    readDebt: () => readOrderDebt(order, supplier),
    ways,
    pay: (entries) => dispatch('makePurchaseOrderPayment', { orderNum, rate, ...entries }),
  })
  return isPaid ? 'paid' : 'cancelled'
}

/** Read at every payment, so that the route doesn't depend on the screens visited before. */
async function readWays(): Promise<PaymentWays> {
  const [safes, route] = await Promise.all([dispatch('getAllSafes'), paymentPath(), dispatch('requireCurrencies')])
  return { safes, route }
}
