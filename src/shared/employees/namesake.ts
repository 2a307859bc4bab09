import type { EmployeeRecord } from '@/core/storage/records'
import { isSet } from '@/core/values/flags'
import { phrase } from '@/core/values/format'
import { isSameName } from '../accounts/createdBefore'

/** Says who goes by that user name already: cash-ups, floats and messages know people by it alone. */
export function namesakeHint(name: string | undefined, roster: EmployeeRecord[], ownId?: number | string) {
  const namesake = roster.find(
    ({ id, Username, archived }) => isSameName(Username, name) && !isSet(archived) && String(id) !== String(ownId),
  )
  return (
    namesake &&
    phrase`${namesake.Name} ${namesake.Surname} goes by that name. Cash-ups tell them apart if you add an initial.`
  )
}
