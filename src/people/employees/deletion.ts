/*
 * Words the warning before an employee is deleted. It starts from the sentence about unarchiving
 * and adds what is known of the employee's other stores, which it asks for only when the user has
 * more than one store.
 */
import { quietly } from '@/core/failures/errorHandler'
import type { EmployeeRecord } from '@/core/storage/records'
import { phrase } from '@/core/values/format'
import { shortList } from '@/core/values/shortList'
import { getters } from '@/store/store'
import { fullName } from '../branches/branchStaff'
import { untilUnarchived } from '../common/archive'
import { otherStoresOf } from './otherStores'

/** For the question before employees are deleted. Each store has its own, so their PINs go on opening the others. */
export async function deletionWarning(employee: EmployeeRecord): Promise<string> {
  const name = fullName(employee)
  if (getters.getAllStores.length < 2) return untilUnarchived(name)
  const warning = untilUnarchived(phrase`${name} at ${getters.getCurrentStore?.StoreName}`)
  const others = await quietly(otherStoresOf(employee))
  // No answer differs from an empty list: after a failure the warning stays cautious instead of
  // implying that there are no other stores.
  if (!others) return `${warning}\n${name} may still sign in at other stores: each of them deletes its own employees.`
  if (!others.length) return warning
  return `${warning}\n${name} can still sign in at ${shortList(others).join(', ')}, until deleted there too.`
}
