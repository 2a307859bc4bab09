import type { Ref } from 'vue'
import { isMeant, type Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { showSuccess } from '@/core/messages/messages'
import { mayBeBooked } from '@/core/requests/repeats'
import { storeDB } from '@/core/storage/currentSession'
import type { EmployeeRecord } from '@/core/storage/records'
import { isSet } from '@/core/values/flags'
import { phrase } from '@/core/values/format'
import { asSecond, isSameName } from '@/shared/accounts/createdBefore'
import { keepChanges } from '@/shared/keptWork/keptChanges'
import { refuseTakenPin } from '@/shared/employees/pin'
import { newEmployeeName, rosterOf } from '@/store/session/users'
import { dispatch } from '@/store/store'
import { missingGroup } from '../branchSecurity/missingGroup'
import { readBranchGroups } from '../branchSecurity/requests'

export const longestUsername = 19
/** With its blanks, "+260 977 555 666" is longer. */
const longestCell = 15

/** What the stores where somebody is to work must take. */
type Person = Pick<EmployeeRecord, 'Name' | 'Surname' | 'Password'> & { Type?: string | null }

/** What is typed into the form that creates an employee. */
export interface NewEmployee {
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

/** Keeps a half-typed employee should the page be dropped, but for the PIN. */
export function keepEmployee(name: string, entry: Ref<NewEmployee>) {
  return keepChanges({
    name,
    changes() {
      const { Password: _Password, confirmedPin: _confirmedPin, ...employee } = entry.value
      return employee.Name || employee.Email || employee.Cell ? { employee } : null
    },
    goOn: ({ employee }) => Object.assign(entry.value, employee),
  })
}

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

/** Creates the employee in the store of that database, else in the current one. Answers false where the user thinks again. */
export async function hire(entry: NewEmployee, chosen?: string): Promise<boolean> {
  const database = chosen ?? (await storeDB())
  if (!(await isMeant(await hiredBefore(entry, database)))) return false
  await createEmployee(entry, database)
  return true
}

/** What speaks against creating the employee in the store of that database, and in the others of the franchise if asked for. */
export async function hiredBefore(entry: NewEmployee, database: string): Promise<Doubt | undefined> {
  if (await mayBeBooked(newEmployeeName(database, entry))) return undefined
  const here = await worksAt({ StoreDB: database }, entry)
  return here || !entry.isFranchise ? here : outOfPlace(entry, database)
}

/** Whoever is created in every store of the franchise needs the same in each: a PIN of their own, and their group. */
export async function outOfPlace(entry: Person, database: string): Promise<Doubt | undefined> {
  const stores = (await quietly(readBranchGroups())) ?? []
  const others = stores.filter(({ StoreDB }) => StoreDB !== database)
  const known = await Promise.all(others.map((store) => worksAt(store, entry)))
  return known.find(Boolean) ?? missingGroup(phrase`${entry.Name} ${entry.Surname}`, entry.Type, stores, 'Create')
}

/**
 * For whoever comes to a store, created there or sent by another: somebody of the same name who works there. First names
 * alone repeat, and whoever was deleted may come back. Throws when somebody else there has the PIN.
 */
export async function worksAt(
  { StoreDB, StoreName }: { StoreDB: string; StoreName?: string },
  { Name, Surname, Password }: Person,
): Promise<Doubt | undefined> {
  const isNamesake = (one: EmployeeRecord) => isSameName(one.Name, Name) && isSameName(one.Surname, Surname)
  const roster = (await quietly(rosterOf(StoreDB))) ?? []
  const known = roster.find((one) => isNamesake(one) && !isSet(one.archived))
  const others = roster.filter((one) => !isNamesake(one))
  refuseTakenPin(Password, others, { store: StoreName })
  if (!known) return undefined
  const place = StoreName ? ` at ${StoreName}` : ''
  return asSecond(
    phrase`${known.Name} ${known.Surname} is an employee${place} already.\nThere would be two of that name.`,
  )
}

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
