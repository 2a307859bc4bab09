/*
 * Builds the rows of one Tally report from the store's sales, purchases, payments or books. The
 * reports stand in a lookup of functions, so only the one asked for is worked out. Its rows are
 * then cut to the period by their first cell and put below the headings. Foreign amounts are
 * converted on the way, and a report with an unknown name gives undefined.
 */
import { booksOf } from '../finance/books.ts'
import type { AccountType } from '../finance/books.data.ts'
import { accountsOf, totalOf as saleTotal, vatOf } from '../sales/customerAccounts.data.ts'
import { cents, type Period } from '../world/figures.ts'
import { purchasesOf, totalOf as purchaseTotal } from '../purchasing/purchases.data.ts'
import type { StoreData } from '../world/world.ts'

/**
 * Position carries the meaning: the first cell is the date that the period is held against, the
 * fifth the amount.
 */
type Row = (string | number)[]

/** The vouchers that Tally imports, headings first. `refund` asks for the returns instead. */
export function tallyRows(
  store: StoreData,
  report: string,
  { from = '', to = '~', refund }: Period & { refund?: string },
): Row[] | undefined {
  // A missing bound leaves that side open, because dates are compared as text: '' sorts before
  // every date and '~' after the digits.
  const sold = accountsOf(store)
  const bought = purchasesOf(store)
  const { accounts, entries } = booksOf(store)
  /** Tally's books are in the store's own currency. */
  const ofCustomer = (customer: string | null, amount: number) => cents(amount * sold.currencyOf(customer).Rate)
  // An amount of 100 at a rate of 26 becomes 2600. A supplier that isn't found counts as one in
  // the store's own currency.
  const ofSupplier = (code: string, amount: number) => {
    const supplier = bought.suppliers.find(code)
    return cents(amount * (supplier ? bought.currencyOf(supplier).Rate : 1))
  }
  // Only the exact text 'true' asks for returns; sales and purchases are the reports that heed it.
  const isReturn = refund === 'true'
  /** What was taken back stands below 0. */
  const bookedOn = (type: AccountType, isMoney: boolean) =>
    entries.rows
      .filter(({ account }) => {
        // An account with a `kind` is a money account here. Entries whose account isn't found drop
        // out, as undefined matches no type.
        const booked = accounts.find(account)
        return booked?.type === type && (booked.kind !== null) === isMoney
      })
      .map(({ date, groupID, account, reason, amount, debit }): Row => [
        date,
        groupID,
        accounts.find(account)?.name ?? '',
        reason,
        debit ? amount : -amount,
      ])

  // The keys are the report names that callers send, so renaming one changes the service.
  const reports: Record<string, () => Row[]> = {
    sales: () =>
      sold.sales.rows
        .filter(({ credits }) => Boolean(credits) === isReturn)
        .map(({ date, InvNum, PaymentType, customer, items }) => [
          date,
          InvNum,
          PaymentType,
          isReturn ? 'Credit Note' : 'Sales',
          ofCustomer(customer, saleTotal(items) - vatOf(items)),
          ofCustomer(customer, vatOf(items)),
          ofCustomer(customer, saleTotal(items)),
        ]),
    // Vouchers that are still saved for later stay out until they are final.
    purchases: () =>
      bought.vouchers.rows
        .filter(({ returns, processed }) => processed && Boolean(returns) === isReturn)
        .map(({ date, GrvNum, supplier, items }) => [
          date,
          GrvNum,
          bought.suppliers.find(supplier)?.SupplierName ?? supplier,
          isReturn ? 'Debit Note' : 'Purchase',
          ofSupplier(supplier, purchaseTotal(items)),
        ]),
    customerReceipts: () =>
      sold.payments.rows.map(({ Date, id, customer, description, amount }) => [
        Date,
        id,
        customer,
        description,
        ofCustomer(customer, amount),
      ]),
    // Leaves the side that received the money: credits were made negative by `bookedOn` and fail
    // the test.
    contraEntries: () => bookedOn('Asset', true).filter(([, , , , amount]) => Number(amount) > 0),
    supplierPayments: () =>
      bought.payments.rows.map(({ Date, id, supplier, Reason, Inclusive }) => [
        Date,
        id,
        bought.suppliers.find(supplier)?.SupplierName ?? supplier,
        Reason,
        ofSupplier(supplier, Inclusive),
      ]),
    expenses: () => bookedOn('Expense', false),
  }
  // The period is asked for as it was typed, so its last day belongs to it.
  const rows = reports[report]?.().filter(([date]) => from <= String(date) && String(date).slice(0, 10) <= to)
  // A known report without rows still has its headings. In sales the amount is without VAT, which
  // is why VAT and total follow it.
  return (
    rows && [
      ['Date', 'Voucher No.', 'Ledger', 'Narration', 'Amount', ...(report === 'sales' ? ['VAT', 'Total'] : [])],
      ...rows,
    ]
  )
}
