/*
 * Tells two kinds of answer apart: one that shows the store isn't registered gives null, and one
 * that says nothing about the store throws, so that an outage isn't taken for a missing
 * registration.
 */
import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { readLoyaltySettings } from './requests'

const demo = useDemo()

it.each([
  { reply: { success: true, data: null } },
  { reply: { success: true, data: { name: 'Ndola' } } },
  { reply: { success: false, message: 'This store is not registered' } },
  { status: 500, reply: { success: false, message: 'This store is not registered' } },
  { status: 404 },
])('takes %j for a store that is not registered', async (answer) => {
  demo.controls.behave({ path: '/settings', ...answer })
  expect(await readLoyaltySettings()).toBeNull()
})

// A 500 lands here or above by its message, so the status alone doesn't decide.
it.each([
  { breaks: true },
  { status: 503 },
  { status: 500, reply: { message: 'Out of memory' } },
  { status: 401 },
  { reply: '<html>Log in</html>' },
  { reply: { data: 'yes' } },
])('learns nothing about the store from %j', async (answer) => {
  demo.controls.behave({ path: '/settings', ...answer })
  await expect(readLoyaltySettings()).rejects.toThrow()
})

// Figures sent as text come back as numbers, "2" as 2, and only the percentage turns from 0 into
// null.
it('keeps a minimum of 0, and asks anew for a percentage of 0', async () => {
  demo.controls.behave({ path: '/settings', reply: { data: { percentage: 0, point_value: '2', mininum_value: '0' } } })
  expect(await readLoyaltySettings()).toEqual({ percentage: null, point_value: 2, mininum_value: 0 })
})
