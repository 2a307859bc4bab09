import { franchise, get, getList, paymentGateway } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import type { SpecialRecord } from '@/store/stockWork/specials'

/** Every archived special, or every other one, whenever it runs. */
export async function readAllSpecials(archive: boolean): Promise<SpecialRecord[]> {
  return getList(franchise`specials/`, { query: { DB: await storeDB(), archive } })
}

export async function fetchLogo(): Promise<unknown> {
  return get(paymentGateway`settings/${await storeDB()}/getLogo`)
}
