import { createRegistry, type AllActions, type AllGetters, type AllMutations, type Payload, type Result } from '@/core/registry'
import { rootModule } from './root'
import { timeModule } from './time'

/** Modules that share one name space, in the order in which two handlers of one name run. */
const shared = {
  rootModule,
  timeModule,
}

/** Modules whose names begin with their key: `dispatch('network/initNetworkMonitoring')`. */
const own = {}

/**
 * The client's data store: every request to a service is one of its actions, typed by name.
 *
 *     const supplier = await dispatch('getSupplier', code)
 */
export const store = createRegistry(shared, own)

export const { commit, dispatch, getters } = store


/** What an action receives: `async getAllStock({ commit }: Context<State>): Promise<void>`. */
export interface Context<State> {
  state: State
  // Written as methods, whose types are looked up only where they are called: modules may dispatch to each other.
  commit<Name extends keyof AllMutations<typeof shared, typeof own>>(name: Name, ...payload: Payload<AllMutations<typeof shared, typeof own>[Name]>): void
  dispatch<Name extends keyof AllActions<typeof shared, typeof own>>(name: Name, ...payload: Payload<AllActions<typeof shared, typeof own>[Name]>): Result<AllActions<typeof shared, typeof own>[Name]>
  getters: { readonly [Name in keyof AllGetters<typeof shared, typeof own>]: Result<AllGetters<typeof shared, typeof own>[Name]> }
}
