import { reportMessage } from '@/core/failures/errorReports'
import { throwErr } from '@/core/messages/messages'
import { isSet } from '@/core/values/flags'
import type { StoreRecord } from './records'
import { Storage } from './storage'

/** Database of the current store. Throws a readable message when no store is chosen. */
export async function storeDB(): Promise<string> {
  return (await currentStore()).StoreDB
}

/** The current store's whole record, for a request that names its id or its group. */
export async function currentStore(): Promise<StoreRecord> {
  const store = await Storage.getCurrentStore()
  if (!store?.StoreDB) throw new Error('No store is selected. Please choose a store and try again.')
  return store
}

/** User name of the signed-in employee, as writes record it. */
export async function actingUser(): Promise<string> {
  return (await Storage.getCurrentUser())?.Username ?? ''
}

/** Whoever was deleted from the employees while a form of theirs is open books and changes nothing any more. */
export async function refuseDeletedEmployee(): Promise<void> {
  const employee = await Storage.getCurrentUser()
  if (!employee) return
  const listed = (await Storage.getAllUsers())?.find(({ id }) => String(id) === String(employee.id))
  if (isSet(listed?.archived))
    throw new Error(`${employee.Username} was deleted from the employees, and can't save this.`)
}

/** The acting employee and the workstation's name, which many writes record. */
export async function signature(): Promise<{ user: string; pc: string }> {
  return { user: await actingUser(), pc: await Storage.getPCName() }
}

const signInAgain = 'Your session has expired. Please sign in again before continuing.'

/** The acting user's name for writes that must not go out without one. `context` names the operation in reports. */
export function requireSalesWriteUser(user: unknown, context = 'unknown'): string {
  const name = userName(user)
  if (name) return name
  try {
    reportMessage(`sales-write missing user at ${context}`, { sales_write_user: 'missing', context })
    void throwErr(signInAgain)
  } catch {
    // The write is refused even if showing the message fails.
  }
  throw Object.assign(new Error(signInAgain), { code: 'SALES_WRITE_USER_REQUIRED' })
}

function userName(user: unknown): string {
  if (typeof user === 'string') return user.trim()
  if (typeof user !== 'object' || user === null) return ''
  const record = user as Record<string, unknown>
  const name = record.Username ?? record.username ?? record.user ?? record.User
  return name ? String(name).trim() : ''
}
