import { quietly } from '@/core/failures/errorHandler'
import { isSet } from '@/core/values/flags'
import { dispatch, getters } from '@/store/store'

/** Fails when the signed-in employee was deleted since the form was opened: they book and change nothing any more. */
export async function stillEmployed(): Promise<void> {
  // Head office moves money with nobody signed in.
  if (!getters.getCurrentUser.id) return
  await quietly(dispatch('getAllUsers'))
  refuseDeleted()
}

/** The same for whoever has just read the roster. */
export function refuseDeleted(): void {
  const { id, Username } = getters.getCurrentUser
  const own = getters.getAllUsers.find((one) => String(one.id) === String(id))
  if (isSet(own?.archived)) throw new Error(`${Username} was deleted from the employees, and can't save this.`)
}
