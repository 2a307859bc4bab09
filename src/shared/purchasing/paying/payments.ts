import { openDialog } from '@/core/dialogs/dialogs'
import { ask } from '@/core/dialogs/questions'
import type { AccountType } from '@/shared/pettyCash/accountTypes'
import { paymentPath } from '@/shared/pettyCash/link'
import { readPayingAccounts } from '@/shared/safes/payingAccounts'
import { rateOf } from '@/store/finance/currencies'
import type { PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'
import { dispatch, getters } from '@/store/store'
import { currencyOf } from '../choosing/supplierCurrency'
import type { VoucherOf } from './debts'
import type { PaymentWays } from './paymentWays'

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
    work: () => waysToPaySupplier(named.supplier),
  })
  if (!question.confirmed) return 'declined'
  const { ways, currency } = question.result
  const isPaid = await openDialog(() => import('./PaymentDialog.vue'), {
    title: 'Make GRV Payment',
    subject: `GRV No. : ${named.GrvNum}`,
    symbol: currency?.Symbol,
    readDebt: async () => (await import('./debts')).readVoucherDebt(named),
    ways,
    accountTypes,
    proposesSafe: ways.route === 'direct',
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
  await dispatch('requireCurrencies')
  const currency = getters.getCurrencyBySymbol(Symbol)
  const ways = await readWays()
  const isPaid = await openDialog(() => import('./PaymentDialog.vue'), {
    title: 'Make Purchase Order Payment',
    subject: `Purchase Order No. : ${orderNum}`,
    symbol: Symbol,
    readDebt: async () => (await import('./debts')).readOrderDebt(order, supplier),
    ways,
    pay: (entries) => dispatch('makePurchaseOrderPayment', { orderNum, rate: rateOf(currency), ...entries }),
  })
  return isPaid ? 'paid' : 'cancelled'
}

async function waysToPaySupplier(code: string) {
  const [supplier] = await Promise.all([dispatch('getSupplierByCode', code), dispatch('requireCurrencies')])
  const currency = currencyOf(supplier, getters.getStoreCurrencies)
  return { currency, ways: await readWays() }
}

/** Read at every payment, so that the route doesn't depend on the screens visited before. */
async function readWays(): Promise<PaymentWays> {
  const [accounts, route] = await Promise.all([readPayingAccounts(), paymentPath()])
  return { accounts, route }
}
