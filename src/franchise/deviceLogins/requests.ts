import { backOffice, get } from '@/core/requests/http'
import { queryOf, recordsIn, type DeviceLoginFilter, type DeviceLoginRecord } from './deviceLogins'

export async function readDeviceLogins(filter: DeviceLoginFilter): Promise<DeviceLoginRecord[]> {
  return recordsIn(await get(backOffice`mobileUser/device-login/records`, { query: queryOf(filter) }))
}
