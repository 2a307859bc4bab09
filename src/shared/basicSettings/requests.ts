import { nullIfNotFound } from '@/core/failures/errorHandler'
import { findRecord, franchise } from '@/core/requests/http'
import { currentStore } from '@/core/storage/currentSession'
import type { StoreRecord } from '@/core/storage/records'
import { registrationDetails } from '@/store/session/root'
import { fetchStore } from '@/store/session/session'
import { dispatch } from '@/store/store'
import type { SettingsSources, SystemSettingRecord } from './basicSettings'

/** Fails when any source fails, since a save would overwrite what is missing. */
export async function readSettingsSources(database: string): Promise<SettingsSources> {
  const [registration, online, system, gateEntry] = await Promise.all([
    registrationDetails(database),
    dispatch('getOnlineSettings', database),
    findRecord<SystemSettingRecord>(franchise`systemsetting/${database}`),
    dispatch('checkGateEntrySetting', database),
  ])
  return { registration: registration || {}, online, system: system ?? {}, gateEntry }
}

/** The current store by the name that it has by now: head office may have renamed it since it was entered here. */
export async function readCurrentStore(): Promise<Pick<StoreRecord, 'StoreDB' | 'StoreName'>> {
  const { StoreDB, StoreName } = await currentStore()
  const registered = await fetchStore(StoreDB).catch(nullIfNotFound)
  return { StoreDB, StoreName: registered?.StoreName || StoreName }
}
