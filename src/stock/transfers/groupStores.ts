import { computed } from 'vue'
import { quietly } from '@/core/failures/errorHandler'
import { showError } from '@/core/messages/messages'
import type { StoreRecord } from '@/core/storage/records'
import { dispatch, getters } from '@/store/store'

/** A store's `CustomerID`, which arrives as a number or as text. */
export type StoreID = StoreRecord['CustomerID']

export const heldStores = computed(() =>
  (getters.getStores.length ? getters.getStores : getters.getAllStores).filter(Boolean),
)

/** The stores that stock can go to or come from. */
export const peerStores = computed(() =>
  heldStores.value.filter((store) => !hasID(store, getters.getCurrentStore?.CustomerID)),
)

/** The id itself stands for a store that isn't known. */
export const storeName = (id: StoreID) => heldStore(id)?.StoreName || String(id ?? '')

/** The session may hold only the account's own stores. A screen that misses one loads the group, once. */
export function useGroupStores() {
  let loading: Promise<unknown> | undefined

  async function findStore(id: StoreID): Promise<StoreRecord | undefined> {
    if (!heldStore(id)) {
      loading ??= quietly(dispatch('getAllStores'))
      if (!(await loading)) loading = undefined
    }
    return heldStore(id)
  }

  /** Hands the rows on at once; the names of their stores follow. */
  function withStoreNames<Row>(rows: Row[], idOf: (row: Row) => StoreID): Row[] {
    const missing = rows.map(idOf).find((id) => !heldStore(id))
    if (missing !== undefined) void findStore(missing)
    return rows
  }

  /** The printed record lies in the receiving store's database. */
  async function printRecord(documentNumber: string | number, receiverID: StoreID): Promise<void> {
    const StoreDB = (await findStore(receiverID))?.StoreDB
    if (StoreDB) await dispatch('printTransfer', { id: documentNumber, StoreDB })
    else showError('Store not found. Cannot generate transfer record.')
  }

  return { findStore, withStoreNames, printRecord }
}

const heldStore = (id: StoreID) => heldStores.value.find((store) => hasID(store, id))
const hasID = ({ CustomerID }: StoreRecord, id: StoreID | undefined) => String(CustomerID) === String(id)
