import type { EmployeeRecord } from '@/core/storage/records'
import { phrase } from '@/core/values/format'
import { isEmpty } from '@/core/values/shapes'

/**
 * The PIN alone says who signs in: whoever shares a colleague's could come in as them, with their rights. Those who were
 * deleted may come back with theirs.
 */
export function refuseTakenPin(
  pin: string | number | undefined,
  roster: EmployeeRecord[],
  { ownId, store = 'this store' }: { ownId?: number | string; store?: string } = {},
): void {
  if (isEmpty(pin)) return
  if (roster.some(({ id, password }) => String(password) === String(pin) && String(id) !== String(ownId)))
    throw new Error(phrase`Somebody at ${store} has this PIN already. Deleted employees keep theirs too.`)
}
