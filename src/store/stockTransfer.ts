import { franchise, get } from '@/core/http'
import { isRecord } from '@/core/flags'
import type { StoreRecord } from '@/core/records'
import { defineModule } from '@/core/registry'
import { Storage } from '@/core/storage'
import type { Context } from './store'

interface State {
  allStores: StoreRecord[]
}

/** Stock on its way from one store of the franchise group to another. */
export const stockTransferModule = defineModule({
  state: (): State => ({ allStores: [] }),

  getters: {
    /** The stores of the current store's franchise group. */
    getStores: (state: State) => state.allStores,
  },

  mutations: {
    /** Runs beside the root module's handler of this name, which keeps the list; without one, the kept list comes back. */
    setAllStores(state: State, stores?: StoreRecord[] | null) {
      if (stores) state.allStores = stores
      else void keptStores().then((kept) => (state.allStores = kept))
    },
  },

  actions: {
    async getAllStores({ commit }: Context<State>): Promise<StoreRecord[]> {
      const current = await Storage.getCurrentStore()
      if (!current) throw new Error('No store is selected. Open Back Office from a store session and try again.')
      const group = current.Group || (await completeStore(current, commit)).Group
      if (!group) throw new Error('Missing store group. Please select a store and try again.')
      const reply = await get<StoreRecord[]>(franchise`stores/getByGroup`, { query: { group } })
      const stores = Array.isArray(reply) ? reply.sort(byName) : []
      commit('setAllStores', stores)
      return stores
    },
  },
})

const byName = (one: StoreRecord, other: StoreRecord) => (one.StoreName ?? '').localeCompare(other.StoreName ?? '')

async function keptStores(): Promise<StoreRecord[]> {
  const current = await Storage.getCurrentStore()
  return (await Storage.getAllStores()) ?? (current ? [current] : [])
}

/** Sessions that older links opened hold a store without its franchise group. */
async function completeStore(store: StoreRecord, commit: Context<State>['commit']): Promise<StoreRecord> {
  if (!store.StoreDB) return store
  try {
    const found = await get<Partial<StoreRecord>>(franchise`stores/getByDb`, { query: { storeDB: store.StoreDB }, timeout: 8000 })
    if (!isRecord(found) || !found.Group) return store
    const completed = { ...store, ...found } as StoreRecord
    completed.mainCustomerID ||= completed.CustomerID
    await Storage.setCurrentStore(completed)
    commit('setCurrentStore', completed)
    return completed
  } catch (error) {
    console.warn('[stock-transfer/getAllStores] getByDb Group hydrate failed:', error instanceof Error ? error.message : error)
    return store
  }
}
