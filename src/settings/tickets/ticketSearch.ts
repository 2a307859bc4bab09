import { computed, reactive, ref, type Ref } from 'vue'
import type { ListColumn } from '@/core/kit/list/listColumns'
import { useLoad } from '@/core/kit/load'
import type { TicketRecord } from '@/store/settings/tickets'
import { searchTickets, type TicketFilter } from './requests'

export const ticketTabs = ['open', 'closed'] as const
type Tab = (typeof ticketTabs)[number]

/** What the store's and the head office's list have in common: the filter, the two tabs and the tickets found. */
export function useTicketSearch(tab: Ref<Tab> = ref('open')) {
  const filter = reactive<TicketFilter>({ limit: 50, allStores: true })
  const load = useLoad(async (of: Tab) => ({ of, rows: await searchTickets(of === 'closed', filter) }), null, {
    ofPeriod: true,
  })
  const isClosed = computed(() => tab.value === 'closed')
  /** Until the other tab's tickets have come, those of the tab that was left must not pass for them. */
  const rows = computed(() => (load.value?.of === tab.value ? load.value.rows : []))

  const columns: ListColumn<TicketRecord>[] = [
    { key: 'title', label: 'Title', isName: true },
    {
      key: 'store',
      label: 'Store',
      text: ({ store }) => store || (isClosed.value ? 'All' : 'No Store Specified'),
      card: { label: 'Store:' },
    },
    {
      key: 'status',
      label: 'Status',
      isChip: true,
      tone: () => (isClosed.value ? 'good' : 'warning'),
      card: { place: 'head' },
    },
  ]

  function run(of = tab.value) {
    tab.value = of
    return load.run(of)
  }
  return reactive({ filter, load, tab, isClosed, rows, columns, run })
}

export type TicketSearch = ReturnType<typeof useTicketSearch>
