import { isGranted } from '@/store/session/securities'
import { getters } from '@/store/store'

/** Whether the employee may give an entry another date than now. Nobody is asked to authorise it. */
export function canBackDate(): boolean {
  return isGranted(getters.getOwnSecurityGroup?.allowBackDatingEntries)
}
