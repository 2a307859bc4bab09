import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { keptWork } from '@/core/storage/keptWork'
import { getters } from '@/store/store'
import { keepChanges } from './keptChanges'

vi.mock('@/core/dialogs/questions', () => ({ ask: async () => ({ by: 'confirm' }) }))

it('offers no longer what turns out to be saved already', async () => {
  const kept = keptWork<{ text: string }>('changes.Profile', `account ${getters.getMainCustomerID}`)
  kept.keep({ text: 'saved in the last moment' })
  kept.leave()

  const goOn = vi.fn<(left: { text: string }) => void>()
  const form = effectScope()
  form.run(() => keepChanges({ name: 'Profile', changes: () => null, goOn }))
  await vi.waitFor(() => expect(goOn).toHaveBeenCalledWith({ text: 'saved in the last moment' }))
  form.stop()
  expect(localStorage).toHaveLength(0)
})
