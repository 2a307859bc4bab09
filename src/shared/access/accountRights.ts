import { showWarning } from '@/core/messages/messages'
import { backOffice, getList } from '@/core/requests/http'
import { Storage } from '@/core/storage/storage'

/** The names of the head-office permissions that the signed-in account holds, in capitals. */
export async function getAccountPermissions(): Promise<string[]> {
  const query = { email: (await Storage.getMobileUser())?.email }
  const granted = await getList<{ name: string }>(backOffice`api/franchise/get-signed-in`, { query })
  return granted.map(({ name }) => String(name).toUpperCase())
}

export const roleLacks = (permission: string) => `Your head-office role lacks the permission "${permission}".`

/** Asks the account's role, and tells whoever lacks the permission. */
export async function accountMay(permission: string): Promise<boolean> {
  if ((await getAccountPermissions()).includes(permission.toUpperCase())) return true
  showWarning(roleLacks(permission))
  return false
}
