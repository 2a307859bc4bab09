import type { EmployeeRecord } from '@/core/storage/records'
import { isSet } from '@/core/values/flags'

/** The PIN alone says who signs in: whoever shares a colleague's could come in as them, with their rights. */
export function refuseTakenPin(pin: string, roster: EmployeeRecord[], ownId?: number | string): void {
  const isTaken = roster.some(
    ({ id, password, archived }) => String(password) === pin && String(id) !== String(ownId) && !isSet(archived),
  )
  if (isTaken) throw new Error('Somebody at this store has this PIN already. Please choose another one.')
}
