/*
 * Runs `keepChanges` inside effect scopes that stand for pages: stopping a scope is leaving the
 * page, which sets off its `onScopeDispose`. Only the question is mocked, so what is kept can be
 * seen in `localStorage`.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { ask } from '@/core/dialogs/questions'
import { keptWork } from '@/core/storage/keptWork'
import { commit, getters } from '@/store/store'
import { keepChanges } from './keptChanges'

// Each question is answered with "Go On". The mock records its calls, so the second test can read
// the text that was asked.
vi.mock('@/core/dialogs/questions', () => ({ ask: vi.fn(async () => ({ by: 'confirm' })) }))

it('offers no longer what turns out to be saved already', async () => {
  const kept = keptWork<{ text: string }>('changes.Profile', `account ${getters.getMainCustomerID}`)
  kept.keep({ text: 'saved in the last moment' })
  kept.leave()

  const goOn = vi.fn<(left: { text: string }) => void>()
  const form = effectScope()
  form.run(() => keepChanges({ name: 'Profile', changes: () => null, goOn }))
  await vi.waitFor(() => expect(goOn).toHaveBeenCalledWith({ text: 'saved in the last moment' }))
  // Nothing is changed in this form, so leaving it gives up the kept work. That works because
  // going on had marked it as this page's own.
  form.stop()
  expect(localStorage).toHaveLength(0)
})

it('says whose changes it offers, and hands on only them', async () => {
  const goOn = vi.fn<(left: { text: string }) => void>()
  const openForm = (typed: { text: string } | null) => {
    const form = effectScope()
    form.run(() => keepChanges({ name: 'Payment', changes: () => typed, goOn, describe: ({ text }) => text }))
    return form
  }
  commit('setCurrentUser', { id: 1, Username: 'Bwalya' })
  const form = openForm({ text: 'Kafue Road' })
  await vi.waitFor(() => expect(Object.values(localStorage).join()).toContain('Kafue Road'))
  // With `describe` and something typed, leaving keeps the entry for the next form.
  form.stop()

  // Another user signs in, so the question has to name Bwalya in place of "you", while `goOn` gets
  // the text without `begunBy`.
  commit('setCurrentUser', { id: 2, Username: 'Chanda' })
  openForm(null)
  await vi.waitFor(() => expect(goOn).toHaveBeenCalledWith({ text: 'Kafue Road' }))
  expect(vi.mocked(ask).mock.lastCall![0]).toMatchObject({
    text: expect.stringContaining('What Bwalya typed') as string,
  })
})
