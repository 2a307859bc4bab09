/*
 * Drives the permission gate through the store's actions, with the demo world answering as the
 * services. The gate judges by the groups and employees kept in storage, while the demo world
 * holds what the services would send, so changing one without the other plays a change made on
 * another device. A test that expects a supervisor's question starts the action without awaiting
 * it, polls until the question is open, then runs its `work` and closes it by hand.
 */
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import type { PermissionKey } from './permissionKeys'
import { asCurrent } from '@/testing/current'
import { useDemo } from '@/testing/demo'
import { openQuestions } from '@/core/dialogs/questions'
import { router } from '@/core/navigation/router'
import { Storage } from '@/core/storage/storage'
import { findGroup, isGranted } from './securities'
import { commit, dispatch, getters } from '@/store/store'

const demo = useDemo()

/**
 * Writes the employee straight into storage, where the gate looks for the current user, so no
 * password is checked. The ids in the roster are text, hence the conversion.
 */
const signedIn = async (id: number) =>
  Storage.setCurrentUser((await Storage.getAllUsers())!.find((employee) => employee.id === String(id))!)

it.each([
  [true, true],
  [1, true],
  ['1', true],
  ['true', true],
  ['yes', true],
  [0, false],
  ['0', false],
  ['false', false],
  ['', false],
  [undefined, false],
  [null, false],
])('reads the flag %j as %s', (flag, expected) => {
  expect(isGranted(flag)).toBe(expected)
})

it('finds the group whatever the letter case of the type', () => {
  expect(findGroup([{ GroupName: 'Manager' }], 'MANAGER')).toEqual({ GroupName: 'Manager' })
  // An empty type returns before any group is compared.
  expect(findGroup([{ GroupName: 'Manager' }], '')).toBeUndefined()
})

it('lets those pass whose group does, and names who voids', async () => {
  expect(await dispatch('validateSecurityPermission', 'Refund')).toBe(true)
  // A granted key that contains "void" yields the employee's name instead of true, so that the
  // caller knows who voids.
  expect(await dispatch('validateSecurityPermission', 'VoidAll')).toEqual({ supervisor: 'Chanda' })
  expect(openQuestions).toHaveLength(0)
})

it('asks for a supervisor, whose own group must allow the step, and records the override once', async () => {
  await signedIn(105)
  // Awaiting the action here would hang, because it resolves only once the question is closed.
  const answer = dispatch('validateSecurityPermission', 'Settings')
  await expect.poll(() => openQuestions.length).toBe(1)
  const { question, answer: close } = openQuestions[0]!
  await expect(question.work!({ password: '9999' })).rejects.toThrow('Incorrect password')
  // This password does belong to an employee, but their group lacks the right, so the message
  // differs from that for an unknown password.
  await expect(question.work!({ password: '2345' })).rejects.toThrow('User Bwalya not allowed to authorize Settings')
  // `work` returns the supervisor's name, and it has to be passed on as `result`: a confirmed
  // question without it counts as a refusal.
  close({ by: 'confirm', confirmed: true, values: {}, result: await question.work!({ password: '1234' }) })
  expect(await answer).toEqual({ allowed: true, supervisor: 'Chanda', cashier: 'Joseph' })
  // The gate sends the override without waiting for it, so the request may arrive after the
  // answer.
  await expect
    .poll(() => demo.controls.requests('supervisorOverrides').map(({ body }) => body))
    .toEqual([{ Supervisor: 'Chanda', Cashier: 'Joseph', Reason: 'Settings' }])
})

it('asks no supervisor for a right that was just given', async () => {
  await signedIn(105)
  const cashier = findGroup(demo.world.storeOf(undefined).groups.rows, 'Cashier')!
  // Changed only at the service. The kept list still refuses, which makes the gate wait for the
  // fresh lists before it decides. The result is the stored flag 1, not true.
  cashier.canSellBelowAverage = 1
  expect(await dispatch('validateSecurityPermissionNoPrompt', 'canSellBelowAverage')).toBe(1)
  cashier.Settings = 1
  const answer = dispatch('validateSecurityPermission', 'Settings')
  // The race gives 0 while the answer is pending and true once it is there. Had a question opened,
  // it would stay at 1 and the poll would fail instead of hanging.
  await expect.poll(() => Promise.race([answer, openQuestions.length])).toBe(true)
})

