/*
 * Asks the server whether a device's version will do and, if not, lets support be called out. The
 * status from the check is also the input of the ticket, which quotes both of its versions. The
 * two calls are independent otherwise: the check takes the store's database in its query, the
 * ticket in its header.
 */
import { backOffice, post } from '@/core/requests/http'
import { isSet } from '@/core/values/flags'
import { sendTicket } from '@/core/failures/support/supportTicket'
import { databaseHeader } from '@/core/values/base64'
import type { StoreRecord } from '@/core/storage/records'

export const appName = 'Tessora Core'

export interface DeviceVersion {
  device: string
  app: string
  version: string
}

/** How this device's version stands to what its store asks for. */
export interface DeviceVersionStatus {
  device: string
  app: string
  currentVersion: string
  latestVersion: string
  needsUpdate: boolean
}

/**
 * Every field may be missing, and `checkDeviceVersion` fills the gaps.
 */
type Reply = Partial<Record<'device' | 'app' | 'current_version' | 'latest_version', string>> & {
  needs_update?: unknown
}

/** Reports the version that a device runs; the store's server says whether it may go on. */
export async function checkDeviceVersion(
  storeDB: string,
  { device, app, version }: DeviceVersion,
): Promise<DeviceVersionStatus> {
  // Both checks run before the request, and empty texts fail them as well as missing ones.
  if (!storeDB) throw new Error('checkDeviceVersion: storeDB is required')
  if (!device || !app || !version) throw new Error('checkDeviceVersion: device, app, version are all required')
  const reply =
    (await post<Reply | null>(
      backOffice`check-device-version`,
      { device, app, version },
      { query: { DB: storeDB }, timeout: 10_000, as: 'read' },
    )) ?? {}
  // Empty or missing texts fall back to what the device reported, so a bare reply to version 1.2
  // gives 1.2 as both current and latest. Whether an update is needed comes from the server's flag
  // alone; the versions are not compared.
  return {
    device: reply.device || device,
    app: reply.app || app,
    currentVersion: reply.current_version || version,
    latestVersion: reply.latest_version || version,
    needsUpdate: isSet(reply.needs_update),
  }
}

export interface UpdateContact {
  customerContact: string
  contactName: string
  contactPosition: string
}

/** Opens a ticket that asks support to come and update a device. */
export async function requestDeviceUpdate(
  { StoreDB, StoreName }: Pick<StoreRecord, 'StoreDB' | 'StoreName'>,
  { device, app, currentVersion, latestVersion }: DeviceVersionStatus,
  contact: UpdateContact,
): Promise<void> {
  // A database name of nothing but blanks is refused here, before a ticket is made up. The name is
  // trimmed again for the header.
  if (!StoreDB.trim()) throw new Error('Could not identify your store. Please close this dialog and try again.')
  const ticket = {
    type: 'calloutRequest',
    title: `Update request — ${device} (${app}) v${currentVersion}`,
    platform: 'Tessora Core',
    description: `Device ${device} runs ${app} v${currentVersion}; store latest is v${latestVersion}. Store: ${StoreName || StoreDB}. Requested via user login screen.`,
    allStores: false,
    ...contact,
  }
  await sendTicket(ticket, databaseHeader(StoreDB.trim()))
}
