import { stored } from '@/core/storage/stored'
import { credentials } from '@/core/storage/credentials'
import { isRecord, readJson } from '@/core/values/shapes'
import { Storage } from '@/core/storage/storage'
import type { AccountSignIn } from '@/store/session/session'
import { getDeviceLogin } from './requests'

/** Accounts that can sign in by themselves: a record says who, the host's credential store holds the password. */

/** The account that signed in on this device last. */
export async function keptAccount(): Promise<AccountSignIn | null> {
  return (await credentialsOf(await Storage.getMobileUser())) ?? credentialsOf(stored.account.get())
}

/** The account that the server knows to be signed in on this device. */
export async function accountOfDevice(): Promise<AccountSignIn | null> {
  const deviceId = await Storage.getDeviceID()
  return deviceId ? findAccount(await getDeviceLogin(deviceId)) : null
}

/** Where the device's record may hide the account, in the order in which to look. */
const wrappings = [
  'payload',
  'originalPayload',
  'original_payload',
  'requestPayload',
  'request_payload',
  'loginPayload',
  'login_payload',
  'mobileUserPayload',
  'mobile_user_payload',
  'record',
  'records',
  'result',
  'results',
  'data',
]

/** Searches a reply, level by level, for a record that names an account whose password this device holds. */
export async function findAccount(reply: unknown): Promise<AccountSignIn | null> {
  const queue = [reply]
  const seen = new Set<unknown>()
  while (queue.length > 0) {
    const item = queue.shift()
    const found = await credentialsOf(item)
    if (found) return found
    if (typeof item === 'string') queue.push(readJson(item))
    if (typeof item !== 'object' || item === null || seen.has(item)) continue
    seen.add(item)
    const known = wrappings.map((key) => (item as Record<string, unknown>)[key])
    queue.push(
      ...[...known, ...Object.values(item)].filter((value) => typeof value === 'object' || typeof value === 'string'),
    )
  }
  return null
}

async function credentialsOf(value: unknown): Promise<AccountSignIn | null> {
  const record = asRecord(value)
  if (!record) return null
  const auth = asRecord(record.auth)
  for (const candidate of [record, asRecord(record.mobileUser), auth, asRecord(auth?.mobileUser)]) {
    const name = firstPresent([candidate], 'email', 'Email', 'username', 'Username')
    const email = name === undefined ? '' : String(name)
    const password = email ? await credentials.read(email) : null
    if (!password) continue
    const id = firstPresent([candidate, record], 'id', 'ID') as AccountSignIn['id']
    const deviceId = firstPresent([candidate, record], 'deviceId', 'deviceID') as string | undefined
    return { email, password, id, deviceId }
  }
  return null
}

function firstPresent(records: (Record<string, unknown> | null)[], ...names: string[]): unknown {
  const values = records.flatMap((record) => names.map((name) => record?.[name]))
  return values.find((value) => value !== undefined && value !== null && String(value).trim())
}

const asRecord = (value: unknown) => {
  const found = readJson(value)
  return isRecord(found) ? found : null
}
