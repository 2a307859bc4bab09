/*
 * Reads and changes the store groups of a franchise and the stores that belong to them. The lists
 * and the creation of a group first ask `franchiseGroup` for the current store's franchise, so
 * they fail before any request is sent when no store with a group is selected. Changes return
 * nothing and no list is kept here, so a screen has to fetch its list again after a change.
 */
import type { Current } from '@/core/kit/record/record'
import { storeDB } from '@/core/storage/currentSession'
import { del, franchise, get, getList, post, put, storeGroups } from '@/core/requests/http'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import type { Context } from '@/store/store'

export type PriceLevel = 'Retail' | 'Cost' | 'Price_1' | 'Price_2' | 'Price_3' | 'Price_4' | 'Price_5'

/** A named group of stores within the franchise. */
export interface StoreGroupRecord {
  id: number
  franchise_group_name: string
  send_at: PriceLevel
  main_group: boolean
  price_control: boolean
  invoice: boolean
  reg_group?: string
}

export interface StoreGroupMember {
  id: number
  store_id: number
  StoreName: string
  /** The account that the store has with the current one, when it is invoiced. */
  debtor_code: string | null
  group_id: number
}

export interface UngroupedStore {
  store_id: number
  store_name: string
  StoreName: string
}

/** The groups that the stores of a franchise form, each with its own transfer prices. */
export const storeGroupsModule = defineModule({
  state: () => ({}),

  actions: {
    async getStoreGroups(_: Context<object>): Promise<StoreGroupRecord[]> {
      return getList(storeGroups`Franchise/getAll/${await franchiseGroup()}`, { orEmpty: true })
    },
    async getUngroupedStores(_: Context<object>): Promise<UngroupedStore[]> {
      return getList(storeGroups`Franchise/getUnGrouped/${await franchiseGroup()}`, { orEmpty: true })
    },
    async getStoresByGroup(_: Context<object>, name: string): Promise<StoreGroupMember[]> {
      return getList(storeGroups`Franchise/getByStoreGroup/${await franchiseGroup()}/${name}`, { orEmpty: true })
    },
    async createFranchiseGroup(_: Context<object>, group: Omit<StoreGroupRecord, 'id'>): Promise<void> {
      const books = `New store group ${group.franchise_group_name}`
      // `reg_group` follows the spread, so the current franchise wins over whatever the caller's
      // group holds there.
      await post(storeGroups`Franchise/Group`, { ...group, reg_group: await franchiseGroup() }, { books })
    },
    async updateStoreGroup(_: Context<object>, group: Current<StoreGroupRecord>): Promise<void> {
      // Awaited first: if saving fails, the action rejects here and the stores aren't asked to
      // apply anything.
      await put(storeGroups`Franchise/Group/${group.id}`, group)
      // The stores apply the change in the background; this action doesn't wait for them.
      get(franchise`franchise_settings/${await storeDB()}/auditFranchiseSettings`, { as: 'note' }).catch(
        () => undefined,
      )
    },
    async addStoreToFranchiseGroup(
      _: Context<object>,
      member: { store_id: number; group_id: number; debtor_code?: string },
    ): Promise<void> {
      await post(storeGroups`Franchise/Store`, member, { books: membershipName(member) })
    },
    async removeStoreFromFranchiseGroup(_: Context<object>, id: number): Promise<void> {
      await del(storeGroups`Franchise/Store/${id}`)
    },
  },
})

/**
 * Store 12 and group 3 give "Store 12 in group 3". It is exported so that other code can arrive at
 * the same words for a membership.
 */
export const membershipName = ({ store_id, group_id }: { store_id: number; group_id: number }) =>
  `Store ${store_id} in group ${group_id}`

async function franchiseGroup(): Promise<string> {
  const group = (await Storage.getCurrentStore())?.Group
  // An empty group is refused like a missing one, since it would leave a gap in the addresses
  // built from it.
  if (!group) throw new Error('Missing store group. Please select a store.')
  return group
}
