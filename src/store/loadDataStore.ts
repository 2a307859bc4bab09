type StoreModule = typeof import('./store')

let loaded: Promise<StoreModule> | undefined

/** Loads the data store on demand. Code that runs before sign-in uses this, to keep the sign-in page small. */
export function loadDataStore(): Promise<StoreModule> {
  loaded ??= import('./store').then((module) => {
    void module.dispatch('network/initNetworkMonitoring')
    return module
  })
  // If loading failed, for example offline, the next call tries again.
  loaded.catch(() => (loaded = undefined))
  return loaded
}
