/*
 * Manages head-office accounts, their roles and the permissions of each role, in two tables of the
 * store that storeOf gives without a name. An account points to its role by roleId, and the role
 * holds the permission names, so what somebody may do is found by going from e-mail address to
 * account to role. Changes to a role therefore reach everybody who has it. Sign-in elsewhere uses
 * the exported lookup by address.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import type { World } from '../world/world.ts'

/**
 * The password is part of the stored record, so a route that returns users has to take it out, as
 * the listing does.
 */
interface HeadOfficeUser {
  id: number
  email: string
  roleId: number
  group: string
  archived: boolean
  password: string
}

interface Role {
  id: number
  role: string
  group: string
  permissions: string[]
}

/**
 * These names are both the choice offered for assignment and the starting permissions of the
 * Director.
 */
const catalogue = [
  'Create Store',
  'Reports Dashboard',
  'Sales Reports',
  'Finance Reports',
  'Staff Report',
  'Create Franchise User',
  'Update Franchise User',
  'Archive Franchise User',
]

/** The people of head office, their roles, and what each role may do. */
export function headOfficeUserServices({ backOffice, world }: Demo): void {
  backOffice.get('api/roles', ({ query }) =>
    rolesOf(world)
      .where({ group: query.group })
      .map(({ permissions: _permissions, ...role }) => role),
  )
  backOffice.post('api/roles', ({ body: { role, group } }) => {
    // Names are compared without regard to case and across all groups: "buyer" is refused while
    // "Buyer" exists.
    if (rolesOf(world).rows.some((known) => known.role.toLowerCase() === role.toLowerCase()))
      throw refuse(409, `There is a role called ${role} already`)
    // A new role allows nothing until permissions are assigned to it.
    rolesOf(world).add({ role, group, permissions: [] })
    return { success: true }
  })
  backOffice.get('api/roles/permissions', () => named(catalogue))
  backOffice.get('api/franchise/role-permissions/:id', ({ params }) => named(roleWith(params.id).permissions))
  backOffice.post('api/roles/assign-permission', ({ body }) => {
    // This is the role's own array, so the push changes the stored role. The check keeps a name
    // from being listed twice.
    const { permissions } = roleWith(body.role)
    if (!permissions.includes(body.permission)) permissions.push(body.permission)
    return { success: true }
  })
  backOffice.get('api/franchise/get-signed-in', ({ query }) =>
    named(roleWith(headOfficeUserWith(world, query.email)?.roleId).permissions),
  )

  // The number of the role is replaced by its name, or by empty text when the role isn't found.
  backOffice.get('api/franchise', ({ query }) =>
    usersOf(world)
      .where({ group: query.group })
      .map(({ password: _password, roleId, ...user }) => ({ ...user, role: rolesOf(world).find(roleId)?.role ?? '' })),
  )
  backOffice.post('api/franchise', ({ body }) => {
    if (!body.email?.trim()) throw refuse(400, 'Please enter an e-mail address')
    // Placed after the body, archived: false wins over whatever the request says.
    usersOf(world).add({ ...body, archived: false })
    return { success: true }
  })
  // Only the text "true" archives; any other value, or none, brings the user back.
  backOffice.put('api/franchise/change-status/:id', ({ params, query }) =>
    changeUser(params.id, { archived: query.archive === 'true' }),
  )
  backOffice.put('api/franchise/:id', ({ params, body }) => changeUser(params.id, body))

  function changeUser(id: unknown, fields: Partial<HeadOfficeUser>) {
    if (!usersOf(world).change(id, fields)) throw refuse(404, `There is no user ${id}`)
    return { success: true }
  }

  function roleWith(id: unknown): Role {
    const role = rolesOf(world).find(id)
    if (!role) throw refuse(404, `There is no role ${id}`)
    return role
  }
}

/**
 * Permission names travel as objects: "Sales Reports" becomes { name: 'Sales Reports' }.
 */
const named = (names: string[]) => names.map((name) => ({ name }))

/**
 * Ids follow the order of the keys, so Director is 1, Accountant 2 and Buyer 3. The starting users
 * refer to these numbers, and reordering the keys would give them other roles. The catalogue is
 * copied because assigning a permission pushes into the array and would otherwise lengthen the
 * catalogue too.
 */
const rolesOf = (world: World) =>
  world.storeOf(undefined).table<Role>('headOfficeRoles', () =>
    Object.entries({
      Director: [...catalogue],
      Accountant: ['Reports Dashboard', 'Sales Reports', 'Finance Reports'],
      Buyer: ['Sales Reports'],
    }).map(([role, permissions], index) => ({ id: index + 1, role, permissions, group: world.storeInfos[0]!.Group })),
  )

/** The account that signs in with this address. */
export const headOfficeUserWith = (world: World, email?: string) =>
  usersOf(world).rows.find((user) => user.email.toLowerCase() === email?.trim().toLowerCase())

/**
 * The defaults come before the user's own fields, so an entry that sets archived: true keeps it.
 */
const usersOf = (world: World) =>
  world.storeOf(undefined).table<HeadOfficeUser>('headOfficeUsers', () =>
    [
      { ...world.account, roleId: 1 },
      { id: 72, email: 'accounts@mulonga.example', roleId: 2 },
      { id: 73, email: 'audit@mulonga.example', roleId: 2, archived: true },
      // Kabwata's employee 108 is this person; the employees 108 of the other branches are not.
      { id: 108, email: 'mwape@mulonga.example', roleId: 3 },
    ].map((user) => ({ group: world.storeInfos[0]!.Group, archived: false, password: 'demo', ...user })),
  )
