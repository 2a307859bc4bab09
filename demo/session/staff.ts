/*
 * Keeps each store's employees, security groups and automatic floats, and gives overviews across a
 * customer's branches. A group is a record with one field per permission, 1 or 0, and an employee
 * names a group by type. New and transferred employees both pass through hire, which guards the
 * PINs and gives out ids. Lookups of groups and changes to employees refuse with 404 when nothing
 * matches.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { permissions, type Employee, type SecurityGroup } from './people.data.ts'
import type { StoreData } from '../world/world.ts'

/** The people of each store with the groups that say what they may do. */
export function staffServices({ backOffice, franchise, onlineSales, world }: Demo): void {
  backOffice.get('users/:db/getAll', ({ store }) => store.employees.rows)
  backOffice.put('users/:db/change-status', ({ store, query }) =>
    changeEmployee(store, query.id, { archived: query.archived === 'true' }),
  )
  // The client sends Password, the record holds password; the renaming happens here and in the
  // update below.
  franchise.post('employee/:db', ({ store, body: { Password, ...record } }) => {
    hire(world.keepersOf(store, record.isFranchise), { ...record, password: Password, archived: false })
    return { success: true }
  })
  // An empty or missing Password leaves the current PIN as it is.
  franchise.put('employee/:db/:id', ({ store, params, body: { Password, ...record } }) =>
    changeEmployee(store, params.id, Password ? { ...record, password: Password } : record),
  )
  // Deleting only archives: the record stays in the table and its PIN remains taken.
  franchise.delete('employee/:db/:id', ({ store, params }) => changeEmployee(store, params.id, { archived: true }))

  franchise.get('empsecurity/:db/getAll', ({ store }) => store.groups.rows)
  franchise.get(
    'empsecurity/:db/getAutoFloatByGroup',
    ({ store, query }) => floatsOf(store).find(query.group)?.floatAmount ?? 0,
  )
  franchise.post('empsecurity/:db/updateAutoFloat', ({ store, body: { Group, floatAmount } }) => {
    // The old float is removed before the new one is added, so a group has one row. groupOf runs
    // first and refuses an unknown group before anything is removed.
    floatsOf(store).remove(groupOf(store, Group).GroupName)
    floatsOf(store).add({ Group, floatAmount: Number(floatAmount) })
    return { success: true }
  })
  onlineSales.get(':db/getAllSecurityGroups', ({ store }) =>
    store.groups.rows.map(({ GroupName }) => ({ groupname: GroupName })),
  )
  onlineSales.get(':db/getSecuritiesByType', ({ store, query }) => {
    const group = groupOf(store, query.groupName)
    // An unknown type gives an empty list. A permission that the group has no field for reads as
    // 0.
    return Object.entries(permissions[query.type ?? ''] ?? {}).map(([field, title]) => ({
      field,
      title,
      value: group[field] ? 1 : 0,
    }))
  })
  onlineSales.put(':db/update', ({ store, query, body }) => {
    // groupOf returns the stored record, so each assignment takes effect at once.
    for (const { field, value } of body) groupOf(store, query.groupName)[field] = Number(value)
    return { success: true }
  })
  onlineSales.post(':db/create', ({ store, query: { groupName = '' } }) => {
    if (store.groups.rows.some(({ GroupName }) => GroupName.toLowerCase() === groupName.toLowerCase()))
      throw refuse(409, `There is a group called ${groupName} already`)
    // The new group has only a name, so all its permissions read as 0 until they are updated.
    return store.groups.add({ GroupName: groupName })
  })

  onlineSales.get('franchise/:customer/getAllSecurityGroups', ({ params }) =>
    world.branchesOf(params.customer).map((branch) => ({
      ...branchRow(branch),
      securities: branch.groups.rows.map(({ GroupName }) => GroupName),
    })),
  )
  franchise.get('franchise/users/:customer', ({ params }) =>
    world.branchesOf(params.customer).map((branch) => ({ ...branchRow(branch), users: branch.employees.rows })),
  )
  franchise.post('franchise/users/transfer', ({ body: { sourceDB, targetDB, mode, id } }) => {
    const { employees } = world.storeOf(sourceDB)
    const employee = employees.find(id)
    if (!employee) throw refuse(404, 'Unknown employee')
    // Hiring comes first: if the PIN is taken at the target, it throws and the employee stays
    // where they were. Any mode other than "move" leaves the original in place, as a copy.
    hire([world.storeOf(targetDB)], employee)
    if (mode === 'move') employees.remove(id)
    return { success: true }
  })
}

/** Ids count per store. A PIN alone says who signs in, so a store has each only once. All stores hire, or none. */
function hire(stores: StoreData[], employee: Employee): void {
  // All stores are checked before the first one adds. If the second of two stores has the PIN,
  // neither gets the employee. Archived employees count too.
  const refusing = stores.find(({ employees }) => employees.rows.some(({ password }) => password === employee.password))
  if (refusing) throw refuse(409, `Somebody at ${refusing.info.StoreName} has this PIN already`)
  // Each store gets its own copy with its own next id, as text like the other employee ids.
  for (const { employees } of stores) employees.add({ ...employee, id: String(employees.nextId()) })
}

function changeEmployee({ employees }: StoreData, id: unknown, fields: Partial<Employee>) {
  if (!employees.change(id, fields)) throw refuse(404, 'Unknown employee')
  return { success: true }
}

const branchRow = ({ info }: StoreData) => ({ id: info.CustomerID, storeName: info.StoreName, storeDB: info.StoreDB })

/**
 * Returns the stored group itself, not a copy; the update route depends on that.
 */
function groupOf(store: StoreData, name: unknown): SecurityGroup {
  const group = store.groups.find(name)
  if (!group) throw refuse(404, `There is no group ${name}`)
  return group
}

/** What members of a group are handed for their till without anybody counting it out. */
const floatsOf = (store: StoreData) =>
  store.table<{ Group: string; floatAmount: number }>(
    'autoFloats',
    () => [{ Group: 'Cashier', floatAmount: 500 }],
    'Group',
  )
