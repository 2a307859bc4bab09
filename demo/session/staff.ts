import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { permissions, type SecurityGroup } from './people.data.ts'
import type { StoreData, World } from '../world/world.ts'

interface HeadOfficeUser {
  id: number
  email: string
  roleId: number
  group: string
  archived: boolean
  password: string
}

/** The people of each store with the groups that say what they may do, and the people of head office with their roles. */
export function staffServices({ backOffice, franchise, onlineSales, world }: Demo): void {
  backOffice.get('users/:db/getAll', ({ store }) => store.employees.rows)
  franchise.post('employee/:db', ({ store, body }) =>
    store.employees.add({ ...body, id: String(store.employees.nextId()) }),
  )
  franchise.put(
    'employee/:db/:id',
    ({ store, params, body }) => store.employees.change(params.id, body) ?? refuse(404, 'Unknown employee'),
  )
  franchise.delete(
    'employee/:db/:id',
    ({ store, params }) => store.employees.change(params.id, { archived: true }) ?? refuse(404, 'Unknown employee'),
  )

  franchise.get('empsecurity/:db/getAll', ({ store }) => store.groups.rows)
  franchise.get(
    'empsecurity/:db/getAutoFloatByGroup',
    ({ store, query }) => floatsOf(store).find(query.group)?.floatAmount ?? 0,
  )
  franchise.post('empsecurity/:db/updateAutoFloat', ({ store, body: { Group, floatAmount } }) => {
    floatsOf(store).remove(groupOf(store, Group).GroupName)
    floatsOf(store).add({ Group, floatAmount: Number(floatAmount) })
    return { success: true }
  })
  onlineSales.get(':db/getAllSecurityGroups', ({ store }) =>
    store.groups.rows.map(({ GroupName }) => ({ groupname: GroupName })),
  )
  onlineSales.get(':db/getSecuritiesByType', ({ store, query }) => {
    const group = groupOf(store, query.groupName)
    return Object.entries(permissions[query.type ?? ''] ?? {}).map(([field, title]) => ({
      field,
      title,
      value: group[field] ? 1 : 0,
    }))
  })
  onlineSales.put(':db/update', ({ store, query, body }) => {
    for (const { field, value } of body) groupOf(store, query.groupName)[field] = Number(value)
    return { success: true }
  })
  onlineSales.post(':db/create', ({ store, query: { groupName = '' } }) => {
    if (store.groups.rows.some(({ GroupName }) => GroupName.toLowerCase() === groupName.toLowerCase()))
      throw refuse(409, `There is a group called ${groupName} already`)
    return store.groups.add({ GroupName: groupName })
  })

  backOffice.get('api/roles', ({ query }) => rolesOf(world).where({ group: query.group }))
  backOffice.get('api/franchise', ({ query }) =>
    usersOf(world)
      .where({ group: query.group })
      .map(({ password: _password, roleId, ...user }) => ({ ...user, role: rolesOf(world).find(roleId)?.role ?? '' })),
  )
  backOffice.post('api/franchise', ({ body }) => {
    if (!body.email?.trim()) throw refuse(400, 'Please enter an e-mail address')
    usersOf(world).add({ ...body, archived: false })
    return { success: true }
  })
  backOffice.put('api/franchise/change-status/:id', ({ params, query }) =>
    changeUser(params.id, { archived: query.archive === 'true' }),
  )
  backOffice.put('api/franchise/:id', ({ params, body }) => changeUser(params.id, body))

  function changeUser(id: unknown, fields: Partial<HeadOfficeUser>) {
    if (!usersOf(world).change(id, fields)) throw refuse(404, `There is no user ${id}`)
    return { success: true }
  }
}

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

const rolesOf = (world: World) =>
  world.storeOf(undefined).table('headOfficeRoles', () =>
    ['Director', 'Accountant', 'Buyer'].map((role, index) => ({
      id: index + 1,
      role,
      group: world.storeInfos[0]!.Group,
    })),
  )

const usersOf = (world: World) =>
  world.storeOf(undefined).table<HeadOfficeUser>('headOfficeUsers', () => [
    {
      id: 71,
      email: world.account.email,
      roleId: 1,
      group: world.storeInfos[0]!.Group,
      archived: false,
      password: world.account.password,
    },
    {
      id: 72,
      email: 'accounts@mulonga.example',
      roleId: 2,
      group: world.storeInfos[0]!.Group,
      archived: false,
      password: 'demo',
    },
  ])
