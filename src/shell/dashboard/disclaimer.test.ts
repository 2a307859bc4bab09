/*
 * Walks through two demo stores and counts the notices that open. The first store comes up twice
 * in a row, so its second turn has to stay silent.
 */
import { expect, it, vi } from 'vitest'
import { openQuestions } from '@/core/dialogs/questions'
import { commit, getters } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { explainDutyOnce } from './disclaimer'

const { world } = useDemo()

it('tells each store once of its duty', async () => {
  const [first, second] = world.storeInfos
  const told: number[] = []
  for (const store of [first!, first!, second!]) {
    commit('setCurrentStore', store)
    await vi.waitFor(() => expect(getters.getCurrentStore?.StoreDB).toBe(store.StoreDB))
    const explained = explainDutyOnce()
    // With a notice open, `explained` settles only after the answer below; without one it settles
    // by itself and ends the race.
    await Promise.race([explained, vi.waitFor(() => expect(openQuestions).toHaveLength(1), 10_000)])
    told.push(openQuestions.length)
    openQuestions[0]?.answer({ by: 'cancel', confirmed: false, values: {} })
    await explained
  }
  expect(told).toEqual([1, 0, 1])
})
