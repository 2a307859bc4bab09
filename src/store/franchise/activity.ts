import { storeDB } from '@/core/storage/currentSession'
import { backOffice, franchise, getList } from '@/core/requests/http'
import type { StoreRecord } from '@/core/storage/records'
import { period } from '@/core/values/period'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import type { Context } from '@/store/store'

export interface StoreMessage {
  id?: number | string
  platform: string
  message: string
  /** The store it is for. */
  database: string
  createdAt: string
  username: string
  /** A picture in Base64. */
  image?: string
  url?: string
  read: unknown
}

/** The customer numbers of the stores asked about; the current store when there are none. */
export interface MessageFilter {
  limit?: number | ''
  currentStore?: (number | string)[] | number | string
  username?: string
  /** The store that is asked about, where it isn't the current one. */
  store?: StoreRecord
  [field: string]: unknown
}

export interface LoginRecord {
  PC: string
  User: string
  Date: string
  EndTime: string | null
  EndMethod: string | null
  Location: string
}

/** What went on in the store during the shared period: messages from the maker and head office, and who signed in where. */
export const activityModule = defineModule({
  state: () => ({}),

  actions: {
    async getMeesages(_: Context<object>, { store: named, ...filter }: MessageFilter): Promise<StoreMessage[]> {
      const store = named ?? (await Storage.getCurrentStore())
      const query = {
        ...period.range,
        ...filter,
        currentStore: filter.currentStore?.toString() ? filter.currentStore : store?.CustomerID,
        database: store?.StoreDB,
        group: store?.Group,
      }
      return getList(franchise`messages`, { query })
    },
    async getLoginStats(_: Context<object>, filter: { limit: number | ''; user: string }): Promise<LoginRecord[]> {
      return getList(backOffice`users/${await storeDB()}/logins`, {
        query: { ...period.range, ...filter },
        orEmpty: true,
      })
    },
  },
})
