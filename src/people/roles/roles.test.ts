/*
 * Checks how roles are read, matched and created, and how permissions are assigned, with the demo
 * answering in place of the service. A test either sets the replies itself or relies on the roles
 * that the demo has.
 */
import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { assignPermissions, fetchFranchiseRoles } from './requests'
import { findRole, resolveFranchiseRoleId } from './roles'

const demo = useDemo()
const buyer = { id: 3, role: 'Buyer' }
/**
 * Reading and creating roles share one path, and only a creation has a body.
 */
const creations = () => demo.controls.requests('api/roles').flatMap(({ body }) => (body ? [body] : []))

it.each([
  [JSON.stringify([buyer]), [buyer]],
  ['No roles', []],
  [{ roles: 0 }, []],
])('reads the reply %j', async (reply, roles) => {
  demo.controls.behave({ path: 'api/roles', reply })
  expect(await fetchFranchiseRoles('MULONGA')).toEqual(roles)
})

it('finds a role by id before it does by name', () => {
  // "3" is the name of the first role and the id of the second, and the id wins.
  const roles = [{ id: 1, role: '3' }, buyer]
  expect(['3', 'BUYER', 'Clerk', undefined].map((role) => findRole(roles, role)?.id)).toEqual([
    3,
    3,
    undefined,
    undefined,
  ])
})

it('takes the role that has the name, and creates only one that is missing', async () => {
  expect(await resolveFranchiseRoleId(' buyer ', 'MULONGA')).toBe(3)
  expect(await resolveFranchiseRoleId(' Auditor ', 'A&B')).toBe(4)
  // Buyer was found in spite of its blanks and letter case, so only Auditor was sent, with its
  // name trimmed.
  expect(creations()).toEqual([{ role: 'Auditor', group: 'A&B' }])
})

it('fails when the new role has no id afterwards', async () => {
  // Only the reading is replaced, so the creation goes through. A role without an id is passed
  // over in both reads.
  demo.controls.behave({ method: 'GET', path: 'api/roles', reply: [{ role: 'Auditor' }] })
  await expect(resolveFranchiseRoleId('Auditor', 'MULONGA')).rejects.toThrow(
    'Could not create franchise role for "Auditor".',
  )
})

it('stops assigning at the first failure, and says which permissions were added', async () => {
  demo.controls.behave({ path: 'assign-permission', status: 500, times: 1 })
  // The reply that was set last is used first: "One" succeeds, "Two" meets the 500, and "Three" is
  // never sent.
  demo.controls.behave({ path: 'assign-permission', reply: { success: true }, times: 1 })
  await expect(assignPermissions(3, ['One', 'Two', 'Three'])).rejects.toThrow('Added so far: One. ')
  expect(demo.controls.requests('assign-permission').map(({ body }) => body)).toEqual(
    ['One', 'Two'].map((permission) => ({ permission, role: 3 })),
  )
})

it('lets whoever may open the roles go on after the first permissions that they give themselves', async () => {
  // The signed-in user has just this one right, and assigning a permission doesn't ask for
  // another.
  demo.controls.behave({ path: 'get-signed-in', reply: [{ name: 'CREATE FRANCHISE USER' }] })
  demo.controls.behave({ path: 'assign-permission', reply: { success: true } })
  await assignPermissions(3, ['Archive Franchise User'])
  expect(demo.controls.requests('assign-permission')).toHaveLength(1)
})
