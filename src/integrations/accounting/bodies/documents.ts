/*
 * Builds the accounting adapter's bodies for invoices, invoice updates and payments. A `new…`
 * function gives the empty entries of a form, and the matching request function checks them and
 * throws the first problem as an error, before any body is returned. Invoice lines pass through
 * `lineOf` on their way into `items`, so their totals are already rounded when `sumsOf` adds them
 * up. The store is demanded in each request, but is no part of a body: the caller has to pass it
 * on separately.
 */
import { roundAmount } from '@/core/values/format'
import { sumOf } from '@/core/values/numbers'
import { demand, demandStore, filled, refOf, todayInUtc, type AdapterRef, type Typed } from './common'

/** The sums aren't rounded, but 321.09 doesn't go out as 321.09000000000003. */
const withoutNoise = (amount: number) => roundAmount(amount, 6)

/**
 * `total` is the rounded product of the quantity and the price, and the sums of the invoice rest
 * on it alone.
 */
export interface AdapterInvoiceLine {
  name: string
  quantity: number
  price: number
  total: number
  /** The line's tax label. */
  vat?: string
}

export type AdapterInvoiceRequest = ReturnType<typeof invoiceRequest>
export type AdapterPaymentRequest = ReturnType<typeof paymentRequest>

/**
 * Both parts are optional in the type, but `invoiceUpdate` refuses to return neither.
 */
export interface AdapterInvoiceUpdate {
  CustomerMemo?: { value: string }
  Line?: {
    DetailType: 'SalesItemLineDetail'
    Amount: number
    SalesItemLineDetail: { ItemRef: AdapterRef; Qty: number; UnitPrice: number }
  }[]
}

/**
 * As it stands this makes no line: `lineOf` returns null until there is a name.
 */
export const newLine = () => ({ name: '', quantity: 1 as Typed, price: 0 as Typed, vat: '' })

/** Null for an entry that makes no line. A line may be free of charge. */
export function lineOf(draft: ReturnType<typeof newLine>): AdapterInvoiceLine | null {
  // An emptied field counts as 0. For the quantity that means no line, for the price a free one.
  const [name, quantity, price] = [draft.name.trim(), draft.quantity ?? 0, draft.price ?? 0]
  if (!name || quantity <= 0 || price < 0) return null
  // `filled` drops an empty `vat`, but keeps a price or total of 0.
  return filled({ name, quantity, price, total: roundAmount(quantity * price), vat: draft.vat.trim() })
}

export const newInvoice = (storeDB: string) => ({
  storeDB,
  invoiceNumber: '',
  localId: '',
  date: todayInUtc(),
  customer: '',
  customerNumber: '',
  reference: '',
  items: [] as AdapterInvoiceLine[],
  /** The line that is being typed. */
  line: newLine(),
  discount: 0 as Typed,
  vatAmount: 0 as Typed,
})

/** Prices are without VAT, so that of the whole invoice comes on top. */
export function sumsOf(form: Pick<ReturnType<typeof newInvoice>, 'items' | 'discount' | 'vatAmount'>) {
  // Adds the rounded totals, not quantity times price again, so the subtotal agrees with the lines
  // as shown: two lines of 0.625 give 0.63 + 0.63 = 1.26, not 1.25.
  const subTotal = withoutNoise(sumOf(form.items, ({ total }) => total))
  const discount = form.discount ?? 0
  const vat = form.vatAmount ?? 0
  return { subTotal, discount, vat, total: withoutNoise(subTotal - discount + vat) }
}

/**
 * Unlike the other bodies this one isn't passed through `filled`, so an empty customer or
 * reference goes out as an empty text.
 */
