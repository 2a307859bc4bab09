import { beforeEach, expect, test, vi } from 'vitest'
import { toasts } from '@/core/messages/toasts'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { noticesShown } from '@/testing/failures'
import { paymentPath } from './link'

const demo = useDemo()
const linked = { reply: { success: true, linked: true } }

beforeEach(async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  await dispatch('refreshState')
})

test.each([
  ['a linked employee', 'pettyCash', linked, null],
  ['an employee who is not linked', 'direct', { reply: { success: true, linked: '0' } }, null],
  ['an employee whom the service does not know', 'direct', { status: 404 }, null],
  ['a linked employee in a store without a branch', 'direct', linked, 404],
  ['a check that was refused', 'unknown', { status: 403 }, null],
  ['a check that did not succeed', 'unknown', { reply: { success: false } }, null],
  ['a branch that cannot be read', 'unknown', linked, 500],
])('the path of a payment for %s is %s', async (_case, path, link, branchStatus) => {
  demo.controls.behave({ path: 'link-status', ...link })
  if (branchStatus) demo.controls.behave({ path: 'by-store', status: branchStatus })
  expect(await paymentPath()).toBe(path)
  await noticesShown()
  expect(toasts).toEqual([])
})
