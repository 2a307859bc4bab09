import { stored } from '@/core/storage/stored'
import type { Destination } from '@/core/navigation/destination'
import { credentials } from '@/core/storage/credentials'
import { quietly, tellFailure } from '@/core/failures/errorHandler'
import { handOver } from '@/core/navigation/links/handover'
import { forgetLinkedRecord } from '@/core/storage/linkedRecord'
import { showSuccess } from '@/core/messages/messages'
import type { PosAuthResult } from '@/store/session/posAuth'
import type { EmployeeRecord } from '@/core/storage/records'
import { goTo } from '@/core/navigation/router'
import { unlessStopped } from '@/core/navigation/waiting/holding'
import { Storage } from '@/core/storage/storage'
import { dispatch } from '@/store/store'
import { asListed, isSupportEntry, recordLogin, type PasswordCheck } from '@/store/session/users'
import { askPermission, findGroup, keptStaff } from '@/store/session/securities'
import { storeDB } from '@/core/storage/currentSession'

/**
 * The way of an employee into a store, the same from every screen that takes a PIN: password, code where one is asked,
 * permission. Nobody is signed in before the last of them has passed.
 */

export interface Way {
  /** Where the sign-in ends. */
  to: Destination
  /** Names the screen in the report of a sign-in without a user name. */
  context: string
  /** The server must know of the sign-in before the screen opens. */
  isRecordedFirst?: boolean
  /** A sign-in with a code leads to the same screen; others then end on the dashboard. */
  isSameAfterCode?: boolean
}

/** With it the code screen can send another code. It lives in memory only, for it holds the password. */
export interface EmployeeOtpHandoff {
  password: string
  employee: EmployeeRecord
}

type CodeRequest = Pick<
  PosAuthResult,
  | 'sessionId'
  | 'loginAttemptId'
  | 'twoFactorMethod'
  | 'twoFactorDestination'
  | 'twoFactorExpiresInSeconds'
  | 'email'
  | 'sessionExpiresAt'
>

/** The pending second factor. A phone drops the page while its user looks up the code, which still counts after the reload. */
export interface EmployeeOtpSession extends CodeRequest {
  /** Ids count per store. */
  database: string
  employeeId: EmployeeRecord['id']
  to?: Destination
}

/** Answers why the employee isn't let in; an empty text when the sign-in went on. */
export async function signInEmployee(password: string, way: Way): Promise<string> {
  await dispatch('changeEmployee', null)
  // Somebody else may have changed the rights since the store was entered.
  const rights = Promise.all([quietly(dispatch('getAllSecurities')), quietly(dispatch('getAllUsers'))])
  const check = await dispatch('validateUser', password)
  if (!check) return ''
  if (!check.isValid) return check.failure ?? 'Incorrect Password'
  if (!check.employee) return 'User not found.'
  await rights
  if (isSupportEntry(check.employee)) return goOn({ name: 'verifySupportLogin' })
  if (!check.requires2FA) return completeSignIn(check.employee, way)
  if (!check.loginAttemptId)
    return 'OTP could not be initiated. Missing loginAttemptId from posAuth. Please log in again.'
  const { employee } = check
  const to = way.isSameAfterCode ? way.to : undefined
  const email = check.email ?? employee.Email ?? null
  keepOtpSession({ ...otpSessionOf(check), email, database: await storeDB(), employeeId: employee.id, to })
  handOver('EmployeeOtp', { password, employee } satisfies EmployeeOtpHandoff)
  return goOn({ name: 'EmployeeOtp' })
}

/** The last check, after which the employee is signed in. */
export async function completeSignIn(employee: EmployeeRecord, { to, context, isRecordedFirst }: Way): Promise<string> {
  // Groups that can't be loaded fail here with their reason; the gate would only refuse.
  if (!findGroup(await Storage.getAllSecurities(), employee.Type)) await dispatch('getAllSecurities')
  if (!(await askPermission('Boffice', employee, keptStaff))) return 'Permission denied.'
  forgetSupportSignIn()
  if (isRecordedFirst) await unlessStopped(recordLogin(employee, context))
  await dispatch('changeEmployee', asListed(employee, (await keptStaff()).roster))
  showSuccess('Logged In Successfully')
  await goTo(to)
  if (!isRecordedFirst) recordLogin(employee, context).catch(tellFailure)
  forgetLinkedRecord()
  void quietly(credentials.removeHandOff())
  void quietly(dispatch('resolveCurrentStore', await storeDB()))
  void quietly(dispatch('checkSmartInvoicing'))
  return ''
}

export function otpSessionOf(check: PasswordCheck): CodeRequest {
  const {
    sessionId = null,
    loginAttemptId = null,
    twoFactorMethod = null,
    twoFactorDestination = null,
    twoFactorExpiresInSeconds = null,
    email = null,
    sessionExpiresAt = null,
  } = check
  return {
    sessionId,
    loginAttemptId,
    twoFactorMethod,
    twoFactorDestination,
    twoFactorExpiresInSeconds,
    email,
    sessionExpiresAt,
  }
}

export function keepOtpSession(session: EmployeeOtpSession | null): void {
  if (session) stored.employeeCodeSession.set(JSON.stringify(session))
  else stored.employeeCodeSession.remove()
}

async function goOn(location: Destination): Promise<string> {
  await goTo(location)
  return ''
}

/** A support sign-in that was begun and left would lend its name to the next employee's records, and hold up their screens. */
function forgetSupportSignIn(): void {
  for (const value of [stored.supportName, stored.supportId, stored.isSupportCodePending]) value.remove()
}
