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
  const isMainStore = /main/i.test(currentStore)
  return ticked.flatMap((key) => {
    const invoice = invoices.find((row) => invoiceKey(row) === key)
    const issuer = invoice?.storeName || currentStore
    return invoice && (isMainStore || issuer === currentStore) ? [`${issuer}>${invoice.TranactionID}`] : []
  })
}
