import { booksOf } from '../finance/books.ts'
import type { AccountType } from '../finance/books.data.ts'
import { accountsOf, totalOf as saleTotal, vatOf } from '../sales/customerAccounts.data.ts'
import { cents, type Period } from '../world/figures.ts'
import { purchasesOf, totalOf as purchaseTotal } from '../purchasing/purchases.data.ts'
import type { StoreData } from '../world/world.ts'

type Row = (string | number)[]

/** The vouchers that Tally imports, headings first. `refund` asks for the returns instead. */
export function tallyRows(
  store: StoreData,
  report: string,
  { from = '', to = '~', refund }: Period & { refund?: string },
): Row[] | undefined {
  const { sales, payments } = accountsOf(store)
  const { vouchers, suppliers } = purchasesOf(store)
  const { accounts, entries } = booksOf(store)
  const isReturn = refund === 'true'
  /** What was taken back stands below 0. */
  const bookedOn = (type: AccountType, isMoney: boolean) =>
    entries.rows
      .filter(({ account }) => {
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

  const reports: Record<string, () => Row[]> = {
    sales: () =>
      sales.rows
        .filter(({ credits }) => Boolean(credits) === isReturn)
        .map(({ date, InvNum, PaymentType, items }) => [
          date,
          InvNum,
          PaymentType,
          isReturn ? 'Credit Note' : 'Sales',
          cents(saleTotal(items) - vatOf(items)),
          vatOf(items),
          saleTotal(items),
        ]),
    purchases: () =>
      vouchers.rows
        .filter(({ returns, processed }) => processed && Boolean(returns) === isReturn)
        .map(({ date, GrvNum, supplier, items }) => [
          date,
          GrvNum,
          suppliers.find(supplier)?.SupplierName ?? supplier,
          isReturn ? 'Debit Note' : 'Purchase',
          purchaseTotal(items),
        ]),
    customerReceipts: () =>
      payments.rows.map(({ Date, id, customer, description, amount }) => [Date, id, customer, description, amount]),
    contraEntries: () => bookedOn('Asset', true).filter(([, , , , amount]) => Number(amount) > 0),
    supplierPayments: () =>
      purchasesOf(store).payments.rows.map(({ Date, id, supplier, Reason, Inclusive }) => [
        Date,
        id,
        suppliers.find(supplier)?.SupplierName ?? supplier,
        Reason,
        Inclusive,
      ]),
    expenses: () => bookedOn('Expense', false),
  }
  // The period is asked for as it was typed, so its last day belongs to it.
  const rows = reports[report]?.().filter(([date]) => from <= String(date) && String(date).slice(0, 10) <= to)
  return (
    rows && [
      ['Date', 'Voucher No.', 'Ledger', 'Narration', 'Amount', ...(report === 'sales' ? ['VAT', 'Total'] : [])],
      ...rows,
    ]
  )
}
