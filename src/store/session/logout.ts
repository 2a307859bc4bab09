import { attempt } from '@/core/failures/attempt'
import { forgetReportedUser } from '@/core/failures/errorReports'
import { messageOf } from '@/core/failures/messageOf'
import { serviceAddress } from '@/core/requests/addresses'
import { backOffice, onlineSales, post, put, refuseLateAnswers } from '@/core/requests/http'
import { credentials } from '@/core/storage/credentials'
import { removePreference } from '@/core/storage/preferences'
import { Storage } from '@/core/storage/storage'
import { clearStored, stored } from '@/core/storage/stored'
import { sessionKeys } from '@/core/storage/tabSession'

/** How long a logout waits for the server before it goes ahead without it. Milliseconds. */
const timeout = 4000

/** Who leaves, read before anything is cleared; null when there is nobody, or no store, to record. */
export async function whoLeaves(otherName?: 'Username') {
  const [database, employee, pc] = await Promise.all([
    Storage.getCurrentStoreDB(),
    Storage.getCurrentUser(),
    Storage.getPCName(),
  ])
  const username = stored.supportName.get() || employee?.Name || (otherName && employee?.[otherName])
  if (!database || !username) return null
  const departure = { username, platform: 'ZoduzoDevaVureze', pc }
  return {
    // Nobody waits for it: a dead server must not hold who wants to leave.
    record: () =>
      void post(onlineSales`supervisorOverrides/${database}/recordLogout`, departure, { timeout, as: 'note' }).catch(
        (error) => console.warn('recordLogout failed (non-blocking):', messageOf(error)),
      ),
  }
}

/** Records on the server that the employee left. The callers clear the employee. */
export async function logout(): Promise<void> {
  // Support staff leave the app to read their code: nobody has signed in yet, and their name must stay.
  if (!(await Storage.getCurrentUser().catch(() => null))) return
  await attempt('Error during logout', async () => (await whoLeaves())?.record())
  forgetReportedUser()
  stored.supportName.remove()
}

/** Logs the account out. Every step runs even if another fails; the device keeps its id and its printers. */
export async function clearForLogout(): Promise<void> {
  const deviceId = await Storage.getDeviceID()
  const step = (name: string, work: () => unknown) => attempt(`[Storage.clearForLogout] ${name}`, work)
  await step('device logout record failed', async () => {
    if (serviceAddress('backOfficeTomcatApi') && deviceId)
      await put(backOffice`mobileUser/device-login/logout`, undefined, { query: { deviceId }, timeout, as: 'note' })
  })
  refuseLateAnswers()
  await step('password not removed', () => credentials.remove())
  await step('session keys not removed', () => Promise.all(sessionKeys.map(removePreference)))
  await step('kept replies not removed', async () => {
    if ('caches' in window) await Promise.all(['service-replies', 'images'].map((name) => caches.delete(name)))
  })
  await step('page storage not cleared', clearStored)
  await step('device id not kept', () => Storage.setDeviceID(deviceId))
  await step('shell storage not cleared', () => window.shellBridge?.hardwareInvoke?.('app:clearStorage'))
}
