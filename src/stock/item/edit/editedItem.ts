import { computed, nextTick, ref, watch } from 'vue'
import { useDraft, useLoad, type Load } from '@/core/kit/load'
import { isSet } from '@/core/values/flags'
import { requireRates } from '@/shared/tax/rates'
import { forEditing, newStockItem, type StockItemRecord } from '@/store/catalogue/stockItem'
import { commit, dispatch, getters } from '@/store/store'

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
      // Whoever has archived it here may go on.
      const isNews = wasArchived.value || !isSet(form.original.archived)
      wasArchived.value = isNews && (isSet(record.archived) || isSet(record.Deleted))
      if (earlier) form.renew(record)
      else form.take(record)
    },
    { flush: 'sync' },
  )

  /**
   * Before a save: the item may have stayed open while the till sold it and others changed it. Ends when the prices have
   * been counted with what was read.
   */
  async function readAgain() {
    stored.value = await readItem(String(stored.value!.PLU))
    await nextTick()
  }

  async function save(record: StockItemRecord) {
    await dispatch('addStockItem', record)
    commit('clearStock')
    form.take(record)
  }

  return { stored, form, wasArchived, isCurrent, readAgain, save }
}

async function readItem(plu: string): Promise<StockItemRecord> {
  const [record] = await Promise.all([dispatch('requireItem', plu), requireRates()])
  const item = forEditing(record, getters.getBaseCurrency.id)
  // Some services send the id as a text, which would pass for an unknown currency.
  const currency = getters.getStoreCurrencies.find(({ id }) => String(id) === String(item.currency))
  return { ...item, currency: currency?.id ?? item.currency }
}
