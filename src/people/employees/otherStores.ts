import { quietly } from '@/core/failures/errorHandler'
import { ToastService } from '@/core/messages/toasts'
import { storeDB } from '@/core/storage/currentSession'
import type { EmployeeRecord } from '@/core/storage/records'
import { shortList } from '@/core/values/shortList'
import { isSameName } from '@/shared/accounts/createdBefore'
import { readBranchUsers } from '@/shared/branches/branchUsers'
import { getters } from '@/store/store'
import { fullName, isArchived } from '../branches/branchStaff'

/** The names of the other stores where an employee works too, in the group that is named if one is. */
export async function otherStoresOf(employee: EmployeeRecord, group?: string): Promise<string[]> {
  const [branches, ownStore] = await Promise.all([readBranchUsers(), storeDB()])
  const isMeant = (one: EmployeeRecord) =>
    !isArchived(one) && isSamePerson(one, employee) && (!group || isSameName(one.Type, group))
  return branches
    .filter(({ StoreDB, users }) => StoreDB !== ownStore && users.some(isMeant))
    .map(({ StoreName }) => StoreName)
}

/** Each store has its own record of an employee: a right that the new group lacks would go on holding at the others. */
export async function tellFormerGroup(employee: EmployeeRecord, before: EmployeeRecord): Promise<void> {
  const group = before.Type
  if (!group || employee.Type === group || getters.getAllStores.length < 2) return
  // The others know the employee as they were, whatever was corrected with the group.
  const others = await quietly(otherStoresOf(before, group))
  if (!others?.length) return
  const places = shortList(others).join(', ')
  ToastService.warning(
    `${fullName(employee)} is still in the group ${group} at ${places}, until changed there too.`,
    'Changed in this store only',
    { duration: 10_000 },
  )
}

/** Ids count per store, and a surname may have been changed in one of them only. */
const isSamePerson = (one: EmployeeRecord, other: EmployeeRecord) =>
  isSameName(one.Name, other.Name) &&
  (['Surname', 'Email', 'Cell'] as const).some((field) => isSameName(one[field], other[field]))
