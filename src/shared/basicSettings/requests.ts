import { findRecord, franchise } from '@/core/requests/http'
import { registrationDetails } from '@/store/session/root'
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
