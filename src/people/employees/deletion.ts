import { quietly } from '@/core/failures/errorHandler'
import { storeDB } from '@/core/storage/currentSession'
import type { EmployeeRecord } from '@/core/storage/records'
import { phrase } from '@/core/values/format'
import { shortList } from '@/core/values/shortList'
import { isSameName } from '@/shared/accounts/createdBefore'
import { readBranchUsers } from '@/shared/branches/branchUsers'
import { getters } from '@/store/store'
import { fullName, isArchived } from '../branches/branchStaff'
import { untilUnarchived } from '../common/archive'

/** For the question before employees are deleted. Each store has its own, so their PINs go on opening the others. */
export async function deletionWarning(employee: EmployeeRecord): Promise<string> {
  const name = fullName(employee)
  if (getters.getAllStores.length < 2) return untilUnarchived(name)
  const warning = untilUnarchived(phrase`${name} at ${getters.getCurrentStore?.StoreName}`)
  const others = await quietly(otherStoresOf(employee))
  if (!others) return `${warning}\n${name} may still sign in at other stores: each of them deletes its own employees.`
  if (!others.length) return warning
  return `${warning}\n${name} can still sign in at ${shortList(others).join(', ')}, until deleted there too.`
}

async function otherStoresOf(employee: EmployeeRecord): Promise<string[]> {
  const [branches, ownStore] = await Promise.all([readBranchUsers(), storeDB()])
  return branches
    .filter(({ StoreDB }) => StoreDB !== ownStore)
    .filter(({ users }) => users.some((one) => !isArchived(one) && isSamePerson(one, employee)))
    .map(({ StoreName }) => StoreName)
}

/** Ids count per store, and a surname may have been changed in one of them only. */
const isSamePerson = (one: EmployeeRecord, other: EmployeeRecord) =>
  isSameName(one.Name, other.Name) &&
  (['Surname', 'Email', 'Cell'] as const).some((field) => isSameName(one[field], other[field]))
