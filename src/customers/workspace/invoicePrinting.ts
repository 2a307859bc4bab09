import type { RowKey } from '@/core/kit/list/listProps'
import type { RowAction } from '@/core/kit/list/rowActions'
import { databaseOf, type StoreRow } from '@/shared/otherStore/otherStore'
import { dispatch } from '@/store/store'

/** An invoice or a credit note. */
type Printable = StoreRow & { TranactionID: string }

/** Numbers repeat from store to store. */
export const invoiceKey = ({ storeName, TranactionID }: Printable) => `${storeName ?? ''}#${TranactionID}`

/** What a row's button does to print it, from the database of the store that issued it. */
export function printing({ reprint }: { reprint: boolean }): Pick<RowAction<Printable>, 'run' | 'disabled'> {
  return {
    disabled: (row) => !databaseOf(row),
    run: (row) => dispatch('printInvoice', { invoice: row.TranactionID, reprint, storeDB: databaseOf(row) }),
  }
}

/**
 * The ticked invoices as the bulk-invoicing service names them, in the order they were ticked. A group's main store prints
 * those of every store, any other store only its own.
 */
export function auditNumbersOf(invoices: Printable[], ticked: RowKey[], currentStore: string): string[] {
  return ticked.flatMap((key) => {
    const invoice = invoices.find((row) => invoiceKey(row) === key)
    if (!invoice || !isPrintedBy(currentStore, invoice)) return []
    return [`${invoice.storeName || currentStore}>${invoice.TranactionID}`]
  })
}

/** The ticked invoices that only another store can print in bulk. */
export const leftToOthers = <Row extends Printable>(invoices: Row[], ticked: RowKey[], currentStore: string): Row[] =>
  invoices.filter((invoice) => ticked.includes(invoiceKey(invoice)) && !isPrintedBy(currentStore, invoice))

/** "5 of Kabwata, 1 of Ndola" */
export function countsByStore(invoices: Printable[]): string {
  const stores = [...new Set(invoices.map(({ storeName }) => storeName))]
  return stores.map((name) => `${invoices.filter(({ storeName }) => storeName === name).length} of ${name}`).join(', ')
}

const isPrintedBy = (store: string, { storeName }: Printable) => /main/i.test(store) || (storeName || store) === store
