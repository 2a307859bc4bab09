import type { Current } from '@/core/kit/record/record'
import { backOffice, getList, post } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { readyToSave, type ShortcutKeyMap } from './keyMap'

/** The first of the store's maps; an empty one where it has none. */
export async function readKeyMap(): Promise<ShortcutKeyMap> {
  const [map] = await getList<ShortcutKeyMap>(backOffice`keys`, { query: { DB: await storeDB() }, orEmpty: true })
  return map ?? {}
}

export async function saveKeyMap(map: Current<ShortcutKeyMap>): Promise<void> {
  await post(backOffice`keys/update`, readyToSave(map), { query: { DB: await storeDB() } })
}
