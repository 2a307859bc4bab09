import { computed, reactive, type Ref } from 'vue'
import type { CurrencyRecord } from '@/core/storage/records'
import { chosenPeriod, includeDay } from '@/core/values/period'
import { amountsIn, useBoardRows } from '@/shared/workspace/boards'
import { dispatch } from '@/store/store'

export type SupplierAccount = ReturnType<typeof useSupplierAccount>

/** What the boards of one supplier share. */
export function useSupplierAccount(
  code: string,
  currency: Readonly<Ref<CurrencyRecord | undefined>>,
  readBalance: () => Promise<unknown>,
) {
  const lists = {
    grv: useBoardRows(() => dispatch('getGRVsBySupplier', code)),
    'purchase-orders': useBoardRows(() => dispatch('getPurchaseOrdersBySupplier', code)),
    invoices: useBoardRows(() => dispatch('getInvoicesBySupplier', code)),
    consignmentInvoice: useBoardRows(() => dispatch('getConsignmentInvoices', code)),
    refunds: useBoardRows(() => dispatch('getCreditNotesBySupplier', code)),
    payments: useBoardRows(() => dispatch('getPaymentsBySupplier', code)),
    ledger: useBoardRows(() => dispatch('getSupplierLedgerEntries', code)),
    consignment: useBoardRows(() => dispatch('getConsignmentDataBySupplier', code)),
    'products-sold': useBoardRows(() => dispatch('getProductsSoldBySupplier', code)),
    'products-bought': useBoardRows(() => dispatch('getProductsBoughtBySupplier', code)),
  }
  const symbol = computed(() => currency.value?.Symbol ?? '')
  const loadLists = () => Promise.all(Object.values(lists).map(({ run }) => run()))
  const reload = () => Promise.all([readBalance(), loadLists()])
  /** Whatever is booked on a board also moves the ledger and the balance. */
  const afterChange = (changed: keyof typeof lists) =>
    Promise.all([readBalance(), ...[...new Set([changed, 'ledger'] as const)].map((name) => lists[name].run())])

  /** The chosen period may leave out the day of what was just entered. */
  async function afterEntry(entered: keyof typeof lists, day: string) {
    const before = chosenPeriod()
    includeDay(day)
    await (chosenPeriod() === before ? afterChange(entered) : reload())
  }

  return reactive({
    code,
    currency,
    /** Empty for a currency that the store doesn't have, so that no amount passes for one in the store's own. */
    symbol,
    lists,
    ...amountsIn(() => symbol.value),
    loadLists,
    reload,
    afterChange,
    afterEntry,
  })
}
