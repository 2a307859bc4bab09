import { computed, reactive, ref, watch, type Ref } from 'vue'
import { useLoad } from '@/core/kit/load'
import { dispatch } from '@/store/store'
import { caseLinksOf, type CaseQuantities } from './quickLink'

export type CaseLinks = ReturnType<typeof useCaseLinks>

/** How the selected items are packed in a source store. It follows the selection, and keeps the quantities typed. */
export function useCaseLinks(itemIds: Ref<string[]>) {
  const source = ref('')
  const quantities = ref<CaseQuantities>({})

  const load = useLoad(
    async (sourceStoreDb: string, itemPlaus: string[]) => ({
      source: sourceStoreDb,
      rows:
        sourceStoreDb && itemPlaus.length
          ? await dispatch('templatesModule/fetchCaseLinks', { sourceStoreDb, itemPlaus })
          : [],
    }),
    { source: '', rows: [] },
  )
  watch([source, itemIds], () => load.run(source.value, itemIds.value))
  watch(source, () => (quantities.value = {}))

  const links = computed(() =>
    caseLinksOf(load.value.source === source.value ? load.value.rows : [], itemIds.value, quantities.value),
  )
  /** Until then a link would go out without the cases that were asked for. */
  const isKnown = computed(() => !source.value || (!load.isBusy && !load.failure))

  return reactive({ source, quantities, load, links, isKnown })
}
