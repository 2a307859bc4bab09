import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { showSuccess } from '@/core/messages/messages'
import { mayBeBooked } from '@/core/requests/repeats'
import { storeDB } from '@/core/storage/currentSession'
import type { EmployeeRecord } from '@/core/storage/records'
import { isSet } from '@/core/values/flags'
import { phrase } from '@/core/values/format'
import { asSecond, isSameName } from '@/shared/accounts/createdBefore'
import { refuseTakenPin } from '@/shared/employees/pin'
import { rosterOf } from '@/store/session/users'
import { dispatch } from '@/store/store'
import { missingGroup } from '../branchSecurity/missingGroup'
import { readBranchGroups } from '../branchSecurity/requests'

export const longestUsername = 19
/** With its blanks, "+260 977 555 666" is longer. */
const longestCell = 15

/** What is typed into the form that creates an employee. */
export interface NewEmployee {
  Username: string
  Password: string
  confirmedPin: string
  Type: string | null
  Name: string
  Surname: string
  Email: string
  Cell: string
  isFranchise: boolean
  use2FA: boolean
  two_factor_method: NonNullable<EmployeeRecord['two_factor_method']>
}

export const blankEmployee = (): NewEmployee => ({
  Username: '',
  Password: '',
  confirmedPin: '',
  Type: null,
  Name: '',
  Surname: '',
  Email: '',
  Cell: '',
  isFranchise: false,
  use2FA: false,
  two_factor_method: 'NONE',
})

/** What keeps the entry from being saved. The user name is always the first name. */
export function employeeProblem(entry: NewEmployee): string | undefined {
  if (entry.Name.length > longestUsername) return 'Username must be less than 20 characters (spaces included).'
  if (entry.Password !== entry.confirmedPin) return 'Passwords do not match'
  if (!entry.Email) return 'Email is required'
  if (!entry.Cell) return 'Cell number is required'
  if (entry.use2FA && entry.two_factor_method === 'NONE') return 'Please select a 2FA method (EMAIL or WHATSAPP).'
  if (!entry.Type) return 'Please choose a security group'
  return undefined
}

/**
 * Somebody of the same name in the store of that database, else in the current one. First names alone repeat. Whoever was
 * deleted may be hired anew. Throws when somebody else there has the PIN.
 */
export async function hiredBefore(entry: NewEmployee, chosen?: string): Promise<Doubt | undefined> {
  const { Name, Surname, Password, isFranchise } = entry
  const database = chosen ?? (await storeDB())
  if (await mayBeBooked(`New employee of ${database}`)) return undefined
  const roster = (await quietly(rosterOf(database))) ?? []
  const known = roster.find(
    (one) => !isSet(one.archived) && isSameName(one.Name, Name) && isSameName(one.Surname, Surname),
  )
  if (known)
    return asSecond(
      phrase`${known.Name} ${known.Surname} is an employee already.\nA second one would have another PIN.`,
    )
  refuseTakenPin(Password, roster)
  return isFranchise ? outOfPlace(entry) : undefined
}

/** Whoever is created in every store of the franchise needs the same in each: a PIN of their own, and their group. */
async function outOfPlace({ Name, Surname, Password, Type }: NewEmployee): Promise<Doubt | undefined> {
  const stores = (await quietly(readBranchGroups())) ?? []
  await Promise.all(
    stores.map(async ({ StoreDB, StoreName }) =>
      refuseTakenPin(Password, (await quietly(rosterOf(StoreDB))) ?? [], { store: StoreName }),
    ),
  )
  return missingGroup(`${Name} ${Surname}`, Type, stores, 'Create')
}

/** Creates the employee in the store of that database, else in the current one. */
export async function createEmployee(entry: NewEmployee, storeDB?: string): Promise<void> {
  const { confirmedPin: _confirmedPin, Type, ...record } = entry
  const Cell = entry.Cell.length > longestCell ? entry.Cell.replaceAll(' ', '') : entry.Cell
  const usesWhatsApp = entry.use2FA && entry.two_factor_method === 'WHATSAPP'
  await dispatch('createEmployee', {
    ...record,
    Username: entry.Name,
    Type: Type ?? '',
    Cell,
    ...(usesWhatsApp && { whatsapp: Cell }),
    storeDB,
  })
  showSuccess('Employee Created Successfully')
}
