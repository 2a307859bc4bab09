import { actingUser, storeDB } from '@/core/storage/currentSession'
import { franchise, getList, put } from '@/core/requests/http'
import { period } from '@/core/values/period'
import { defineModule } from '@/store/registry'
import type { Context } from '@/store/store'

/** The cash that an employee starts a till with. */
export interface FloatAssignmentRecord {
  id: number
  user: string
  PC: string
  date: string
  Authorisedby: string
  float: number
}

export interface FloatFilter {
  user?: string | null
  pc?: string | null
  assignedBy?: string | null
}

/** Floats handed to the tills. */
export const floatModule = defineModule({
  state: () => ({}),

  actions: {
    async searchFloat(_: Context<object>, filter: FloatFilter): Promise<FloatAssignmentRecord[]> {
      return getList(franchise`float/${await storeDB()}/search`, { query: { ...filter, ...period.range } })
    },
    /** The employee who corrects the amount is recorded as having authorised it. */
    async updateFloat(_: Context<object>, change: { id: number; Float: number }): Promise<void> {
      await put(franchise`float/${await storeDB()}`, { ...change, Authorisedby: await actingUser() })
    },
  },
})
