type StoreModule = typeof import('./store')

let loaded: Promise<StoreModule> | undefined

/** The data store for those who work before anybody is signed in: the sign-in page does without it until somebody types. */
export function loadDataStore(): Promise<StoreModule> {
  loaded ??= import('./store').then((module) => {
    void module.dispatch('network/initNetworkMonitoring')
    return module
  })
  // Without a network it is asked for again.
  loaded.catch(() => (loaded = undefined))
  return loaded
}
