import { computed, reactive, type Ref } from 'vue'
import { useLoad } from '@/core/kit/load'
import type { CurrencyRecord } from '@/core/storage/records'
import { formatCurrency } from '@/core/values/format'
import { dispatch } from '@/store/store'

export type SupplierAccount = ReturnType<typeof useSupplierAccount>

/** What the boards of one supplier share. Each list loads by itself, so one that fails stops no other. */
export function useSupplierAccount(
  code: string,
  currency: Readonly<Ref<CurrencyRecord | undefined>>,
  readBalance: () => Promise<unknown>,
) {
  const list = <Row>(read: () => Promise<Row[]>) => useLoad<Row[]>(read, [], { immediate: false })
  const lists = {
    grv: list(() => dispatch('getGRVsBySupplier', code)),
    'purchase-orders': list(() => dispatch('getPurchaseOrdersBySupplier', code)),
    invoices: list(() => dispatch('getInvoicesBySupplier', code)),
    consignmentInvoice: list(() => dispatch('getConsignmentInvoices', code)),
    refunds: list(() => dispatch('getCreditNotesBySupplier', code)),
    payments: list(() => dispatch('getPaymentsBySupplier', code)),
    ledger: list(() => dispatch('getSupplierLedgerEntries', code)),
    consignment: list(() => dispatch('getConsignmentDataBySupplier', code)),
    'products-sold': list(() => dispatch('getProductsSoldBySupplier', code)),
    'products-bought': list(() => dispatch('getProductsBoughtBySupplier', code)),
  }
  const symbol = computed(() => currency.value?.Symbol ?? '')
  const loadLists = () => Promise.all(Object.values(lists).map(({ run }) => run()))

  return reactive({
    code,
    currency,
    /** Empty for a currency that the store doesn't have, so that no amount passes for one in the store's own. */
    symbol,
    lists,
    money: (amount: number) => formatCurrency(amount, 2, symbol.value).trim(),
    /** How a list's column shows an amount in the supplier's currency. */
    moneyColumn: { format: 'number', decimals: 2, symbol: () => symbol.value } as const,
    loadLists,
    reload: () => Promise.all([readBalance(), loadLists()]),
    /** Whatever is booked on a board also moves the ledger and the balance. */
    afterChange: (changed: keyof typeof lists) =>
      Promise.all([readBalance(), ...[...new Set([changed, 'ledger'] as const)].map((name) => lists[name].run())]),
  })
}
