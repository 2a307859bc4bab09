/*
 * Brings an archived employee of the current store back by setting the archived flag to false.
 */
import { backOffice, put } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'

export async function unarchiveEmployee(id: number | string): Promise<void> {
  await put(backOffice`users/${await storeDB()}/change-status`, undefined, { query: { id, archived: false } })
}
