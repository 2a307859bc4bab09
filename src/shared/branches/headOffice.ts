import { Storage } from '@/core/storage/storage'
import { stored } from '@/core/storage/stored'
import { getters } from '@/store/store'

/** The head-office customer whose branches the account sees. Throws when it isn't known. */
export function mainCustomerId(): number | string {
  const id = getters.getMainCustomerID || stored.mainCustomerID.get()
  if (!id) throw new Error('Missing main customer id')
  return id
}

/** Code of the franchise group, which the account's first store names. Throws when there is none. */
export async function franchiseGroup(): Promise<string> {
  const kept = await Storage.getAllStores().catch(() => null)
  const group = kept?.[0]?.Group || getters.getAllStores[0]?.Group
  if (!group) throw new Error('Franchise group is not available. Log in again and retry.')
  return String(group)
}
