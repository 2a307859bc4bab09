import { parsePosAuthResponse, posAuthLoginUrl, type PosAuthResult } from './posAuth'
import { stored } from '@/core/storage/stored'
import { serviceAddress } from '@/core/requests/addresses'
import { joined } from '@/core/requests/joined'
import { requireSalesWriteUser, storeDB } from '@/core/storage/currentSession'
import { forgetReportedUser, reportUser } from '@/core/failures/errorReports'
import { failedStatus, tellInPlace, orFailureNotice, titled } from '@/core/failures/errorHandler'
import { isSet } from '@/core/values/flags'
import {
  backOffice,
  del,
  franchise,
  franchiseLegacy,
  getList,
  onlineSales,
  post,
  put,
  tickets,
  writeCount,
} from '@/core/requests/http'
import type { Current } from '@/core/kit/record/record'
import type { EmployeeRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { goTo } from '@/core/navigation/router'
import { Storage } from '@/core/storage/storage'
import type { BookingName } from '@/core/requests/repeats'
import { refuseUnsendableText } from '@/core/requests/textCheck'
import { isEmpty } from '@/core/values/shapes'
import { persisted } from '@/store/persisted'
import { thenReadAgain } from '@/store/thenReadAgain'
import type { Context } from '@/store/store'

/** The result of checking a password: the service's verdict and the matching employee. It doesn't sign anybody in. */
export interface PasswordCheck extends Partial<PosAuthResult> {
  isValid: boolean
  /** HTTP status of a failed check. */
  status?: PosAuthResult['status']
  /** Why the service said nothing about the password, in a sentence. */
  failure?: string
  employee?: EmployeeRecord
}

export const newEmployeeName = (
  database: string,
  { Name, Surname, Email }: Pick<Partial<EmployeeRecord>, 'Name' | 'Surname' | 'Email'>,
): BookingName => [`New employee of ${database}`, Name, Surname, Email]

/** A head-office user as it is created and edited. */
export interface FranchiseUserRequest {
  roleId: number | string
  /** Left out to keep the old one. */
  password?: string
  group: string
  email: string
  franchise: true
  use2FA?: unknown
}

export interface TrellanSignUp {
  tpin: string
  storeDB: string
  email: string
  contact_number: string
  store_address: string
  storeName: string
  tpin_certificate?: File
  pacra_certificate?: File
  nrc?: File
  fileType?: string
  fileType2?: string
  fileType3?: string
}

interface State {
  allUsers: EmployeeRecord[]
  /** An empty record while nobody is signed in. */
  currentUser: Partial<EmployeeRecord>
}

const keepRoster = persisted(Storage.setAllUsers, Storage.getAllUsers)
const keepEmployee = persisted(Storage.setCurrentUser, Storage.getCurrentUser)

/** A sign-in needs the roster that entering the store has asked for a moment ago. One from before a write may be outdated. */
const readOnce = joined<EmployeeRecord[]>()

/** The store's employees, the one who is signed in, and the passwords and codes that prove it. */
export const userModule = defineModule({
  state: (): State => ({ allUsers: [], currentUser: {} }),

  getters: {
    getAllUsers: (state: State) => state.allUsers,
    getCurrentUser: (state: State) => state.currentUser,
  },

  mutations: {
    /** PINs stay in memory: the one form that sends a whole record back needs them. */
    setAllUsers: (state: State, roster?: EmployeeRecord[] | null) =>
      keepRoster(roster, (kept) => (state.allUsers = kept ?? [])),
    setCurrentUser(state: State, employee?: EmployeeRecord | null) {
      if (employee) reportUser(employee)
      keepEmployee(employee, (kept) => (state.currentUser = kept ?? {}))
    },
  },

  actions: {
    async getAllUsers({ commit }: Context<State>): Promise<void> {
      const database = await storeDB()
      const roster = await readOnce([database, writeCount()], () => rosterOf(database))
      if ((await Storage.getCurrentStoreDB()) === database) commit('setAllUsers', roster)
    },
    /** Signs the employee in, or with null leaves nobody signed in. Resolves once that is stored on the device. */
    async changeEmployee({ commit }: Context<State>, employee: EmployeeRecord | null): Promise<void> {
      await Storage.setCurrentUser(employee)
      commit('setCurrentUser', employee)
      if (!employee) forgetReportedUser()
    },
    async createEmployee(
      { dispatch }: Context<State>,
      { storeDB: chosen, ...record }: Partial<EmployeeRecord> & { storeDB?: string },
    ): Promise<void> {
      const database = chosen || (await storeDB())
      const isOwnStore = database === (await Storage.getCurrentStoreDB())
      const created = post(franchise`employee/${database}`, sendable(record, invalidEmployee), {
        books: newEmployeeName(database, record),
      })
      await thenReadAgain(created, async () => isOwnStore && dispatch('getAllUsers'))
    },
    async editEmployee({ dispatch }: Context<State>, record: Current<EmployeeRecord>): Promise<void> {
      const address = franchise`employee/${await storeDB()}/${record.id}`
      async function change() {
        await put(address, sendable(withoutUnknownPin(record), invalidEmployee))
        // The gate judges by the kept record: whoever changes their own group has its rights from now on.
        if (String((await Storage.getCurrentUser())?.id) === String(record.id)) await dispatch('changeEmployee', record)
      }
      await thenReadAgain(change(), () => dispatch('getAllUsers'))
    },
    async deleteEmployee({ dispatch }: Context<State>, id: number | string): Promise<void> {
      await thenReadAgain(del(franchise`employee/${await storeDB()}/${id}`), () => dispatch('getAllUsers'))
    },
    async createFranchiseEmployee(_: Context<State>, user: FranchiseUserRequest): Promise<void> {
      await post(backOffice`api/franchise`, sendable(user, invalidFranchiseUser), {
        books: 'New head-office user',
      })
    },
    /** `idn` is the user's id. */
    async FranchiseeditEmployee(
      _: Context<State>,
      { idn, ...user }: Current<FranchiseUserRequest> & { idn: number | string },
    ): Promise<void> {
      refuseUnsendableText(user, invalidFranchiseUser)
      await put(backOffice`api/franchise/${idn}`, user)
    },
    /** Archives the user. */
    async deleteFranchsieEmployee(_: Context<State>, id: number | string): Promise<void> {
      await put(backOffice`api/franchise/change-status/${id}`, undefined, { query: { archive: true } })
    },

    /**
     * Asks the store's sign-in service whose password this is. It signs nobody in: a code or a permission may still
     * be missing, and until the last check has passed a reload must lead back to the login.
     */
    async validateUser({ dispatch }: Context<State>, password: string | null): Promise<PasswordCheck | undefined> {
      const database = await Storage.getCurrentStoreDB()
      if (!database) {
        await goTo({ name: 'login' })
        return
      }
      try {
        const result = await checkPassword(database, password)
        if (!result.isValid) return { isValid: false }
        const employee = await findAtWork((roster) => findEmployee(roster, result), dispatch)
        return { ...result, employee }
      } catch (error) {
        return failedCheck(error)
      }
    },
    /** Only whether the password belongs to somebody of the store; nobody is signed in by it. */
    async validateUser2(_: Context<State>, password: string): Promise<PasswordCheck | undefined> {
      const database = await Storage.getCurrentStoreDB()
      if (!database) {
        await goTo({ name: 'login' })
        return
      }
      try {
        return { isValid: isSet((await askWhosePassword(database, password)).success) }
      } catch (error) {
        return failedCheck(error)
      }
    },
    /** The support staff's code: only when the service accepts it does the store open, as its "Admin". */
    async verifyOtp({ dispatch }: Context<State>, code: { otp: string }): Promise<void> {
      refuseUnsendableText(code, 'Invalid OTP data - contains non-UTF-8 characters')
      // No service takes a code twice, so whatever else is needed comes first.
      const admin = await findAtWork((roster) => roster.find(isSupportEntry), dispatch)
      if (!admin) throw new Error('This store has no support entry. Please sign in as an employee.')
      const reply = await post<{ success?: unknown; message?: string } | null>(tickets`support/verifyOTP`, code, {
        as: 'read',
        ownSuccess: true,
      })
      if (!isSet(reply?.success))
        throw new Error(reply?.message || 'The code was not accepted. Please check it and try again.')
      stored.isSupportCodePending.remove()
      await dispatch('changeEmployee', admin)
      await goTo({ name: 'stock' })
      await orFailureNotice(recordLogin(stored.supportName.get(), 'user-module.verifyOtp.recordLogin'))
    },

    async sendTrellanSignUpDetails(_: Context<State>, form: TrellanSignUp): Promise<void> {
      const send = async () => {
        refuseUnsendableText(form, 'Invalid signup details - contains non-UTF-8 characters')
        const parts = new FormData()
        for (const [name, value] of Object.entries(form))
          if (value !== undefined && value !== null) parts.append(name, value as string | File)
        await post(franchiseLegacy`email/sendTrellanSignUp`, parts, { books: `Partner account of ${form.storeDB}` })
      }
      await titled(send(), 'Trellan Signup')
    },
  },
})

const invalidEmployee = 'Invalid employee data - contains non-UTF-8 characters'
const invalidFranchiseUser = 'Invalid franchise employee data - contains non-UTF-8 characters'

/** The employees of any store. Only those of the current store are kept, by `getAllUsers`. */
export async function rosterOf(database: string): Promise<EmployeeRecord[]> {
  return (await getList<EmployeeRecord>(backOffice`users/${database}/getAll`)).map(withEmployeeId)
}

/** Looks among those who still work in the store. A roster that lacks the employee is outdated or gone, and is read again. */
export async function findAtWork(
  find: (roster: EmployeeRecord[]) => EmployeeRecord | undefined,
  dispatch: Context<State>['dispatch'],
): Promise<EmployeeRecord | undefined> {
  const look = async () => find(((await Storage.getAllUsers()) ?? []).filter(({ archived }) => !isSet(archived)))
  const known = await look()
  if (known) return known
  await dispatch('getAllUsers')
  return look()
}

export async function checkPassword(database: string, password: string | null): Promise<PosAuthResult> {
  return parsePosAuthResponse(await askWhosePassword(database, password))
}

interface PasswordReply {
  success: unknown
  empId?: number | string
  username?: string
  type?: string
}

/** The statuses with which the service refuses a password. Any other, such as 404 or 429, says nothing about it. */
const wrongPasswordStatuses = [400, 401, 403]

/** The sign-in service's verdict on a password. Fails when there is none, so that no outage reads as a wrong password. */
export async function askWhosePassword(database: string, password: string | null): Promise<PasswordReply> {
  const address = posAuthLoginUrl(serviceAddress('franchiseTomcatApi'), database)
  try {
    const given = { password: password ?? null }
    const reply = await post<PasswordReply | null>(address, given, { as: 'read', ownSuccess: true })
    if (reply?.success === undefined) throw new Error('The sign-in service gave no usable answer. Please try again.')
    return reply
  } catch (error) {
    if (wrongPasswordStatuses.includes(failedStatus(error) ?? 0)) return { success: false }
    throw error
  }
}

/**
 * Finds the employee that a reply or a link names: the one with that id, else the first with that user name whatever its
 * letter case. Two people may share a name.
 */
export function findEmployee(
  roster: EmployeeRecord[],
  { empId, username }: { empId?: unknown; username?: unknown },
): EmployeeRecord | undefined {
  const same = (one: unknown, other: unknown) =>
    !isEmpty(one) && !isEmpty(other) && String(one).toLowerCase() === String(other).toLowerCase()
  return roster.find(({ id }) => same(id, empId)) ?? roster.find(({ Username }) => same(Username, username))
}

/** The employee's record as the store has it by now: a colleague may have given them another group since they signed in. */
export const asListed = (employee: EmployeeRecord, roster: EmployeeRecord[]) =>
  inRoster(roster, employee.id) ?? employee

export const inRoster = (roster: EmployeeRecord[], employeeId: unknown) =>
  roster.find(({ id }) => String(id) === String(employeeId))

/** Some lists name an employee's id `UserID`. */
export function withEmployeeId(employee: EmployeeRecord): EmployeeRecord {
  return !isEmpty(employee.id) || !employee.UserID ? employee : { ...employee, id: employee.UserID }
}

/** The entry through which the maker's support staff come in, after a check of their own. */
export const isSupportEntry = ({ Username, Type }: EmployeeRecord) => Username === 'Admin' && Type === 'admin'

/** Tells the server who came into the back office on this machine. */
export async function recordLogin(user: unknown, context: string): Promise<void> {
  const record = {
    username: requireSalesWriteUser(user, context),
    platform: 'ZoduzoDevaVureze',
    pc: await Storage.getPCName(),
  }
  refuseUnsendableText(record, 'Invalid login payload - contains non-UTF-8 characters')
  await post(onlineSales`supervisorOverrides/${await storeDB()}/recordLogin`, record, { as: 'note' })
}

function sendable<Employee extends { use2FA?: unknown }>(record: Employee, refusal: string): Employee {
  const body = 'use2FA' in record ? { ...record, use2FA: isSet(record.use2FA) } : record
  refuseUnsendableText(body, refusal)
  return body
}

/** After a reload the PINs are not known: sent empty, they would take the employee's PIN away. */
function withoutUnknownPin(record: EmployeeRecord): EmployeeRecord {
  const isUnknown = ([name, value]: [string, unknown]) => name.toLowerCase() === 'password' && isEmpty(value)
  return Object.fromEntries(Object.entries(record).filter((field) => !isUnknown(field))) as unknown as EmployeeRecord
}

function failedCheck(error: unknown): PasswordCheck {
  return { isValid: false, status: failedStatus(error), failure: tellInPlace(error) }
}
