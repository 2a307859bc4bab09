import type { PermissionKey } from './permissionKeys'
import type { Current } from '@/core/kit/record/record'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import { quietly } from '@/core/failures/errorHandler'
import { messageOf } from '@/core/failures/messageOf'
import { isAnythingSet, isSet } from '@/core/values/flags'
import { backOffice, franchise, get, getList, onlineSales, post, put, writeCount } from '@/core/requests/http'
import { joined } from '@/core/requests/joined'
import { showSuccess, showWarning } from '@/core/messages/messages'
import { ask } from '@/core/dialogs/questions'
import type { EmployeeRecord, SecurityGroupRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { goTo } from '@/core/navigation/router'
import { Storage } from '@/core/storage/storage'
import { persisted } from '@/store/persisted'
import { thenReadAgain } from '@/store/thenReadAgain'
import type { Context } from '@/store/store'
import { askWhosePassword, asListed, findEmployee, inRoster } from './users'

/** May the employee do this? Anything but false allows it; an override says who authorised it. */
export type PermissionResult = boolean | { supervisor: string } | { allowed: true; supervisor: string; cashier: string }

/** Any one of several is enough. A supervisor is asked for the first. */
export type NeededPermission = PermissionKey | [PermissionKey, ...PermissionKey[]]

/** One permission of a group, as the security screen edits it. */
export interface PermissionRow {
  field: string
  title: string
  value: boolean | number
  description?: string
}

/** A group in the list of the security screen. */
export interface SecurityGroupName {
  groupname: string
  [field: string]: unknown
}

/** What a head-office user may do, by its name. */
export interface FranchiseRoleRecord {
  id: number | string
  role: string
}

interface State {
  securities: SecurityGroupRecord[]
  securityGroups: SecurityGroupName[]
  FranchisePermissions: FranchiseRoleRecord[]
}

interface Staff {
  getAllUsers: EmployeeRecord[]
  getCurrentUser: Partial<EmployeeRecord>
}

const keepGroups = persisted(Storage.setAllSecurities, Storage.getAllSecurities)

/** A sign-in joins the read that began when the store was entered. One from before a write may be outdated. */
const readOnce = joined<SecurityGroupRecord[]>()

/** The store's security groups, and the gate that every guarded step goes through. */
export const securitiesModule = defineModule({
  state: (): State => ({ securities: [], securityGroups: [], FranchisePermissions: [] }),

  getters: {
    getSecurities: (state: State) => state.securities,
    /** What the signed-in employee may do, by the group that they have by now. */
    getOwnSecurityGroup: (state: State, { getAllUsers, getCurrentUser: own }: Staff): SecurityGroupRecord | undefined =>
      findGroup(state.securities, inRoster(getAllUsers, own.id)?.Type ?? own.Type),
    getSecurityGroups: (state: State) => state.securityGroups,
    getFranchisePermissiions: (state: State) => state.FranchisePermissions,
  },

  mutations: {
    setAllSecurities: (state: State, groups?: unknown) =>
      keepGroups(groups as SecurityGroupRecord[], (kept) => (state.securities = Array.isArray(kept) ? kept : [])),
    setSecurityGroups(state: State, groups: SecurityGroupName[]) {
      state.securityGroups = groups
    },
    setFranchisePermissions(state: State, roles: FranchiseRoleRecord[]) {
      state.FranchisePermissions = roles
    },
  },

  actions: {
    /** Whoever has the right waits for nothing. Nobody is refused by an old list. */
    async validateSecurityPermission(
      { dispatch }: Context<State>,
      needed: NeededPermission,
    ): Promise<PermissionResult> {
      const employee = await Storage.getCurrentUser()
      if (!employee) return noEmployee()
      const renewed = renewRights(dispatch)
      const granted = grantedTo(employee, needed, await keptStaff())
      if (granted) return granted
      await renewed
      return askPermission(needed, employee, keptStaff)
    },
    /** The group's flag as it is stored; asks nobody. */
    async validateSecurityPermissionNoPrompt({ dispatch }: Context<State>, key: PermissionKey): Promise<unknown> {
      const employee = await Storage.getCurrentUser()
      if (!employee) return noEmployee()
      const renewed = renewRights(dispatch)
      const kept = groupOf(employee, await keptStaff())?.[key]
      if (isGranted(kept)) return kept
      await renewed
      const group = groupOf(employee, await keptStaff())
      return group ? group[key] : noGroup()
    },

    async getAllSecurities({ commit }: Context<State>): Promise<void> {
      const database = await Storage.getCurrentStoreDB()
      if (!database) return
      const read = () => getList<SecurityGroupRecord>(franchise`empsecurity/${database}/getAll`)
      const groups = await readOnce([database, writeCount()], read)
      if ((await Storage.getCurrentStoreDB()) === database) commit('setAllSecurities', groups)
    },
    /** For whoever changed rights past the actions here: the gate judges by the new ones from now on. */
    async renewSecurities(context: Context<State>): Promise<void> {
      await renewGroups(context)
    },
    async getAllSecurityGroups({ commit }: Context<State>, store?: { storeDB?: string }): Promise<SecurityGroupName[]> {
      const database = store?.storeDB || (await Storage.getCurrentStoreDB())
      if (!database) throw new Error('DB is undefined or null')
      const listed = await getList<SecurityGroupName>(onlineSales`${database}/getAllSecurityGroups`)
      // Without its name a group can neither be opened nor given to anybody.
      const groups = listed.filter(({ groupname }) => groupname)
      commit('setSecurityGroups', groups)
      return groups
    },
    async getSecuritiesByType(
      _: Context<State>,
      { type, groupName }: { type: string; groupName: string },
    ): Promise<PermissionRow[]> {
      return getList(onlineSales`${await storeDB()}/getSecuritiesByType`, { query: { type, groupName } })
    },
    async updateSecurity(
      context: Context<State>,
      { groupName, user, securities }: { groupName: string; user: string; securities: Current<PermissionRow[]> },
    ): Promise<void> {
      const changed = put(onlineSales`${await storeDB()}/update`, securities, { query: { groupName, user } })
      await thenReadAgain(changed, () => renewGroups(context))
      await goTo({ name: 'security-management' })
    },
    async getAutoFloatByGroup(_: Context<State>, group: string): Promise<number> {
      return get(franchise`empsecurity/${await storeDB()}/getAutoFloatByGroup`, { query: { group } })
    },
    async setAutoFloatToGroup(_: Context<State>, float: { Group: string; floatAmount: number }): Promise<void> {
      await post(franchise`empsecurity/${await storeDB()}/updateAutoFloat`, { ...float, createdBy: await actingUser() })
    },
    async getAllFranchiseSecurityGroups({ commit }: Context<State>): Promise<void> {
      const store = (await Storage.getCurrentStore()) ?? (await Storage.getAllStores())?.[0]
      commit('setFranchisePermissions', await getList(backOffice`api/roles`, { query: { group: store?.Group } }))
    },
    /** Without a name it asks for one. */
    async createSecurityGroup(context: Context<State>, name?: string): Promise<void> {
      const save = async (groupName: string) => {
        const created = post(onlineSales`${await storeDB()}/create`, undefined, {
          query: { groupName, user: await actingUser() },
        })
        await thenReadAgain(created, () =>
          Promise.all([renewGroups(context), context.dispatch('getAllSecurityGroups')]),
        )
      }
      if (name) return save(name)
      const { confirmed } = await ask({
        title: 'Security Group Name?',
        fields: [{ name: 'name', label: 'Security Group Name' }],
        confirm: 'Save',
        closable: true,
        validate: ({ name: typed }) => (typed ? '' : 'Security Group Name Required'),
        work: ({ name: typed }) => withFailurePrefix('Request failed', save(typed)),
      })
      if (confirmed) showSuccess('Security Group Created Successfully')
    },
  },
})

/** A service sends a permission as a flag, a number or a text. */
export const isGranted = isAnythingSet

/** An employee belongs to the group named by their `Type`, whatever its letter case. */
export function findGroup(
  groups: SecurityGroupRecord[],
  type: string | null | undefined,
): SecurityGroupRecord | undefined {
  return type
    ? groups.find(({ GroupName }) => String(GroupName).toLowerCase() === String(type).toLowerCase())
    : undefined
}

/** What a permission is judged by: the groups and the employees of one store. */
export interface StoreStaff {
  database: string
  groups: SecurityGroupRecord[]
  roster: EmployeeRecord[]
}

/** As the device keeps them for the current store. */
export const keptStaff = async (): Promise<StoreStaff> => ({
  database: await storeDB(),
  groups: await Storage.getAllSecurities(),
  roster: (await Storage.getAllUsers()) ?? [],
})

/**
 * Lets the step pass when the employee's group does; else a supervisor may authorise it with their own password. The lists
 * are taken again when they do: a colleague may have changed them while the question stood.
 */
export async function askPermission(
  needed: NeededPermission,
  employee: EmployeeRecord,
  staff: () => Promise<StoreStaff>,
): Promise<PermissionResult> {
  const known = await staff()
  if (!groupOf(employee, known)) return noGroup()
  return grantedTo(employee, needed, known) || authorisedBySupervisor(keysOf(needed)[0], employee.Username, staff)
}

function grantedTo(employee: EmployeeRecord, needed: NeededPermission, staff: StoreStaff): PermissionResult {
  const group = groupOf(employee, staff)
  const granted =
    !isSet(asListed(employee, staff.roster).archived) && keysOf(needed).find((key) => isGranted(group?.[key]))
  if (!granted) return false
  return /void/i.test(granted) ? { supervisor: employee.Username } : true
}

const keysOf = (needed: NeededPermission) => (Array.isArray(needed) ? needed : ([needed] as const))

const groupOf = (employee: EmployeeRecord, { groups, roster }: StoreStaff) =>
  findGroup(groups, asListed(employee, roster).Type)

function noEmployee(): false {
  showWarning('No logged-in user found')
  return false
}

function noGroup(): false {
  showWarning('No security group found')
  return false
}

/**
 * Rights are withdrawn and granted from any device, also while their employee works: so each guarded step has them read
 * again. Without the services the kept ones count.
 */
function renewRights(dispatch: Context<State>['dispatch']): Promise<unknown> {
  return Promise.all(
    (['getAllSecurities', 'getAllUsers'] as const).map((list) =>
      dispatch(list).catch((error: unknown) => console.error(`${list} failed:`, messageOf(error))),
    ),
  )
}

/** After a change of rights the gate must not judge by the old list. Left with none, it asks again at the next check. */
async function renewGroups({ commit, dispatch }: Context<State>): Promise<void> {
  await dispatch('getAllSecurities').catch(() => commit('setAllSecurities', []))
}

async function authorisedBySupervisor(
  key: PermissionKey,
  cashier: string,
  staff: () => Promise<StoreStaff>,
): Promise<PermissionResult> {
  const right = await nameOf(key)
  const { confirmed, result: supervisor } = await ask({
    title: `User not Allowed to ${right}`,
    text: `Input supervisor password \n To Allow ${cashier} to ${right}`,
    icon: 'warning',
    fields: [{ name: 'password', label: 'Password', kind: 'password' }],
    confirm: 'Authorize',
    closeButton: true,
    closable: true,
    async work({ password }) {
      const known = await staff()
      const authorising = await supervisorWith(password ?? '', known)
      if (!authorising) throw new Error('Incorrect password')
      if (!isGranted(findGroup(known.groups, authorising.Type)?.[key]))
        throw new Error(`User ${authorising.Username} not allowed to authorize ${right}`)
      return authorising.Username
    },
  })
  if (!confirmed || !supervisor) return false
  // The override is recorded in the background; a failure to record it shows its own notice.
  const override = { Supervisor: supervisor, Cashier: cashier, Reason: key }
  void post(onlineSales`supervisorOverrides/${(await staff()).database}`, override, { as: 'note' })
  return { allowed: true, supervisor, cashier }
}

/** Nobody is kept from authorising by a name that can't be loaded. */
async function nameOf(key: PermissionKey): Promise<string> {
  const names = await quietly(import('./permissionKeys'))
  return names?.permissionName(key) ?? key
}

async function supervisorWith(
  password: string,
  { database, roster }: StoreStaff,
): Promise<Pick<EmployeeRecord, 'Username' | 'Type'> | null> {
  const reply = await askWhosePassword(database, password)
  if (!isGranted(reply.success)) return null
  return findEmployee(roster, reply) ?? { Username: reply.username ?? '', Type: reply.type }
}
