import type { Router } from 'vue-router'
import { isByAddress } from '@/core/navigation/router'
import { ownSession } from '@/core/storage/tabSession'

/**
 * Codes and numbers repeat from store to store: after a change of store, the browser's "back" would open a record of the
 * new store under the last one's address. So each address in the browser's history knows its store, and one of another
 * store leads to the dashboard.
 */
export function keepToStore(router: Router): void {
  const database = () => ownSession.value.store?.StoreDB
  router.beforeEach((to) => {
    const visitedIn = window.history.state?.store
    const isOfStore = to.name !== 'stock' && (to.meta.access ?? 'employee') === 'employee'
    if (!visitedIn || visitedIn === database() || !isOfStore || !isByAddress(to)) return true
    return { name: 'stock', replace: true }
  })
  router.afterEach((_to, _from, failure) => {
    if (!failure) window.history.replaceState({ ...window.history.state, store: database() }, '')
  })
}
