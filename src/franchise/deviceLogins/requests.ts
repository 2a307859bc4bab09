/*
 * Fetches device logins for a filter, with `queryOf` shaping the query and `recordsIn` reducing
 * the reply to plain records.
 */
import { backOffice, get } from '@/core/requests/http'
import { queryOf, recordsIn, type DeviceLoginFilter, type DeviceLoginRecord } from './deviceLogins'

export async function readDeviceLogins(filter: DeviceLoginFilter): Promise<DeviceLoginRecord[]> {
  const address = backOffice`mobileUser/device-login/records`
  return recordsIn(await get(address, { query: queryOf(filter), expect: 'listOrRecord', orEmpty: true }))
}
