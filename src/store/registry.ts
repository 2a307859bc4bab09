import { computed, reactive, type ComputedRef } from 'vue'

/* eslint-disable @typescript-eslint/no-explicit-any, @typescript-eslint/no-empty-object-type -- the constraints below must take every payload and state */
type Mutations = Record<string, (state: any, payload: any) => void>
type Actions = Record<string, (context: any, payload: any) => Promise<any>>
type Getters = Record<string, (state: any, getters: any) => unknown>

export interface StoreModule<State extends object, G extends Getters, M extends Mutations, A extends Actions> {
  state: () => State
  getters?: G
  mutations?: M
  actions?: A
  /** "store": belongs to the current store and starts anew when another one becomes current. "page": lives as long as the page. */
  lifetime?: 'store' | 'page'
}

type AnyModule = StoreModule<any, any, any, any>
type Modules = Record<string, AnyModule>

/** States the shape of a module; the types of its names follow from what it holds. */
export function defineModule<
  State extends object,
  G extends Getters = {},
  M extends Mutations = {},
  A extends Actions = {},
>(module: StoreModule<State, G, M, A>): StoreModule<State, G, M, A> {
  return module
}

type Merge<Union> = (Union extends unknown ? (value: Union) => void : never) extends (value: infer All) => void
  ? All
  : never
type Named<M extends Modules, Part extends 'getters' | 'mutations' | 'actions'> = Merge<
  { [Key in keyof M]: NonNullable<M[Key][Part]> }[keyof M]
>
type Prefixed<M extends Modules, Part extends 'getters' | 'mutations' | 'actions'> = Merge<
  {
    [Key in keyof M & string]: {
      [Name in keyof NonNullable<M[Key][Part]> & string as `${Key}/${Name}`]: NonNullable<M[Key][Part]>[Name]
    }
  }[keyof M & string]
>
export type Payload<Handler> = Handler extends (first: any, ...payload: infer P) => unknown ? P : never
export type Result<Handler> = Handler extends (...all: any[]) => infer R ? R : never

export type AllActions<Shared extends Modules, Namespaced extends Modules> = Named<Shared, 'actions'> &
  Prefixed<Namespaced, 'actions'>
export type AllMutations<Shared extends Modules, Namespaced extends Modules> = Named<Shared, 'mutations'> &
  Prefixed<Namespaced, 'mutations'>
export type AllGetters<Shared extends Modules, Namespaced extends Modules> = Named<Shared, 'getters'> &
  Prefixed<Namespaced, 'getters'>

export interface Registry<Shared extends Modules, Namespaced extends Modules> {
  getters: { readonly [Name in keyof AllGetters<Shared, Namespaced>]: Result<AllGetters<Shared, Namespaced>[Name]> }
  commit<Name extends keyof AllMutations<Shared, Namespaced>>(
    name: Name,
    ...payload: Payload<AllMutations<Shared, Namespaced>[Name]>
  ): void
  dispatch<Name extends keyof AllActions<Shared, Namespaced>>(
    name: Name,
    ...payload: Payload<AllActions<Shared, Namespaced>[Name]>
  ): Result<AllActions<Shared, Namespaced>[Name]>
  /** Another store became current: what belongs to the last one is dropped. */
  forgetStore(): void
}

/**
 * The client's data store. Some thirty of its actions have no caller: they record how a request that the services offer is
 * made, ready for the screen that comes to need it. `shared` modules join one name space, where a name that two of them
 * define runs both in the order of the list; the names of `namespaced` modules begin with the module's key and a slash.
 * Getters and actions have tables of their own, so they may share a name.
 */
export function createRegistry<Shared extends Modules, Namespaced extends Modules>(
  shared: Shared,
  namespaced: Namespaced,
): Registry<Shared, Namespaced> {
  const getters: Record<string, unknown> = {}
  const mutations = new Map<string, ((payload: unknown) => void)[]>()
  const actions = new Map<string, ((payload: unknown) => Promise<unknown>)[]>()
  const resets: (() => void)[] = []
  /** Rises when another store becomes current: replies to the previous store's requests are then ignored. */
  let turn = 0

  const registry = {
    getters,
    commit(name: string, payload?: unknown) {
      for (const run of mutations.get(name) ?? []) run(payload)
    },
    async dispatch(name: string, payload?: unknown) {
      const handlers = actions.get(name) ?? []
      return handlers.length > 1 ? Promise.all(handlers.map((run) => run(payload))) : handlers[0]?.(payload)
    },
    forgetStore() {
      turn += 1
      resets.forEach((reset) => reset())
    },
  }

  for (const module of Object.values(shared)) register(module, '')
  for (const [key, module] of Object.entries(namespaced)) register(module, `${key}/`)
  return registry as unknown as Registry<Shared, Namespaced>

  function register(module: AnyModule, prefix: string) {
    const state = reactive(module.state())
    const context = { state, ...registry }
    const isOfStore = module.lifetime !== 'page'
    const contextNow = () => {
      const mine = turn
      return isOfStore
        ? {
            ...context,
            commit: (name: string, payload: unknown) => {
              if (mine === turn) registry.commit(name, payload)
            },
          }
        : context
    }
    for (const [name, read] of Object.entries<Getters[string]>(module.getters ?? {})) {
      const value: ComputedRef<unknown> = computed(() => read(state, getters))
      Object.defineProperty(getters, prefix + name, { get: () => value.value, enumerable: true })
    }
    for (const [name, change] of Object.entries<Mutations[string]>(module.mutations ?? {})) {
      add(mutations, prefix + name, (payload: unknown) => change(state, payload))
    }
    for (const [name, run] of Object.entries<Actions[string]>(module.actions ?? {})) {
      add(actions, prefix + name, (payload: unknown) => run(contextNow(), payload))
    }
    if (isOfStore) resets.push(() => Object.assign(state, module.state()))
  }
}

function add<Handler>(table: Map<string, Handler[]>, name: string, handler: Handler) {
  table.set(name, [...(table.get(name) ?? []), handler])
}
