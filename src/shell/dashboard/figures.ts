import { ref } from 'vue'
import { lightFormat } from 'date-fns'
import { monthAndDay } from '@/core/values/dates'
import { toNumber } from '@/core/values/numbers'
import { useLoad, type Load } from '@/core/kit/load'
import { dispatch, getters } from '@/store/store'
import { recall, remember, remembered } from './remembered'
import { countActiveSpecials, countOpenTickets } from './requests'

export type Figure = Load<number | null>

export type StoreFigures = ReturnType<typeof useFigures>

/** The store's standing in six numbers. `null`: not known yet. */
export function useFigures() {
  /** When the last of the figures arrived. */
  const lastUpdated = ref(recall<string>('lastUpdated') ?? '')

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

  // Before the page is drawn, so that they are ahead of what else it asks.
  void update(Object.values(figures))

  /** Specials are counted when the page opens; they change seldom. */
  function refresh() {
    const { specials: _seldom, ...others } = figures
    return update(Object.values(others))
  }

  async function update(list: Figure[]) {
    await Promise.all(list.map((one) => one.run()))
  }

  function figure(name: string, ask: () => Promise<number | string>): Figure {
    async function work() {
      const value = asFigure(await ask())
      noteTime()
      return value
    }
    return remembered(useLoad<number | null>(work, null, { immediate: false }), name)
  }

  function noteTime() {
    lastUpdated.value = `${monthAndDay(new Date())}, ${lightFormat(new Date(), 'h:mm a')}`
    remember('lastUpdated', lastUpdated.value)
  }

  return { figures, lastUpdated, refresh }
}

/** What can't be read as a number is no zero. */
function asFigure(reply: number | string): number {
  const value = toNumber(reply, NaN)
  if (Number.isNaN(value)) throw new Error('The service sent no figure.')
  return value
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
