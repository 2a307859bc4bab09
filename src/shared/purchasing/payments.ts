import { openDialog } from '@/core/dialogs/dialogs'
import { ask } from '@/core/dialogs/questions'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import { formatCurrency } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { paymentPath } from '@/shared/pettyCash/link'
import type { PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'
import type { SupplierGrvRow } from '@/store/purchasing/suppliers'
import { dispatch, getters } from '@/store/store'
import type { AccountType, PaymentEntries, PaymentWays } from './paymentForm'

/** "paid" is also a payment that was sent for approval. */
export type PaymentOutcome = 'paid' | 'declined' | 'cancelled'

/** For a voucher that was just received: paid directly, from a safe. */
export async function offerToPayVoucher(grvNumber: number | string): Promise<PaymentOutcome> {
  const question = await askToPay(`GRV Number : ${grvNumber}`, () => dispatch('getAllSafes'))
  if (!question.confirmed) return 'declined'
  return payFromSafe(question.result, {
    text: `GRV No. : ${grvNumber}`,
    pay: (PaidFrom) => dispatch('makeGRVPayment', { grvNumber, PaidFrom }),
  })
}

/** The words of the question that asks only for a safe. */
interface SafeWords {
  title?: string
  missingSafe?: string
}

interface ListedVoucherOptions extends SafeWords {
  /** Id of the supplier's currency, whose rate counts before the row's own. */
  supplierCurrency?: number | string
  /** Of the supplier's currency. Its rate counts only for a row without one. */
  symbol?: string
  accountTypes?: AccountType[]
}

/** For a voucher in a list. The payment of an employee who is linked to petty cash goes for approval. */
export async function payListedVoucher(
  row: Pick<SupplierGrvRow, 'GrvNum'> & Partial<SupplierGrvRow>,
  { supplierCurrency, symbol, accountTypes, ...words }: ListedVoucherOptions = {},
): Promise<PaymentOutcome> {
  const question = await askToPay(`Invoice Number : ${row.InvNum || row.GrvNum}`, readPaymentWays)
  if (!question.confirmed) return 'declined'
  const InclAmount = toNumber(row.Amount) || toNumber(row.Total) || toNumber(row.InclAmount)
  const named = getters.getStoreCurrencies.find(({ id }) => String(id) === String(supplierCurrency))
  const currency = named ?? (symbol ? getters.getCurrencyBySymbol(symbol) : undefined)
  const rate = toNumber(named?.Rate) || toNumber(row.rate) || toNumber(currency?.Rate) || 1
  const payment = { grvNumber: row.GrvNum, InclAmount, rate }
  const ways = question.result
  const subject = `GRV No. : ${row.GrvNum}`
  const amount = formatCurrency(InclAmount, 2, currency?.Symbol ?? symbol)
  const pay = (entries: PaymentEntries) => dispatch('makeGRVPayment', { ...payment, ...entries })
  if (ways.route !== 'direct') return showForm({ title: 'Make GRV Payment', subject, amount, ways, accountTypes, pay })
  return payFromSafe(ways.safes, {
    ...words,
    text: `${subject}\n${amount}`,
    pay: (PaidFrom) => withFailurePrefix('Failed to make payment', pay({ PaidFrom, linked: false, pettyCash: false })),
  })
}

/** As `payListedVoucher`, without a question first. Fails when the safes can't be read, so it belongs in an action. */
export async function payOrder(
  order: Pick<PurchaseOrderRow, 'orderNum' | 'Total' | 'Symbol'>,
): Promise<PaymentOutcome> {
  const ways = await readPaymentWays()
  const { orderNum, Total, Symbol } = order
  const payment = { orderNum, InclAmount: Total, rate: toNumber(getters.getCurrencyBySymbol(Symbol)?.Rate) || 1 }
  return showForm({
    title: 'Make Purchase Order Payment',
    subject: `Purchase Order No. : ${orderNum}`,
    amount: formatCurrency(Total, 2, Symbol),
    ways,
    pay: (entries) => dispatch('makePurchaseOrderPayment', { ...payment, ...entries }),
  })
}

function askToPay<Result>(text: string, work: () => Promise<Result>) {
  return ask({ title: 'Pay for GRV?', text, icon: 'question', confirm: 'Yes', cancel: 'No', closable: true, work })
}

async function payFromSafe(
  safes: string[],
  question: SafeWords & { text: string; pay: (safe: string) => Promise<void> },
): Promise<PaymentOutcome> {
  const { title = 'Make Payment', missingSafe = 'Please enter a valid Payment Method', text, pay } = question
  const { confirmed } = await ask({
    title,
    text,
    fields: [
      {
        name: 'safe',
        label: 'Payment Method',
        kind: 'choice',
        options: safes,
        initial: safes[0],
        required: missingSafe,
      },
    ],
    confirm: 'Make Payment',
    work: ({ safe }) => pay(safe),
  })
  return confirmed ? 'paid' : 'cancelled'
}

async function showForm(form: {
  title: string
  subject: string
  amount: string
  ways: PaymentWays
  accountTypes?: AccountType[]
  pay: (entries: PaymentEntries) => Promise<void>
}): Promise<PaymentOutcome> {
  return (await openDialog(() => import('./PaymentDialog.vue'), form)) ? 'paid' : 'cancelled'
}

/** Read at every payment, so that the route doesn't depend on the screens visited before. */
async function readPaymentWays(): Promise<PaymentWays> {
  const [safes, route] = await Promise.all([dispatch('getAllSafes'), paymentPath(), dispatch('requireCurrencies')])
  return { safes, route }
}