it('lets nobody authorise who lost the right while the question stood', async () => {
  await signedIn(105)
  void dispatch('validateSecurityPermission', 'Settings')
  await expect.poll(() => openQuestions.length).toBe(1)
  demo.world.storeOf(undefined).employees.find('102')!.Type = 'Cashier'
  // Brings the new `Type` into the kept roster. `work` takes the lists again on each attempt, so
  // the right password no longer suffices.
  await dispatch('getAllUsers')
  const { question, answer: close } = openQuestions[0]!
  await expect(question.work!({ password: '1234' })).rejects.toThrow('User Chanda not allowed to authorize Settings')
  close({ by: 'escape', confirmed: false, values: {} })
})

it('takes any one of several rights, and asks a supervisor for the first', async () => {
  await signedIn(104)
  expect(await dispatch('validateSecurityPermission', ['EditCred', 'GRV'])).toBe(true)
  const answer = dispatch('validateSecurityPermission', ['Reports', 'Settings'])
  // Neither right is held, and the title names the first of the two.
  await expect.poll(() => openQuestions.map(({ question }) => question.title)).toEqual(['User not Allowed to Reports'])
  openQuestions[0]!.answer({ by: 'escape', confirmed: false, values: {} })
  expect(await answer).toBe(false)
})

it('refuses when the question is left, when nobody is signed in, and when no group is known', async () => {
  await signedIn(105)
  const answer = dispatch('validateSecurityPermission', 'Settings')
  await expect.poll(() => openQuestions.length).toBe(1)
  openQuestions[0]!.answer({ by: 'escape', confirmed: false, values: {} })
  expect(await answer).toBe(false)

  await Storage.setAllSecurities([])
  // With the kept list emptied and the service giving none, no group is found. The gate then
  // refuses without opening a question, since there is nothing to judge by.
  demo.controls.behave({ path: 'empsecurity', status: 404 })
  expect(await dispatch('validateSecurityPermission', 'Settings')).toBe(false)
  await Storage.setCurrentUser(null)
  expect(await dispatch('validateSecurityPermission', 'Settings')).toBe(false)
  await nextTick()
  expect(demo.controls.requests('supervisorOverrides')).toHaveLength(0)
})

it('grants what a group was given on the screen of its permissions', async () => {
  // `updateSecurity` ends by going to the route of this name, so it has to exist.
  router.addRoute({ path: '/security', name: 'security-management', component: {} })
  await signedIn(105)
  const rows = await dispatch('getSecuritiesByType', { groupName: 'Cashier', type: 'Cashier' })
  await dispatch('updateSecurity', {
    groupName: 'Cashier',
    user: 'Chanda',
    securities: asCurrent(rows.map((row) => ({ ...row, value: 1 }))),
  })
  expect(await dispatch('validateSecurityPermission', rows[0]!.field as PermissionKey)).toBe(true)
})

it('withdraws a right at once, even when the groups can not be read right after the change', async () => {
  const securities = [{ field: 'Refund', title: 'Refund', value: 0 }]
  // Fails just one read, the one that follows the change. The kept groups are then emptied rather
  // than left outdated, and the next check reads them anew, which is why `Settings` is still
  // granted below.
  demo.controls.behave({ path: 'empsecurity', status: 500, times: 1 })
  await dispatch('updateSecurity', { groupName: 'Manager', user: 'Chanda', securities: asCurrent(securities) })
  expect(await dispatch('validateSecurityPermissionNoPrompt', 'Refund')).toBeFalsy()
  expect(await dispatch('validateSecurityPermissionNoPrompt', 'Settings')).toBeTruthy()
})

