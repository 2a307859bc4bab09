import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import type { DebtorCurrency } from '@/store/sales/debtors'
import type { InvoiceLine } from '@/store/sales/invoices'

/** A line of an invoice with how much of it is to be credited. Its key is its place: a product can stand on two lines. */
export interface CreditLine {
  key: number
  invoiced: InvoiceLine
  qty: number
}

export const creditLinesOf = (items: InvoiceLine[]): CreditLine[] =>
  items.map((invoiced, key) => ({ key, invoiced, qty: toNumber(invoiced.Qty) }))

export const invoicedQty = ({ invoiced }: CreditLine) => toNumber(invoiced.Qty)

/** Above 0 and up to the invoiced quantity; nothing counts as one, or as all of what was less than one. */
export function creditableQty(line: CreditLine, wanted: number | null): number {
  return Math.min(wanted && wanted > 0 ? roundAmount(wanted, 3) : 1, invoicedQty(line))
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
  const subTotal = sumOf(lines, amountBeforeVat)
  const total = sumOf(items, ({ unitPrice, Qty, VAT }) => unitPrice * Qty + VAT)
  return { items, paidAmount: subTotal, subTotal, total, vat: sumOf(items, ({ VAT }) => VAT) }
}

/** The service takes a dollar account's credit in the store's own currency: lines at their day's rate, sums at today's. */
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
  const subTotal = credit.subTotal * rate
  return { items, paidAmount: subTotal, subTotal, total: credit.total * rate, vat: credit.vat * rate }
}
