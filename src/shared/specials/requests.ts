import { franchise, getList } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import type { SpecialRecord } from '@/store/stockWork/specials'

/** Every archived special, or every other one, whenever it runs. */
export async function readAllSpecials(archive: boolean): Promise<SpecialRecord[]> {
  return getList(franchise`specials/`, { query: { DB: await storeDB(), archive } })
}
