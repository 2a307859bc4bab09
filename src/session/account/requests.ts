/*
 * Holds the requests behind signing in again and resetting passwords. The employee's two calls go
 * to the current store's database, which is awaited first because it is part of their paths.
 */
import { generateUUID } from '@/core/values/ids'
import { backOffice, franchiseLegacy, get, post } from '@/core/requests/http'
import { refuseUnsendableText } from '@/core/requests/textCheck'
import { storeDB } from '@/core/storage/currentSession'

/** What the server has recorded about the last sign-in on a device. Its shape differs from server to server. */
export function getDeviceLogin(deviceId: string): Promise<unknown> {
  // The id goes out under both spellings of its name.
  return get(backOffice`mobileUser/device-login/logged-in`, { query: { deviceId, deviceID: deviceId }, timeout: 8000 })
}

export async function requestAccountReset(email: string): Promise<void> {
  await post(franchiseLegacy`email-reset-password`, { email })
}

export async function requestEmployeeReset(email: string): Promise<void> {
  // Checked before the request is built, so a refused address sends nothing.
  refuseUnsendableText({ email }, 'Invalid email - contains non-UTF-8 characters')
  await post(backOffice`auth/${await storeDB()}`, { localid: generateUUID(), email })
}

export async function setEmployeePassword(otp: string, newPassword: string): Promise<void> {
  await post(backOffice`auth/${await storeDB()}/processResetPassword`, { localid: generateUUID(), otp, newPassword })
}
