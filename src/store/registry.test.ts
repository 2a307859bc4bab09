/*
 * Checks how the registry runs names that modules share, prefixes the names of namespaced modules,
 * and clears or shields state when the current store changes. Most cases use two small modules
 * whose mutation and action names collide on purpose.
 */
import { expect, it } from 'vitest'
import { createRegistry, defineModule } from './registry'

interface State {
  list: string[]
}

const stores = defineModule({
  lifetime: 'page',
  state: (): State => ({ list: [] }),
  getters: { getStores: (state: State) => state.list },
  mutations: {
    setAllStores: (state: State, list: string[]) => {
      state.list = list
    },
  },
  actions: { load: async (_: unknown, name: string): Promise<string> => `first ${name}` },
})
const transfers = defineModule({
  state: (): State => ({ list: [] }),
  getters: { getTransferStores: (state: State) => state.list },
  mutations: {
    setAllStores: (state: State, list: string[]) => {
      // Copied first because `reverse` works in place and both handlers receive the same array;
      // otherwise the list held by `stores` would turn round too.
      state.list = [...list].reverse()
    },
  },
  actions: { load: async (_: unknown, name: string): Promise<string> => `second ${name}` },
})

const make = () =>
  createRegistry(
    { stores, transfers },
    { network: defineModule({ state: () => ({}), actions: { start: async (): Promise<string> => 'started' } }) },
  )

it('runs both handlers of a name, in order', async () => {
  const store = make()
  store.commit('setAllStores', ['a', 'b'])
  expect([store.getters.getStores, store.getters.getTransferStores]).toEqual([
    ['a', 'b'],
    ['b', 'a'],
  ])
  // Two handlers make `dispatch` answer with an array; a single one gives its bare result.
  expect(await store.dispatch('load', 'x')).toEqual(['first x', 'second x'])
})

it('reaches a module of its own only by its full name', async () => {
  const store = make()
  expect(await store.dispatch('network/start')).toBe('started')
  // The cast gets the unprefixed name past the compiler. An unknown action resolves to undefined
  // and does not throw.
  expect(await (store.dispatch as (name: string) => Promise<unknown>)('start')).toBeUndefined()
})

it('drops what belongs to a store when another one becomes current', () => {
  const store = make()
  store.commit('setAllStores', ['a', 'b'])
  store.forgetStore()
  // `stores` lives as long as the page and keeps its list; `transfers` has no lifetime set and
  // starts anew.
  expect([store.getters.getStores, store.getters.getTransferStores]).toEqual([['a', 'b'], []])
})

it('lets nothing that was asked for the last store arrive in the next one', async () => {
  let answer = (_list: string[]) => {}
  const slow = defineModule({
    state: (): State => ({ list: [] }),
    getters: { getSlow: (state: State) => state.list },
    mutations: {
      setSlow: (state: State, list: string[]) => {
        state.list = list
      },
    },
    actions: {
      async loadSlow({ commit }: { commit: (name: string, payload: unknown) => void }): Promise<void> {
        // The executor runs during `dispatch`, so `answer` is already the real resolver when the
        // test calls it.
        commit('setSlow', await new Promise<string[]>((resolve) => (answer = resolve)))
      },
    },
  })
  const store = createRegistry({ slow }, {})
  const late = store.dispatch('loadSlow')
  store.forgetStore()
  answer(['of the last store'])
  await late
  expect(store.getters.getSlow).toEqual([])
})
