/*
 * Sets the demo service's replies by path and checks what the link functions return, which toasts
 * they show and whether the login opens. A payment's path depends on the link and, for a linked
 * employee, on the branch, so the tests vary both replies. Toasts, dialogs and the branch in the
 * data store outlast a single call, which is why the last test counts from where it began and
 * clears the branch first.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { mount } from '@vue/test-utils'
import { dialogs } from '@/core/dialogs/dialogs'
import { toasts } from '@/core/messages/toasts'
import { markStale, readAgainIfStale } from '@/core/navigation/waiting/holding'
import { commit, dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { confirmLink, paymentPath, usePettyCash } from './link'

vi.mock('./LoginDialog.vue', () => ({ default: { render: () => null } }))

const demo = useDemo()
const linked = { reply: { success: true, linked: true } }

beforeEach(async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  await dispatch('refreshState')
})

// The text '0' counts as not set, so that employee pays directly. A 404 is an answer, "not known
// here", while a 403 or a 500 leaves the path unknown.
test.each([
  ['a linked employee', 'pettyCash', linked, null],
  ['an employee who is not linked', 'direct', { reply: { success: true, linked: '0' } }, null],
  ['an employee whom the service does not know', 'direct', { status: 404 }, null],
  ['a linked employee in a store without a branch', 'direct', linked, 404],
  ['a check that was refused', 'unknown', { status: 403 }, null],
  ['an employee whom the service calls unsuccessful', 'direct', { reply: { success: false } }, null],
  ['a branch that cannot be read', 'unknown', linked, 500],
])('the path of a payment for %s is %s', async (_case, path, link, branchStatus) => {
  demo.controls.behave({ path: 'link-status', ...link })
  if (branchStatus) demo.controls.behave({ path: 'by-store', status: branchStatus })
  expect(await paymentPath()).toBe(path)
  expect(toasts).toEqual([])
})

test('an employee whom the service calls unsuccessful is not linked, without a message', async () => {
  demo.controls.behave({ path: 'link-status', reply: { success: false } })
  const pettyCash = usePettyCash()
  await vi.waitFor(() => expect(pettyCash.isBusy).toBe(false))
  expect([pettyCash.isLinked, toasts]).toEqual([false, []])
})

test('an unconfirmed link opens the login where the payment needs one, and is told where it does not', async () => {
  demo.controls.behave({ path: 'link-status', reply: { success: false } })
  expect(await confirmLink()).toBe('unchecked')
  expect(toasts.at(-1)?.message).toBe('Could not verify account status. Proceeding to payment screen.')
  // Not awaited yet, since it settles only after the login is closed. Closing gives no username,
  // so no code is asked for.
  const strict = confirmLink({ isRequired: true })
  await vi.waitFor(() => expect(dialogs).toHaveLength(1))
  dialogs[0]!.close()
  expect(await strict).toBe('stopped')
})

test('a branch that cannot be read is told, unless one is known from before', async () => {
  const earlier = toasts.length
  let pettyCash!: ReturnType<typeof usePettyCash>
  const unavailable = { path: 'by-store', status: 500 }
  // With a known branch the failure would stay quiet, and the toast awaited below would not come.
  commit('setStoreDetails', null)
  demo.controls.behave(unavailable)
  const screen = mount({ setup: () => void (pettyCash = usePettyCash()), render: () => null })
  onTestFinished(() => screen.unmount())
  await vi.waitFor(() => expect(toasts).toHaveLength(earlier + 1))
  expect(pettyCash.accountTypes).toEqual([])

  demo.controls.reset()
  markStale()
  await readAgainIfStale()
  const known = pettyCash.accountTypes
  expect(known).not.toEqual([])
  // The successful read has left a branch in the data store. This failure falls back on its id, so
  // the account types stay and no second toast comes.
  demo.controls.behave(unavailable)
  markStale()
  await readAgainIfStale()
  expect(pettyCash.accountTypes).toEqual(known)
  expect(toasts).toHaveLength(earlier + 1)
})
