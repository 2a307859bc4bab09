import { createRouter, createWebHashHistory, createWebHistory, type RouteLocationNormalized } from 'vue-router'
import { installNavBack, isReturningTo, navigateBack, navigateHome } from './backStack'
import type { Destination, PlainRouteName, RouteName } from './destination'
import { holdNavigations, keepPlaceWhileBusy } from './waiting/heldNavigation'
import { reloadScreen } from './reload'
import { forgetEntries, mayReplaceEntries } from './unsaved'
import { isOtherRecord, isSameScreen } from './viewKeys'
import { currentHost } from '@/core/hosts/host'
import { hideAddressSignIn } from './links/addressSignIn'

/** Who may open a route: anybody, a signed-in account, an account with a chosen store, or an employee signed in to it. */
export type Access = 'open' | 'account' | 'store' | 'employee'

declare module 'vue-router' {
  interface RouteMeta {
    access?: Access
    /**
     * Whose session the screen works with, where its access doesn't say it. Another tab may change the rest meanwhile:
     * head office goes on while the user moves from store to store beside it.
     */
    worksFor?: 'store' | 'account' | 'nobody'
    /** "Back" never crosses a sign-in screen, unless it is but a choice on the way: then "back" leads past it. */
    isSignIn?: boolean | 'on the way'
    requiresOtpVerification?: boolean
  }
}

hideAddressSignIn()
keepPlaceWhileBusy(() => router.options.history.state.position)

/**
 * The one router. `main.ts` gives it the route table and the guard; actions and screens only navigate.
 * "Back" returns to the screen the user worked on before, not to the browser's last entry.
 */
export const router = createRouter({
  history: currentHost() === 'browser' ? createWebHistory('/') : createWebHashHistory('/'),
  routes: [],
  sensitive: true,
  scrollBehavior: (to, from, saved) =>
    saved ?? (to.path === from.path && to.meta.viewKeys?.length ? false : { top: 0 }),
})

const step = router.go.bind(router)
router.back = () => router.go(-1)
router.go = (delta) => (delta === -1 ? navigateBack(router) : step(delta))

holdNavigations(router)
void installNavBack(router)

router.afterEach((to, from, failure) => {
  if (!failure && isOtherRecord(to, from)) reloadScreen()
})

/** Where the link leads that is being followed. */
let linkedTo: string | null = null

/**
 * Follows a link that comes from outside, such as a companion app's or an announcement's. The screen then asks for its
 * right, as it does for its address. A text is a path.
 */
export async function followLink(link: Destination | string): Promise<void> {
  linkedTo = router.resolve(link).fullPath
  try {
    await goTo(link as Destination)
  } finally {
    linkedTo = null
  }
}

/**
 * Whether a navigation follows the address, a reload, "back" or "forward", or a link from outside, and no link or button of
 * the client. But for such a link, the browser then stands at the address before the client does.
 */
export function isByAddress({ redirectedFrom, fullPath }: RouteLocationNormalized): boolean {
  const asked = redirectedFrom?.fullPath ?? fullPath
  return (
    isReturningTo(asked) || asked === linkedTo || router.resolve(router.options.history.location).fullPath === asked
  )
}

/** The route as it is now, for actions that must know where they run. */
export const currentRouteName = () => (router.currentRoute.value.name ?? null) as RouteName | null

/**
 * Goes to a screen. A navigation that the guard turns elsewhere, or a newer one, counts as done. Sign-in screens give way
 * to the next one, so that the browser's "back" returns to the choice of a store, never to a code that was used.
 *
 *     await goTo({ name: 'supplier-update', query: { id: code } })
 */
export async function goTo(destination: Destination, { replace = false } = {}): Promise<void> {
  const { meta, name } = router.currentRoute.value
  const givesWay = replace || (meta.isSignIn && name !== 'SelectStore')
  await (givesWay ? router.replace(destination) : router.push(destination))
}

/** Opens a screen at its beginning, also the one that is open: its entry in the menu is pressed to see what is new. */
export async function openAnew(name: PlainRouteName): Promise<void> {
  const isOpen = isSameScreen(router.resolve({ name } as Destination), router.currentRoute.value)
  if (isOpen && !(await mayReplaceEntries())) return
  await goTo({ name } as Destination)
  if (isOpen) reloadScreen()
}

/** Goes to a screen when the work on this one is over: "back" then skips what lay between, and nothing is asked. */
export async function returnTo(destination: Destination): Promise<void> {
  forgetEntries()
  await navigateHome(router, destination)
}
