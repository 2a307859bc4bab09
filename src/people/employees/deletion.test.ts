/*
 * Checks the warning shown before an employee is deleted, in its three forms: other stores named,
 * none to name, and other stores that couldn't be asked. Each case hires the same employee through
 * the real creation code, in the demo's current store alone or across the franchise.
 */
import { expect, it } from 'vitest'
import { dispatch, getters } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { deletionWarning } from './deletion'
import { blankEmployee, createEmployee } from './newEmployee'

const demo = useDemo()

async function hireFaith(isFranchise: boolean) {
  // The session's state is loaded first; the new employee is then read back from the store's
  // getters, as a screen would get it.
  await dispatch('refreshState')
  const typed = { Name: 'Faith', Surname: 'Moyo', Type: 'Supervisor', Email: 'faith@example.com', Cell: '0977 123456' }
  await createEmployee({ ...blankEmployee(), ...typed, Password: '5151', isFranchise })
  return getters.getAllUsers.find(({ Name }) => Name === 'Faith')!
}

it('names the other stores where who is deleted can still sign in', async () => {
  const faith = await hireFaith(true)
  const { employees } = demo.world.storeOf('mulonga_head')
  // Archived at head office, Faith can't sign in there, so the expected text leaves that store
  // out.
  employees.change(employees.rows.find(({ Name }) => Name === 'Faith')!.id, { archived: true })
  expect(await deletionWarning(faith)).toBe(
    'Faith Moyo at Mulonga Fresh Cairo Road\n"Unarchive" brings this user back.\nFaith Moyo can still sign in at Mulonga Fresh Kabwata, Mulonga Fresh Ndola, until deleted there too.',
  )
})

it('names none for somebody who works in this store only', async () => {
  expect(await deletionWarning(await hireFaith(false))).toBe(
    'Faith Moyo at Mulonga Fresh Cairo Road\n"Unarchive" brings this user back.',
  )
})

it('says so when the other stores could not be asked', async () => {
  const faith = await hireFaith(true)
  // Set only after the hiring, so that just the question to the other stores fails.
  demo.controls.behave({ path: 'franchise/users', status: 500 })
  expect(await deletionWarning(faith)).toContain('may still sign in at other stores')
})
