import { isEmpty, isRecord } from '@/core/values/shapes'
import { isSet, isTrue } from '@/core/values/flags'
import type { Address } from '@/core/requests/http'

/** What the employee sign-in service says about a password, whatever form its reply takes. */
export interface PosAuthResult {
  isValid: boolean
  /** A one-time code must follow. Without a `loginAttemptId` it can't, and the sign-in ends. */
  requires2FA: boolean
  sessionId: string | null
  sessionExpiresAt: string | number | null
  email: string | null
  username: string | null
  name: string | null
  /** The `id` of the employee's record. */
  empId: string | number | null
  loginAttemptId: string | null
  /** The channel the code went out on, and where it went, masked by the server. */
  twoFactorMethod: string | null
  twoFactorDestination: string | null
  twoFactorExpiresInSeconds: number | null
  status: string | number | null
}

/** Takes {password}; read the reply with `parsePosAuthResponse`. */
export const posAuthLoginUrl = (base: unknown, database: unknown) => posAuthUrl(base, database, 'login')

/** Takes {loginAttemptId, otp}. */
export const posAuthVerifyOtpUrl = (base: unknown, database: unknown) => posAuthUrl(base, database, 'verify-otp')

export function parsePosAuthResponse(reply: unknown): PosAuthResult {
  const sent = isRecord(reply) && isTrue(reply.success) ? reply : null
  const given = <Value = string>(...names: string[]) =>
    (names.map((name) => sent?.[name]).find(Boolean) ?? null) as Value | null
  return {
    isValid: sent !== null,
    requires2FA: isSet(sent?.requires2FA),
    sessionId: given('sessionId'),
    sessionExpiresAt: given<string | number>('sessionExpiresAt'),
    email: given('email'),
    username: given('username'),
    name: given('name'),
    empId: (sent?.empId ?? null) as string | number | null,
    loginAttemptId: typeof sent?.loginAttemptId === 'string' ? sent.loginAttemptId.trim() || null : null,
    twoFactorMethod: given('twoFactorMethod', 'channel'),
    twoFactorDestination: given('twoFactorDestination', 'maskedDestination'),
    twoFactorExpiresInSeconds: finite(sent?.twoFactorExpiresInSeconds ?? sent?.expiresInSeconds),
    status: given<string | number>('status'),
  }
}

function posAuthUrl(base: unknown, database: unknown, call: string): Address {
  const address = typeof base === 'string' ? base : ''
  const segment = encodeURIComponent(String(database ?? '').trim())
  return `${address.endsWith('/') ? address : `${address}/`}posAuth/${segment}/${call}` as Address
}

function finite(value: unknown): number | null {
  if (isEmpty(value)) return null
  const number = Number(value)
  return Number.isFinite(number) ? number : null
}
