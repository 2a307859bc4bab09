/*
 * Drives the history of visited screens through a memory router and checks both where "back" leads
 * and which addresses are kept. Every test starts with a simulated page load, and some load again
 * halfway to play a reload. Visits must go through the helper that waits, because the history is
 * recorded only after a navigation has finished.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { computed } from 'vue'
import { createMemoryHistory, createRouter, type Router } from 'vue-router'

const screen = { template: '<i />' }
let router: Router
let back: typeof import('./backStack')

/** A page load: the module starts anew, the preferences stay. */
async function load(): Promise<void> {
  // Without the reset, the import would return the same module with its visits still in memory.
  vi.resetModules()
  back = await import('./backStack')
  router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/', name: 'login', component: screen, meta: { isSignIn: true } },
      { path: '/choice', name: 'choice', component: screen, meta: { isSignIn: 'on the way' } },
      ...['a', 'b', 'c'].map((name) => ({ path: `/${name}`, name, component: screen })),
    ],
  })
  await back.installNavBack(router)
}

async function visit(...paths: string[]): Promise<void> {
  for (const path of paths) {
    await router.push(path)
    // Recording waits for the loaded history even after the push has resolved; a timer turn lets
    // it finish before the next step.
    await new Promise((resolve) => setTimeout(resolve))
  }
}

const here = () => router.currentRoute.value.fullPath
const recorded = () =>
  (JSON.parse(localStorage.getItem('preferences.tessora_nav_stack') ?? '[]') as { fullPath: string }[]).map(
    ({ fullPath }) => fullPath,
  )

beforeEach(load)

it('leads to the screen before, and a display of it follows every visit', async () => {
  const hasBack = computed(() => back.hasBackTarget(router))
  expect(hasBack.value).toBe(false)
  // The second /a counts as a visit of its own. Going back finds /b at index 1 and cuts the list
  // there, which leaves /a and /b.
  await visit('/a', '/b', '/a')
  expect(hasBack.value).toBe(true)
  expect(await back.navigateBack(router)).toBe(true)
  expect([here(), recorded()]).toEqual(['/b', ['/a', '/b']])
})

it('skips an errand that is over, whether or not it began where it ends', async () => {
  await visit('/a', '/b?x=1', '/c')
  // Resolving turns the number 1 into text and drops the undefined `y`, so this matches the
  // recorded /b?x=1.
  await back.navigateHome(router, { name: 'b', query: { x: 1, y: undefined } })
  expect([here(), recorded()]).toEqual(['/b?x=1', ['/a', '/b?x=1']])
  // /c was cut off by the step before, so it counts as new: the current /b?x=1 is removed and /c
  // takes its place.
  await back.navigateHome(router, { name: 'c' })
  await vi.waitFor(() => expect([here(), recorded()]).toEqual(['/c', ['/a', '/c']]))
})

it('leads to no earlier visit of a screen that has ended, such as an item under its former code', async () => {
  await visit('/a?x=old', '/b', '/a?x=old')
  // Both visits of /a?x=old go, not just the last, which leaves /b before the new code.
  await back.navigateHome(router, { name: 'a', query: { x: 'new' } })
  await vi.waitFor(() => expect(recorded()).toEqual(['/b', '/a?x=new']))
})

it('counts a screen with the same query, in any order, as one place', async () => {
  // The second address equals the first and replaces it, in its own spelling; the third differs in
  // `x` and is added.
  await visit('/a?x=1&y=2', '/a?y=2&x=1', '/a?x=2')
  expect(recorded()).toEqual(['/a?y=2&x=1', '/a?x=2'])
})

it('never crosses a sign-in', async () => {
  // The sign-in at / empties the list, so /c stands alone, and "back" needs at least two visits.
  await visit('/a', '/b', '/', '/c')
  expect(await back.navigateBack(router)).toBe(false)
  expect(here()).toBe('/c')
})

it('leads past a choice on the way, and back from it', async () => {
  await visit('/a', '/choice')
  expect(await back.navigateBack(router)).toBe(true)
  expect(here()).toBe('/a')
  // The choice gives way to the next screen, so the list is /a and /b when going back.
  await visit('/choice', '/b')
  expect(await back.navigateBack(router)).toBe(true)
  expect(here()).toBe('/a')
})

it('outlives a reload', async () => {
  await visit('/a', '/b')
  await load()
  await visit('/b')
  await back.navigateBack(router)
  expect(here()).toBe('/a')
})

it.each([
  ['a reload leads on through the screens of its own tab, whatever another one has kept since', false, '/a'],
  ['a new tab goes on where the last one was', true, '/c'],
])('%s', async (_, isNewTab, before) => {
  await visit('/a', '/b')
  // Written to local storage alone, this plays another tab that saved last. The tab's own list is
  // in session storage, so clearing that makes the load fall back to this one.
  const other = { name: 'c', path: '/c', fullPath: '/c', params: {}, query: {}, hash: '' }
  localStorage.setItem('preferences.tessora_nav_stack', JSON.stringify([other]))
  if (isNewTab) sessionStorage.clear()
  await load()
  await visit('/b')
  await back.navigateBack(router)
  expect(here()).toBe(before)
})

it('stays as it was when the screen doesn’t let go', async () => {
  await visit('/a', '/b')
  // A guard that answers false makes the push resolve with a failure, and the list is cut only
  // after a success. The second attempt therefore still finds /a.
  const release = router.beforeEach(() => false)
  expect(await back.navigateBack(router)).toBe(false)
  release()
  expect(await back.navigateBack(router)).toBe(true)
  expect(here()).toBe('/a')
})
