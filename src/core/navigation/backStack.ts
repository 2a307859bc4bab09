import { ref, shallowRef } from 'vue'
import type { RouteLocationNormalizedLoaded, RouteLocationRaw, Router } from 'vue-router'
import { getPreference, setPreference } from '@/core/storage/preferences'
import { stored } from '@/core/storage/stored'
import type { RouteName } from './destination'

/** A visited screen. Records handed over in memory are not part of it: only plain values are kept. */
interface Visit {
  name: string | null
  path: string
  fullPath: string
  params: Record<string, unknown>
  query: Record<string, unknown>
  hash: string
  /** The next screen takes its place. */
  givesWay?: boolean
  /** Of its query, what only names a tab or a filter. */
  viewKeys?: string[]
}

const key = 'tessora_nav_stack'
const limit = 300

const visits = shallowRef<Visit[]>([])
const isReady = ref(false)
/** The target of a running "back" navigation, which must not be recorded as a new visit. */
let returningTo: string | null = null

/** Whether the running navigation to this address is a "back". */
export const isReturningTo = (fullPath: string) => fullPath === returningTo

/** Records visited screens, so that "back" works the same in every host and after a reload. */
export async function installNavBack(router: Router): Promise<void> {
  const loaded = loadRouteStack()
  router.afterEach(async (to, _from, failure) => {
    // The route guard may have redirected the "back" navigation.
    if (failure || (to.redirectedFrom ?? to).fullPath === returningTo) return
    await loaded
    record(to)
  })
  visits.value = await loaded
  isReady.value = true
}

/** Whether "back" leads anywhere. Reactive: a template that calls it updates after each navigation. */
export function hasBackTarget(router: Router, _route?: RouteLocationNormalizedLoaded): boolean {
  return isReady.value && backTarget(router) >= 0
}

/** Whether "back" leads to this screen: the user came from there. */
export const leadsBackTo = (router: Router, name: RouteName) => visits.value[backTarget(router)]?.name === name

/**
 * Goes back. False when there is no earlier screen or the current one blocks leaving; the history is then unchanged.
 */
export async function navigateBack(router: Router): Promise<boolean> {
  return revisit(router, backTarget(router), 'push')
}

/**
 * Ends an errand at the screen where it began, so that "back" doesn't lead through the errand again. Where it ends at a new
 * one, such as an item under its new code, "back" leads to no earlier visit of the old one either.
 */
export async function navigateHome(router: Router, home: RouteLocationRaw): Promise<void> {
  const place = identity(snapshot(router.resolve(home) as RouteLocationNormalizedLoaded))
  const index = visits.value.findLastIndex((visit) => identity(visit) === place)
  if (index >= 0) return void (await revisit(router, index, 'replace'))
  const ended = identity(snapshot(router.currentRoute.value))
  visits.value = visits.value.filter((visit) => identity(visit) !== ended)
  await router.replace(home)
}

async function revisit(router: Router, index: number, how: 'push' | 'replace'): Promise<boolean> {
  const target = visits.value[index]
  if (!target) return false
  try {
    const location = router.resolve(locationOf(target))
    returningTo = location.fullPath
    if (await router[how](location)) return false
    visits.value = visits.value.slice(0, index + 1)
    void saveRouteStack()
    return true
  } catch (error) {
    console.error('[NavBack] navigateBack() - Navigation failed:', error)
    return false
  } finally {
    returningTo = null
  }
}

function record(route: RouteLocationNormalizedLoaded): void {
  const visit = snapshot(route)
  if (!visit.name && ['', '/'].includes(visit.path)) return
  const earlier = visits.value
  const last = earlier.at(-1)
  const isReplaced = last && (last.givesWay || identity(last) === identity(visit))
  if (route.meta.isSignIn === true) visits.value = []
  else visits.value = [...(isReplaced ? earlier.slice(0, -1) : earlier), visit].slice(-limit)
  void saveRouteStack()
}

function backTarget(router: Router): number {
  if (visits.value.length < 2) return -1
  const here = identity(snapshot(router.currentRoute.value))
  return visits.value.slice(0, -1).findLastIndex((visit) => identity(visit) !== here)
}

function snapshot(route: RouteLocationNormalizedLoaded): Visit {
  const { name, path, fullPath, hash } = route
  return {
    name: name ? String(name) : null,
    path,
    fullPath,
    params: plainValues(route.params),
    query: plainValues(route.query),
    hash,
    givesWay: Boolean(route.meta.isSignIn),
    viewKeys: route.meta.viewKeys,
  }
}

function plainValues(values: Record<string, unknown>): Record<string, unknown> {
  const isPlain = (value: unknown): boolean =>
    Array.isArray(value) ? value.every(isPlain) : typeof value !== 'object' || value === null
  return Object.fromEntries(Object.entries(values).filter(([, value]) => isPlain(value)))
}

/** Two visits of one screen with the same parameters and query, in any order, are the same place, whatever its tab. */
function identity({ name, params, query, hash, fullPath, viewKeys = [] }: Visit): string {
  const sorted = (values: Record<string, unknown>) =>
    JSON.stringify(
      Object.entries(values)
        .filter(([key]) => !viewKeys.includes(key))
        .sort(([a], [b]) => (a < b ? -1 : 1)),
    )
  return name ? [name, sorted(params), sorted(query), hash].join('|') : fullPath
}

function locationOf({ name, params, query, hash, fullPath }: Visit): RouteLocationRaw {
  return name ? ({ name, params, query, hash } as RouteLocationRaw) : fullPath
}

/** A reload finds the tab's own. What was kept last is for an app that starts again, and for a new tab. */
async function loadRouteStack(): Promise<Visit[]> {
  try {
    const list: unknown = stored.visits.read() ?? JSON.parse((await getPreference(key)) ?? '[]')
    return Array.isArray(list) ? (list as Visit[]).filter(Boolean) : []
  } catch (error) {
    console.error('[NavBack] loadRouteStack() - Error:', error)
    return []
  }
}

async function saveRouteStack(): Promise<void> {
  stored.visits.write(visits.value)
  try {
    await setPreference(key, JSON.stringify(visits.value))
  } catch (error) {
    console.error('[NavBack] saveRouteStack() - Error:', error)
  }
}
