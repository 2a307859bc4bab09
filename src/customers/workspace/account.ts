import { computed, reactive } from 'vue'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import type { ExportColumn } from '@/core/kit/list/exports'
import { useLoad } from '@/core/kit/load'
import { sumOf, toNumber } from '@/core/values/numbers'
import { cautionsAbout } from '@/shared/customers/cautions'
import { currencyOfDebtor, readDebtor } from '@/shared/customers/debtorRecord'
import { amountsIn, useBoardRows } from '@/shared/workspace/boards'
import { rateOf } from '@/store/finance/currencies'
import type { DebtorRecord } from '@/store/sales/debtors'
import { dispatch, getters } from '@/store/store'
import { readLaybyItems } from './requests'

export type DebtorAccount = ReturnType<typeof useDebtorAccount>

/** What the profile and the boards of one customer share: one record, one balance, one currency. */
export function useDebtorAccount(id: string, listedSymbol: string) {
  const debtor = useLoad<DebtorRecord | null>(() => readDebtor(id), null, { immediate: false })
  const verified = useLoad<number | null>(() => dispatch('getDebtorBalance', id), null, { immediate: false })
  /** The figure stored with the record stands in until the verified one has come. */
  const balance = computed(() => verified.value ?? toNumber(debtor.value?.Balance))
  const currency = computed(() =>
    currencyOfDebtor(debtor.value ?? {}, getters.getStoreCurrencies, getters.getBaseCurrency, listedSymbol),
  )

  const lists = {
    invoices: useBoardRows(() => dispatch('getInvoicesByDebtor', id)),
    quotes: useBoardRows(() => dispatch('getQuotesByDebtor', id)),
    delivery: useBoardRows(() => dispatch('getDeliveryNotesByDebtor', id)),
    payments: useBoardRows(() => dispatch('getPaymentsByDebtor', id)),
    refunds: useBoardRows(() => dispatch('getCreditNotesByDebtor', id)),
    'products-sold': useBoardRows(() => dispatch('getProductsBoughtByDebtor', id)),
    layby: useBoardRows(() => withFailurePrefix('Failed to load layby items', readLaybyItems(id))),
  }
  const bulkGroup = useLoad(readBulkGroup, null, { immediate: false })
  const loadLists = () => Promise.all([...Object.values(lists), bulkGroup].map(({ run }) => run()))
  const amounts = amountsIn(() => currency.value.Symbol)

  return reactive({
    id,
    debtor,
    verified,
    balance,
    currency,
    ...amounts,
    /** What speaks against a sale of this amount in the store's own currency, by what the screen knows of the account. */
    cautions(amount: number): string[] {
      const known = debtor.value && { ...debtor.value, Balance: balance.value }
      return known ? cautionsAbout(known, amount / rateOf(currency.value), amounts.money) : []
    },
    /** Delivery notes and products come in the store's own currency. */
    converted: (amount: unknown) => amounts.money(toNumber(amount) / rateOf(currency.value)),
    /** The exported file of such a list holds kwacha, as they came. Beside a list in dollars, it says so. */
    inStoreCurrency<Row>(columns: ExportColumn<Row>[]): ExportColumn<Row>[] {
      const { Symbol } = getters.getBaseCurrency
      if (currency.value.Symbol === Symbol) return columns
      return [...columns, { key: 'currency', label: 'Currency', value: () => Symbol }]
    },
    lists,
    totals: computed(() => ({
      invoices: sumOf(lists.invoices.value, ({ amount }) => amount),
      payments: sumOf(lists.payments.value, ({ amount }) => amount),
      refunds: sumOf(lists.refunds.value, ({ Amount }) => Amount),
    })),
    /** The franchise group, where it is one whose invoices can be printed in bulk. */
    bulkGroup,
    loadProfile: () => Promise.all([debtor.run(), verified.run()]),
    loadLists,
    /** What is booked on one board shows on others, and in the balance. */
    reload: () => Promise.all([verified.run(), loadLists()]),
  })
}

async function readBulkGroup(): Promise<string | null> {
  const groups = await dispatch('getSmartZephraGroup')
  const own = (getters.getAllStores[0] ?? getters.getCurrentStore)?.Group
  return groups.find(({ group }) => own && group === own)?.group ?? null
}
