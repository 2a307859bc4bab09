import { onScopeDispose, unref, type MaybeRef } from 'vue'
import { isByAddress, router } from '@/core/navigation/router'
import { placeOf } from '@/core/navigation/viewKeys'

/** What was looked for on each screen when it was left. */
const left = new Map<string, string>()
let isComingBack = false

router.beforeResolve((to) => {
  isComingBack = isByAddress(to)
  // Another store has other customers, and another employee looks for something else.
  if (to.meta.isSignIn) left.clear()
})

/**
 * Whoever opens one record after the other comes back to the list each time, and finds it as it was searched. The menu
 * leads to a fresh one. Call it before the first search; it answers whether there was anything to go on with.
 *
 *     const filter = reactive({ Name: '', Limit: 50 })
 *     keepFilter(filter)
 */
export function keepFilter(filter: MaybeRef<object>): boolean {
  const place = placeOf(router.currentRoute.value)
  const kept = isComingBack ? left.get(place) : undefined
  isComingBack = false
  if (kept) Object.assign(unref(filter), JSON.parse(kept))
  onScopeDispose(() => left.set(place, JSON.stringify(unref(filter))))
  return Boolean(kept)
}
