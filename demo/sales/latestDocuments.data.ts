/*
 * Writes a fixed set of till sales, one delivery note and one quote into a store's accounts. The
 * stock rows and the buyer are picked first; goods then turns quantities into lines, and
 * withAmounts works out what each line costs before the accounts get it. Nothing at all is written
 * when the store lacks two products labelled A or a buyer who fits.
 */
import { cents } from '../world/figures.ts'
import type { StoreData } from '../world/world.ts'
import type { CustomerAccounts, SaleLine } from './customerAccounts.data.ts'

/** The newest documents of every store, whatever the day: one of each case that the sales screens deal with. */
export function writeLatestDocuments(accounts: CustomerAccounts, store: StoreData): void {
  const taxed = store.stock.rows.filter(({ TaxLabels }) => TaxLabels === 'A')
  const buyer = accounts.customers.rows.find(({ Archive, isCash, currency }) => !Archive && !isCash && currency === 1)
  if (taxed.length < 2 || !buyer) return
  // Quantities go to the products in order, so a call may pass two at the most: the check above
  // promises no third row in taxed.
  const goods = (...quantities: number[]) =>
    quantities.map((Qty, index) => {
      const { PLU, Description, SellingIncl } = taxed[index]!
      return withAmounts({ id: index + 1, Plu: PLU, Description, Qty, Unit: SellingIncl, Discount: 0 })
    })

  const atTill = { customer: null, user: 'Joseph', PC: 'TILL-1', PaymentType: 'Cash' }
  // Of three in a row, one at the most waits for its next posting, and the others have failed.
  const unsent = { ...atTill, sentToSmartInvoice: 0, smartInvoiceNumber: '', isSage300Invoice: 0 }
  accounts.sell({ ...unsent, items: goods(1) })
  accounts.sell({ ...unsent, items: goods(2), fiscalRefusal: { Code: '884', Message: 'Invalid customer TPIN' } })
  accounts.sell({ ...unsent, items: goods(1, 2), isSapInvoice: 0 })

  const instructions = [
    { CookingNum: 7, CookingMsg: 'Extra Cheese', Price: 6, count: 2 },
    { CookingNum: 8, CookingMsg: 'No Onions', Price: 0, count: 2 },
  ]
  // Its id follows the single line that goods(3) makes. Line comes to 55 * 2 + 12 for the cheese -
  // 6 = 116, and VAT to 16.
  const burgers = { id: 2, Plu: '9001', Description: 'Beef Burger', Qty: 2, Unit: 55, Discount: 6, instructions }
  accounts.sell({ ...atTill, items: [...goods(3), withAmounts(burgers)], isSapInvoice: 0 })

  const forBuyer = { customer: buyer.Id, user: 'Chanda' }
  accounts.write('deliveryNotes', { ...forBuyer, reference: 'Staff canteen', items: goods(10, 4) })
  accounts.write('quotes', { ...forBuyer, reference: 'Year-end party', items: goods(6, 12) })
}

/**
 * Extras are charged by their own count, not by Qty, and the discount is an amount off the whole
 * line. Unit includes tax, so VAT is the part of Line that exceeds Line / 1.16.
 */
export function withAmounts(line: Omit<SaleLine, 'Line' | 'VAT'>): SaleLine {
  const extras = (line.instructions ?? []).reduce((sum, { Price, count }) => sum + Price * count, 0)
  const Line = cents(line.Unit * line.Qty + extras - line.Discount)
  return { ...line, Line, VAT: cents(Line - Line / 1.16) }
}