it('withdraws a right at once, even when the answer to the change was lost', async () => {
  const groups = demo.world.storeOf(undefined).groups.rows
  // The right is withdrawn in the demo world by hand, as if the change had been saved before its
  // answer was lost.
  findGroup(groups, 'Manager')!.Refund = false
  demo.controls.behave({ path: '/update', method: 'PUT', breaks: true })
  const change = dispatch('updateSecurity', { groupName: 'Manager', user: 'Chanda', securities: asCurrent([]) })
  await expect(change).rejects.toThrow('may have been saved')
  // A kept right passes without waiting for the services, so this holds only if the groups were
  // read again although the change was rejected.
  expect(await dispatch('validateSecurityPermissionNoPrompt', 'Refund')).toBeFalsy()
})

it('judges by the kept rights at once, and has those that another device has changed read for the next step', async () => {
  const store = demo.world.storeOf(undefined)
  const manager = findGroup(store.groups.rows, 'Manager')!
  // Polls because a check that passes by a kept right only starts the new read; its outcome counts
  // for a later check.
  const holdsBy = async (right: boolean) =>
    expect.poll(() => dispatch('validateSecurityPermissionNoPrompt', 'Refund').then(isGranted)).toBe(right)
  manager.Refund = 0
  expect(await dispatch('validateSecurityPermission', 'Refund'), 'nobody waits for the services').toBe(true)
  await holdsBy(false)
  manager.Refund = 1
  await holdsBy(true)

  const chanda = store.employees.find('102')!
  // The group follows from the `Type` in the roster, so moving the employee withdraws the right
  // without touching the group.
  chanda.Type = 'Cashier'
  await holdsBy(false)
  commit('setCurrentUser', await Storage.getCurrentUser())
  // The getter prefers the roster's `Type` to the one in the signed-in record.
  expect(getters.getOwnSecurityGroup?.GroupName).toBe('Cashier')
  chanda.Type = 'Manager'
  await holdsBy(true)

  // A failed renewal is logged and leaves the kept lists as they were.
  demo.controls.behave({ path: 'empsecurity', status: 503 })
  expect(await dispatch('validateSecurityPermission', 'Refund'), 'the kept rights count without the service').toBe(true)
})

it('lets nobody write who was deleted from the employees', async () => {
  demo.world.storeOf(undefined).employees.find('102')!.archived = true
  await dispatch('getAllUsers')
  await expect(dispatch('createSecurityGroup', 'Bakers')).rejects.toThrow('Chanda was deleted from the employees')
  // The acting user is determined before the request is made, so the refusal comes before anything
  // is sent.
  expect(demo.controls.requests('Bakers')).toEqual([])
})

it('knows a new group at once', async () => {
  // Given a name, the action opens no question, and it resolves after the groups were read again.
  await dispatch('createSecurityGroup', 'Bakers')
  expect(findGroup(await Storage.getAllSecurities(), 'Bakers')).toBeDefined()
})

// A 401 or an explicit `success: false` speaks about the password. Other statuses, or a reply that
// says nothing of success, count as a failure of the service.
it.each([
  [{ status: 401 }, false],
  [{ reply: { success: false } }, false],
  [{ status: 404 }, true],
  [{ status: 429 }, true],
  [{ reply: { hello: 'world' } }, true],
])('tells a wrong password from a sign-in service that answers %j', async (answer, isFailure) => {
  demo.controls.behave({ path: 'posAuth', ...answer })
  const check = await dispatch('validateUser', '1234')
  expect([check?.isValid, Boolean(check?.failure)]).toEqual([false, isFailure])
})

it.each([
  ['0', '102'],
  ['1', undefined],
])('signs in an employee whose archive flag is %j only when it is off', async (archived, id) => {
  // Each employee gets the flag as text. '0' must count as off, although a plain truth test would
  // take it as on.
  await Storage.setAllUsers((await Storage.getAllUsers())!.map((employee) => ({ ...employee, archived })))
  demo.controls.behave({ path: 'posAuth', reply: { success: true, empId: 102 } })
  demo.controls.behave({ path: 'users/', reply: [] })
  expect((await dispatch('validateUser', '1234'))?.employee?.id).toBe(id)
})

it('leaves out a group without a name, which nobody could open', async () => {
  demo.controls.behave({ path: 'getAllSecurityGroups', reply: [{ groupname: 'Cashier' }, { groupname: null }, {}] })
  expect(await dispatch('getAllSecurityGroups')).toEqual([{ groupname: 'Cashier' }])
})
