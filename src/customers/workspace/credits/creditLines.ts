import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { returnedOf, type Returned } from '@/shared/refunds/returned'
import type { DebtorCurrency } from '@/store/sales/debtors'
import type { InvoiceLine } from '@/store/sales/invoices'

/** A line of an invoice with how much of it is to be credited. Its key is its place: a product can stand on two lines. */
export interface CreditLine {
  key: number
  invoiced: InvoiceLine
  /** How much of it earlier credit notes have taken back. */
  returned: number
  qty: number
}

/** A credit that was booked, with the number of its note where the service names it. */
export interface Credited {
  creditNote: string | number | null
}

export function creditLinesOf(items: InvoiceLine[], earlier: Returned): CreditLine[] {
  const quantities = returnedOf(items as unknown as Record<string, unknown>[], earlier)
  return items
    .map((invoiced, key) => ({ key, invoiced, returned: quantities[key]!, qty: 0 }))
    .map((line) => ({ ...line, qty: creditableAll(line) }))
}

export const invoicedQty = ({ invoiced }: Pick<CreditLine, 'invoiced'>) => toNumber(invoiced.Qty)
/** What was sold, less what went back. */
export const creditableAll = (line: Pick<CreditLine, 'invoiced' | 'returned'>) =>
  roundAmount(invoicedQty(line) - line.returned, 3)

/** Above 0 and up to what is left; nothing counts as one, or as all of what was less than one. */
export function creditableQty(line: CreditLine, wanted: number | null): number {
  return Math.min(wanted && wanted > 0 ? roundAmount(wanted, 3) : 1, creditableAll(line))
}

/** The line as it is sent: with the credited quantity and its share of the VAT. `unitPrice` is before VAT. */
function creditedItem(line: CreditLine) {
  const { invoiced, qty } = line
  const originalQty = invoicedQty(line)
  const unitPrice = originalQty ? toNumber(invoiced.SaleTotal) / originalQty : 0
  return {
    ...invoiced,
    Qty: qty,
    originalQty,
    unitPrice,
    Line: qty !== originalQty && unitPrice ? roundAmount(unitPrice * qty) : invoiced.Line,
    VAT: originalQty ? roundAmount((toNumber(invoiced.VAT) * qty) / originalQty) : 0,
  }
}

export const amountBeforeVat = (line: CreditLine) => roundAmount(creditedItem(line).unitPrice * line.qty)

/** What the lines come to, in the account's currency. */
export function creditOf(lines: CreditLine[]) {
  const items = lines.map(creditedItem)
  return { items, ...sumsOf(items) }
}

function sumsOf(items: { unitPrice: number; Qty: number; VAT: number }[]) {
  const subTotal = sumOf(items, ({ unitPrice, Qty }) => roundAmount(unitPrice * Qty))
  const total = sumOf(items, ({ unitPrice, Qty, VAT }) => unitPrice * Qty + VAT)
  return { paidAmount: subTotal, subTotal, total, vat: sumOf(items, ({ VAT }) => VAT) }
}

/**
 * The service takes a dollar account's credit in the store's own currency, each line at the rate that it was sold at. The sums
 * are those of the lines.
 */
export function creditToSend(lines: CreditLine[], currency: DebtorCurrency & { Code?: string }) {
  const credit = creditOf(lines)
  const isDollars = currency.Symbol === '$' || (currency.Code ?? currency.code)?.toUpperCase() === 'USD'
  if (!isDollars) return credit

  const rate = toNumber(currency.Rate)
  if (rate <= 0)
    throw new Error(`The store has no exchange rate for ${currency.Name}, so these lines can't be credited.`)
  const items = credit.items.map((item) => {
    const converted = (amount: unknown) => toNumber(amount) * (toNumber(item.curRate) || rate)
    const { unitPrice, SaleTotal, Line, VAT } = item
    return {
      ...item,
      unitPrice: converted(unitPrice),
      SaleTotal: converted(SaleTotal),
      Line: converted(Line),
      VAT: converted(VAT),
    }
  })
  return { items, ...sumsOf(items) }
}
