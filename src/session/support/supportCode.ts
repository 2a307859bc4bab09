import { storeDB } from '@/core/storage/currentSession'
import { post, tickets } from '@/core/requests/http'

export interface SupportMember {
  id: number | string
  username: string
}

/** Sends the support person a code for the current store. */
export async function requestSupportCode(userID: number | string): Promise<void> {
  await post(tickets`support/requestOTP`, { userID, storeDB: await storeDB() }, { as: 'read' })
}
