import { createRouter, createWebHashHistory, createWebHistory, type RouteLocationRaw } from 'vue-router'
import { installNavBack, navigateBack } from './backStack'
import { currentHost } from '@/core/hosts/host'

/** Who may open a route: anybody, a signed-in account, an account with a chosen store, or an employee signed in to it. */
export type Access = 'open' | 'account' | 'store' | 'employee'

declare module 'vue-router' {
  interface RouteMeta {
    access?: Access
    /** "Back" never crosses a sign-in screen. */
    isSignIn?: boolean
    requiresOtpVerification?: boolean
  }
}

/**
 * The one router. `main.ts` gives it the route table and the guard; actions and screens only navigate.
 * "Back" returns to the screen the user worked on before, not to the browser's last entry.
 */
export const router = createRouter({
  history: currentHost() === 'browser' ? createWebHistory('/') : createWebHashHistory('/'),
  routes: [],
  sensitive: true,
  scrollBehavior: (_to, _from, saved) => saved ?? { top: 0 },
})

const step = router.go.bind(router)
router.back = () => navigateBack(router)
router.go = (delta) => (delta === -1 ? navigateBack(router) : step(delta))

void installNavBack(router)

/** The route as it is now, for actions that must know where they run. */
export const currentRouteName = () => router.currentRoute.value.name ?? null

/**
 * Goes to a screen. A navigation that the guard turns elsewhere, or a newer one, counts as done. Sign-in screens give way
 * to the next one, so that the browser's "back" returns to the choice of a store, never to a code that was used.
 */
export async function goTo(location: RouteLocationRaw): Promise<void> {
  const { meta, name } = router.currentRoute.value
  await (meta.isSignIn && name !== 'SelectStore' ? router.replace(location) : router.push(location))
}
