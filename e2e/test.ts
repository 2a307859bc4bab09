import { randomUUID } from 'node:crypto'
import { test as base, expect, type Page } from '@playwright/test'
import type { Behaviour, ReceivedRequest } from '../demo/controls.ts'
import { hostPaths } from '../demo/hosts.ts'
import { watchForFaults } from './faults.ts'
import { answered, countRequests, watchNotices } from './soundness.ts'
import { signedIn } from './session.ts'

export { expect } from '@playwright/test'
export type { Page } from '@playwright/test'

/** The offline worker stands between the client and the services. */
export async function workerIsUp(page: Page) {
  if (page.url() === 'about:blank') await page.goto('/stock')
  await page.waitForFunction(() => navigator.serviceWorker.controller?.state === 'activated')
}

interface DemoControl {
  /** Makes an address fail, answer late or answer with given data. */
  behave: (behaviour: Behaviour) => Promise<void>
  /** What the services received at addresses that hold the text. */
  received: (path: string, method?: string) => Promise<ReceivedRequest[]>
}

/**
 * Every test has a shop of its own. `demo` steers its services, `signIn` opens the client behind the sign-in:
 *
 *     test('an item is found', async ({ page, signIn }) => {
 *       await signIn()
 *       await page.goto('/stock-search')
 *
 * A test fails on an uncaught error and on a request that the demo services have no handler for. One that provokes
 * such a fault says so first: `expectFault(/Boom/)`.
 */
export const test = base.extend<{
  demo: DemoControl
  expectFault: (pattern: RegExp) => void
  signIn: (session?: Parameters<typeof signedIn>[1]) => Promise<void>
  /** The words of every notice so far, also of those that are gone: `expect(appeared.splice(0)).toEqual([])`. */
  appeared: string[]
}>({
  context: async ({ context, baseURL }, use) => {
    await context.addCookies([{ name: 'demo-shop', value: randomUUID(), url: baseURL! }])
    await countRequests(context)
    await use(context)
    // A request that a flow has left on its way would fail now, outside of any test, and with it the whole run.
    for (const routed of [context, ...context.pages()]) await routed.unrouteAll({ behavior: 'ignoreErrors' })
  },
  expectFault: [
    async ({ context }, use) => {
      const faults: string[] = []
      const expected: RegExp[] = []
      watchForFaults(context, (fault) => faults.push(fault))
      await use((pattern) => void expected.push(pattern))
      const unexpected = faults.filter((fault) => !expected.some((pattern) => pattern.test(fault)))
      expect(unexpected, 'uncaught errors and requests without a demo handler').toEqual([])
    },
    { auto: true },
  ],
  demo: async ({ context, page }, use) => {
    const control = `${hostPaths.root}control`
    let isSlowed = false
    await use({
      async behave({ path, ...rest }) {
        // A load that is still under way would use up a fault meant for the next one. Slowed ones are under way on purpose.
        if (rest.times && !isSlowed && page.url() !== 'about:blank') await answered(page, 100)
        isSlowed ||= Boolean(rest.delay)
        await context.request.post(`${control}/behave`, {
          data: path instanceof RegExp ? { ...rest, pattern: path.source } : { ...rest, path },
        })
      },
      async received(path, method) {
        return (
          await context.request.get(`${control}/received`, { params: method ? { path, method } : { path } })
        ).json()
      },
    })
  },
  signIn: async ({ page, serviceWorkers }, use) => {
    await use(async (session) => {
      await signedIn(page, session)
      if (serviceWorkers === 'allow') await workerIsUp(page)
    })
  },
  appeared: async ({ context }, use) => {
    const appeared: string[] = []
    await watchNotices(context, (words) => appeared.push(words))
    await use(appeared)
  },
})