export function invoiceRequest(form: ReturnType<typeof newInvoice>) {
  const { invoiceNumber, customer, customerNumber, reference, items, line } = form
  demandStore(form)
  demand(invoiceNumber, 'Invoice number is required.')
  demand(items.length, 'Add at least one invoice line.')
  // A line that was typed but never added would otherwise be missing from the invoice unnoticed.
  demand(!line.name.trim(), `The line "${line.name.trim()}" is not on the invoice yet. Add it, or clear its name.`)
  // Lines without a label don't count: VAT16 beside none passes, A beside B doesn't.
  demand(new Set(items.map(({ vat }) => vat).filter(Boolean)).size <= 1, 'All lines must use the same tax label.')

  return {
    invoiceNumber,
    localId: form.localId || invoiceNumber,
    date: form.date || todayInUtc(),
    customer,
    customerNumber,
    reference,
    items,
    ...sumsOf(form),
  }
}

/**
 * Quantity and price start as null, not 0, so that an untouched line can be told from one typed as
 * 0.
 */
export const newUpdate = (storeDB: string) => ({
  storeDB,
  invoiceId: '',
  customerMemo: '',
  itemRefValue: '',
  itemRefName: '',
  qty: null as Typed,
  unitPrice: null as Typed,
})

export function invoiceUpdate(form: ReturnType<typeof newUpdate>): AdapterInvoiceUpdate {
  const { customerMemo, itemRefValue, itemRefName, qty: Qty, unitPrice: UnitPrice } = form
  demandStore(form)
  demand(form.invoiceId, 'Invoice ID is required.')

  const update: AdapterInvoiceUpdate = customerMemo ? { CustomerMemo: { value: customerMemo } } : {}
  // Any one entry of the line, even a 0, means that a line is wanted, and then all four are
  // demanded. A half-typed line thus stops the update even when there is a memo to send.
  if (itemRefValue || itemRefName || Qty !== null || UnitPrice !== null) {
    demand(itemRefValue && itemRefName, 'A line needs both its Item Ref Value and its Item Ref Name.')
    // The line replaces the invoice's: an empty field sent as 0 would blank it.
    demand(Qty !== null && UnitPrice !== null, 'Enter both the quantity and the unit price of the line.')
    const SalesItemLineDetail = { ItemRef: { value: itemRefValue, name: itemRefName }, Qty, UnitPrice }
    update.Line = [{ DetailType: 'SalesItemLineDetail', Amount: roundAmount(Qty * UnitPrice), SalesItemLineDetail }]
  }
  // Reached with neither part when only the invoice's id was typed.
  demand(update.CustomerMemo || update.Line, 'Enter at least a memo or line details to update.')
  return update
}

export const newPayment = (storeDB: string) => ({
  storeDB,
  txnDate: todayInUtc(),
  totalAmt: null as Typed,
  paymentRefNum: '',
  customerRefValue: '',
  customerRefName: '',
  paymentMethodValue: '',
  paymentMethodName: '',
  linkedTxnId: '',
})

/**
 * The whole amount goes to the one linked invoice. Without a `linkedTxnId` the body has no `Line`.
 */
export function paymentRequest(form: ReturnType<typeof newPayment>) {
  const { totalAmt, customerRefValue, customerRefName, linkedTxnId } = form
  demandStore(form)
  // The check for null also narrows the type, so that `TotalAmt` is a plain number below.
  demand(totalAmt !== null && totalAmt > 0, 'Enter a valid payment amount.')
  demand(customerRefValue && customerRefName, 'Customer reference value and name are required.')
  // Drops an empty date, number or method. `filled` looks only at the outer members, which is why
  // both parts of `CustomerRef` are demanded beforehand.
  return filled({
    TotalAmt: totalAmt,
    CustomerRef: { value: customerRefValue, name: customerRefName },
    PaymentRefNum: form.paymentRefNum,
    TxnDate: form.txnDate,
    PaymentMethodRef: refOf(form.paymentMethodValue, form.paymentMethodName),
    Line: linkedTxnId ? [{ Amount: totalAmt, LinkedTxn: [{ TxnId: linkedTxnId, TxnType: 'Invoice' }] }] : undefined,
  })
}
