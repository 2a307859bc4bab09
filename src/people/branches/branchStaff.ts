import { useLoad } from '@/core/kit/load'
import type { EmployeeRecord } from '@/core/storage/records'
import { stored } from '@/core/storage/stored'
import { isSet } from '@/core/values/flags'
import { readBranchUsers, type BranchUsersRecord } from '@/shared/branches/branchUsers'
import { mainCustomerId } from '@/shared/branches/headOffice'
import type { FranchiseUserRecord } from '../officeUsers/requests'

/**
 * The branches with their employees. The service asks every branch for them, so the list that this tab had last is shown
 * until the answer is there.
 */
export function useBranchUsers() {
  const kept = stored.branchUsers(mainCustomerId())
  return useLoad(async () => {
    const branches = await readBranchUsers()
    kept.write(branches)
    return branches
  }, kept.read<BranchUsersRecord[]>() ?? [])
}

export const isArchived = ({ archived }: EmployeeRecord) => isSet(archived)

export const fullName = ({ Name, Surname, Username }: EmployeeRecord) =>
  [Name, Surname].filter(Boolean).join(' ') || Username

/**
 * The employee's own account at head office. Employees are numbered per store and accounts apart from them, so the id
 * alone can name a stranger: the e-mail address must agree too. Throws the reason when there is no such account.
 */
export function officeAccountOf(employee: EmployeeRecord, accounts: FranchiseUserRecord[]): FranchiseUserRecord {
  const name = fullName(employee)
  const account = accounts.find(({ id }) => String(id) === String(employee.id))
  if (!account) throw new Error(`${name} has no head-office account.`)
  const address = plain(employee.Email)
  if (!address) throw new Error(`${name} has no e-mail address by which to recognise their head-office account.`)
  if (address !== plain(account.email))
    throw new Error(
      `The head-office account with the number of ${name} has another e-mail address. It may be somebody else's, so it can't be changed from here.`,
    )
  return account
}

const plain = (address: string | undefined) => (address ?? '').trim().toLowerCase()
