import { isRecord, readJson } from '@/core/values/shapes'

type Fields = Record<string, unknown>

/** The names that versions of the service give to each field, the preferred one first. */
const spellings = {
  deviceId: ['deviceId', 'device_id'],
  status: ['status', 'loginStatus'],
  email: ['email'],
  loggedInAt: ['loggedInAt', 'logged_in_at', 'loggedIn', 'logged_in'],
  loggedOutAt: ['loggedOutAt', 'logged_out_at', 'loggedOut', 'logged_out'],
  statusDate: ['statusDate', 'status_date'],
  createdAt: ['createdAt', 'created_at'],
}
const payloadNames = ['payload', 'originalPayload', 'original_payload', 'requestPayload', 'loginPayload']

export type DeviceLoginRecord = Record<keyof typeof spellings, string>

export interface DeviceLoginFilter {
  deviceId: string
  status: '' | 'LOGGED_IN' | 'LOGGED_OUT'
  from: string
  to: string
  limit: number | ''
}

/** The limit always goes out, from 1 to 1000; the other filters only when they are set. */
export function queryOf({ limit, ...filters }: DeviceLoginFilter) {
  return {
    limit: limit === '' ? 100 : Math.min(Math.max(limit, 1), 1000),
    ...Object.fromEntries(Object.entries(filters).filter(([, value]) => value)),
  }
}

export function recordsIn(reply: unknown): DeviceLoginRecord[] {
  const lists = isRecord(reply) ? [reply.records, reply.data] : []
  return ([reply, ...lists].find(Array.isArray) ?? []).filter(isRecord).map(readRecord)
}

/** Nothing else of a record is kept: its payload is the sign-in as it was sent, and may hold the password. */
function readRecord(fields: Fields): DeviceLoginRecord {
  const entries = Object.entries(spellings).map(([name, names]) => [name, String(firstOf(fields, names) ?? '')])
  const record = Object.fromEntries(entries) as DeviceLoginRecord
  const payload = payloadOf(fields)
  record.deviceId ||= String(firstOf(payload, ['deviceId', 'deviceID']) ?? '')
  record.email ||= String(payload.email ?? '')
  return record
}

function payloadOf(fields: Fields): Fields {
  const payload = readJson(firstOf(fields, payloadNames))
  return isRecord(payload) ? payload : {}
}

const firstOf = (fields: Fields, names: string[]) =>
  names.map((name) => fields[name]).find((value) => (value ?? '') !== '')
