import { nullIfNotFound } from '@/core/failures/errorHandler'
import { joined } from '@/core/requests/joined'
import { markRaw } from 'vue'
import { get, post, subscription, type sapAdapter } from '@/core/requests/http'
import { Storage } from '@/core/storage/storage'
import type { Context } from '@/store/store'

/** An item or customer as an ERP system lists it: the adapters name its fields in several ways. */
export type ErpRecord = Record<string, unknown>

/** What tells one ERP system from another. */
interface ErpSystem {
  /** The system's name in console messages. */
  name: string
  registration: 'checkSapRegistration' | 'checkSageRegistration'
  adapter: ErpAdapter
  /** The system's word for account customers. */
  customers: 'debtors' | 'customers'
  /** Fields that may hold a record's code, best first. */
  customerCode: string[]
  itemCode: string[]
  /** Brings the customers into one form before they are held. */
  readCustomers?: (records: ErpRecord[]) => ErpRecord[]
}

export interface ErpState {
  apiKey: string | null
  customers: ErpRecord[]
  customersFetchedAt: number | null
  items: ErpRecord[]
  itemsFetchedAt: number | null
}

/** How long a fetched list serves without asking again. */
const freshness = 300_000

/** The menu, a screen and its tab ask at the same moment, and two systems may have one registration. */
const lookUpOnce = joined<string | null>()

/**
 * The parts of a store module that is the line to one ERP system: the store's adapter key, found by a registration
 * lookup and held in memory only, and short-lived lists of what the system knows. A request that fails leaves
 * what is held as it was.
 */
export function erpSystem({
  name,
  registration,
  adapter,
  customers,
  customerCode,
  itemCode,
  readCustomers = (records) => records,
}: ErpSystem) {
  function setCustomers(state: ErpState, records: ErpRecord[]): void {
    state.customers = markRaw(readCustomers(records))
    state.customersFetchedAt = Date.now()
  }
  function setItems(state: ErpState, records: ErpRecord[]): void {
    state.items = markRaw(records)
    state.itemsFetchedAt = Date.now()
  }
  const clearCustomers = (state: ErpState) => void Object.assign(state, { customers: [], customersFetchedAt: null })
  const clearItems = (state: ErpState) => void Object.assign(state, { items: [], itemsFetchedAt: null })

  /** The cached lists belong to the previous key, so they are dropped when the key changes. */
  function setKey(state: ErpState, key: string | null): void {
    if (key !== state.apiKey) {
      clearCustomers(state)
      clearItems(state)
    }
    state.apiKey = key
  }

  const listOnce = joined<ErpRecord[]>()

  /** Asks for the current store's key, unless another database is named. Null says that the store isn't registered. */
  async function fetchKey({ state }: Context<ErpState>, database?: string): Promise<string | null> {
    const asked = database ?? (await Storage.getCurrentStoreDB())
    const key = await lookUpOnce([registration, asked], () => registeredKey(registration, asked))
    // A key that arrives after a change of store is dropped: it would open the previous company's data.
    if (!database && asked !== (await Storage.getCurrentStoreDB())) return null
    setKey(state, key)
    return key
  }

  async function fetchList(
    state: ErpState,
    list: ErpList,
    query: object | undefined,
    take: typeof setItems,
  ): Promise<ErpRecord[]> {
    const key = state.apiKey
    if (!key) {
      console.warn(`Cannot fetch adapter ${list}: ${name} not integrated`)
      return []
    }
    const records = await listOnce([list, key, query], () => adapter.list(list, key, query))
    if (state.apiKey === key) take(state, records)
    return records
  }

  const fetchCustomers = async ({ state }: Context<ErpState>, query?: object): Promise<ErpRecord[]> =>
    fetchList(state, customers, query, setCustomers)
  const fetchItems = async ({ state }: Context<ErpState>, query?: object): Promise<ErpRecord[]> =>
    fetchList(state, 'items', query, setItems)

  return {
    state: (): ErpState => ({ apiKey: null, customers: [], customersFetchedAt: null, items: [], itemsFetchedAt: null }),

    apiKey: (state: ErpState) => state.apiKey,
    isIntegrated: (state: ErpState) => Boolean(state.apiKey),
    customers: (state: ErpState) => state.customers,
    customersByCode: (state: ErpState) => byCode(state.customers, customerCode),
    items: (state: ErpState) => state.items,
    itemsByCode: (state: ErpState) => byCode(state.items, itemCode),

    setKey,
    setCustomers,
    setItems,
    clearCustomers,
    clearItems,

    fetchKey,
    fetchCustomers,
    fetchCustomersIfNeeded: async (context: Context<ErpState>, query?: object): Promise<ErpRecord[]> =>
      isStale(context.state.customersFetchedAt) ? fetchCustomers(context, query) : context.state.customers,
    fetchItems,
    fetchItemsIfNeeded: async (context: Context<ErpState>, query?: object): Promise<ErpRecord[]> =>
      isStale(context.state.itemsFetchedAt) ? fetchItems(context, query) : context.state.items,
    async clearLists({ state }: Context<ErpState>): Promise<void> {
      clearCustomers(state)
      clearItems(state)
    },
  }
}

type ErpList = 'items' | 'debtors' | 'customers'
export type ErpAdapter = ReturnType<typeof erpAdapter>

/** The requests that every adapter answers. The key stands for the store: none of them names a database. */
export function erpAdapter(service: typeof sapAdapter) {
  return {
    async list(list: ErpList, key: string, query?: object): Promise<ErpRecord[]> {
      const reply = await get<ErpRecord[] | ErpRecord | null>(service`${list}`, {
        query,
        headers: { 'X-Api-Key': key },
        expect: 'listOrRecord',
        orEmpty: true,
      })
      const records = Array.isArray(reply) ? reply : reply?.[list]
      return Array.isArray(records) ? records : []
    },
    async sync(resource: string, key: string, request: object): Promise<AdapterSyncResult> {
      return post(service`sync/${resource}`, request, { headers: { 'X-Api-Key': key } })
    },
  }
}

/** How a synchronisation went; the adapters name the counts in two ways. */
export interface AdapterSyncResult {
  processed?: number
  totalCount?: number
  saved?: number
  successCount?: number
  failed?: number
  failedCount?: number
  details?: { count?: number; processed?: number; saved?: number; successCount?: number }[]
}

/** The value of the first of these fields that isn't empty. */
export function firstFilled(record: ErpRecord, fields: string[]): unknown {
  return fields.map((field) => record[field]).find(Boolean)
}

async function registeredKey(registration: ErpSystem['registration'], database: string | null): Promise<string | null> {
  const reply = await get<{ apikey?: string; apiKey?: string } | null>(
    subscription`integrations/${registration}/${database}`,
  ).catch(nullIfNotFound)
  return reply?.apikey || reply?.apiKey || null
}

const isStale = (fetchedAt: number | null) => fetchedAt === null || Date.now() - fetchedAt > freshness

function byCode(records: ErpRecord[], fields: string[]): Record<string, ErpRecord> {
  const coded = records.map((record) => [firstFilled(record, fields), record] as const)
  return Object.fromEntries(coded.filter(([code]) => code))
}
