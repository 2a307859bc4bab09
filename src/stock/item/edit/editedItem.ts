import { computed, ref, watch } from 'vue'
import { useDraft, useLoad, type Load } from '@/core/kit/load'
import { isSet } from '@/core/values/flags'
import { requireRates } from '@/shared/tax/rates'
import { forEditing, newStockItem, type StockItemRecord } from '@/store/catalogue/stockItem'
import { commit, dispatch, getters } from '@/store/store'

/** What a receipt, a production or a conversion can change of an item. */
const movedByStock = ['QTY', 'InclCost', 'SellingIncl'] as const

/** An item being edited: the stored record, the working copy, and whether that copy may be saved. */
export function useEditedItem(plu: string) {
  // Found by a further barcode, the item is read again by its own code: that barcode may be removed meanwhile.
  const stored: Load<StockItemRecord | null> = useLoad(() => readItem(String(stored.value?.PLU ?? plu)), null)
  const form = useDraft(newStockItem())
  const wasArchived = ref(false)
  /** Items are saved whole: a save from an outdated copy would send the old quantity and cost back. */
  const isCurrent = computed(() => stored.isLoaded && !stored.failure)

  watch(
    () => stored.value,
    (record, earlier) => {
      if (!record) return
      wasArchived.value = isSet(record.archived) || isSet(record.Deleted)
      const edited = earlier && form.isChanged ? withMovedFigures(record) : null
      form.take(record)
      if (edited) form.draft = edited
    },
    { flush: 'sync' },
  )

  async function save(record: StockItemRecord) {
    await dispatch('addStockItem', record)
    commit('clearStock')
    form.take(record)
  }

  function withMovedFigures(record: StockItemRecord): StockItemRecord {
    const edited = { ...form.draft }
    for (const field of movedByStock) if (record[field] !== form.original[field]) edited[field] = record[field]
    return edited
  }

  return { stored, form, wasArchived, isCurrent, save }
}

async function readItem(plu: string): Promise<StockItemRecord> {
  const [record] = await Promise.all([dispatch('requireItem', plu), requireRates()])
  const item = forEditing(record, getters.getBaseCurrency.id)
  // Some services send the id as a text, which would pass for an unknown currency.
  const currency = getters.getStoreCurrencies.find(({ id }) => String(id) === String(item.currency))
  return { ...item, currency: currency?.id ?? item.currency }
}
