import { onMounted, ref } from 'vue'
import { format } from 'date-fns'
import { storeDB } from '@/core/storage/currentSession'
import { toNumber } from '@/core/values/numbers'
import { get, onlineSales, tickets } from '@/core/requests/http'
import { useLoad, type Load } from '@/core/kit/load'
import { Storage } from '@/core/storage/storage'
import { dispatch, getters } from '@/store/store'
import { recall, remember, remembered } from './remembered'

export type Figure = Load<number | null>

export type StoreFigures = ReturnType<typeof useFigures>

/** The store's standing in six numbers. `null`: not known yet. */
export function useFigures() {
  const figures = {
    belowMin: figure('belowMin', async () => {
      await dispatch('countItemsBelowMin')
      return getters.getItemsBelowMin
    }),
    stockValue: figure('stockValue', async () => {
      await dispatch('getStockValue')
      return getters.getStockValue
    }),
    received: figure('received', async () => {
      await dispatch('countItemsRecentlyReceived')
      return getters.getItemsReceivedRecently
    }),
    tickets: figure('tickets', countOpenTickets),
    specials: figure('specials', countActiveSpecials),
    incoming: figure('incoming', countIncomingTransfers),
  }
  /** When the last of the figures arrived. */
  const lastUpdated = ref('')

  onMounted(() => {
    void recall<string>('lastUpdated').then((last) => (lastUpdated.value ||= last ?? ''))
    void update(Object.values(figures))
  })

  /** Specials are counted when the page opens; they change seldom. */
  function refresh() {
    const { specials: _seldom, ...others } = figures
    return update(Object.values(others))
  }

  async function update(list: Figure[]) {
    await Promise.all(
      list.map(async (one) => {
        if (await one.run()) noteTime()
      }),
    )
  }

  function noteTime() {
    lastUpdated.value = format(new Date(), 'MMM d, h:mm a')
    void remember('lastUpdated', lastUpdated.value)
  }

  return { figures, lastUpdated, refresh }
}

function figure(name: string, ask: () => Promise<number | string>): Figure {
  return remembered(
    useLoad<number | null>(async () => asFigure(await ask()), null, { immediate: false }),
    name,
  )
}

/** What can't be read as a number is no zero. */
function asFigure(reply: number | string): number {
  const value = toNumber(reply, NaN)
  if (Number.isNaN(value)) throw new Error('The service sent no figure.')
  return value
}

/** A ticket without a status is open. */
async function countOpenTickets(): Promise<number> {
  const list = await get<{ status?: string }[]>(tickets`ticket/store/${await Storage.getCurrentStoreID()}`)
  return asList(list).filter(({ status }) => String(status).toLowerCase() !== 'closed').length
}

async function countActiveSpecials(): Promise<number> {
  const address = onlineSales`specials/${await storeDB()}/getActiveSpecials`
  return asList(await get<unknown[]>(address, { query: { type: 'ALL' }, headers: { Accept: 'application/json' } }))
    .length
}

async function countIncomingTransfers(): Promise<number> {
  return asList(
    await dispatch('getIncomingTransfers', { proccessed: false, Archived: false, OrderBy: ['DateTime desc'] }),
  ).length
}

function asList<Row>(reply: Row[]): Row[] {
  if (!Array.isArray(reply)) throw new Error('The service sent no list.')
  return reply
}
