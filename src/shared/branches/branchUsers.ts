import { franchise, getList } from '@/core/requests/http'
import type { EmployeeRecord } from '@/core/storage/records'
import { withoutPin } from '@/core/storage/storage'
import { readStore } from '@/core/storage/storeRecords'
import { withEmployeeId } from '@/store/session/users'
import { mainCustomerId } from './headOffice'

/** A branch with its employees. Their ids count per branch: the same id elsewhere is somebody else. */
export interface BranchUsersRecord {
  id: number | string
  StoreName: string
  StoreDB: string
  users: EmployeeRecord[]
}

/** Every branch of the group with its employees, archived ones too. Their PINs get no further than this. */
export async function readBranchUsers(): Promise<BranchUsersRecord[]> {
  const rows = await getList<{ id: number | string; users?: unknown }>(franchise`franchise/users/${mainCustomerId()}`, {
    orEmpty: true,
  })
  return rows.map(readStore).map(({ id, StoreName, StoreDB, users }) => ({
    id,
    StoreName,
    StoreDB,
    users: Array.isArray(users) ? (users as EmployeeRecord[]).map(withEmployeeId).map(withoutPin) : [],
  }))
}
