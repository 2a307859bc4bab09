/*
 * Runs the demo services inside the test process and routes the HTTP client's requests to them
 * through a replaced fetch. Calling useDemo registers hooks, so it belongs at the top of a test
 * file or in a describe block, not inside a running test. Before each test the demo state is put
 * back and a session is stored; afterwards the test fails if a response carried the fault header.
 */
import { afterEach, beforeEach, expect } from 'vitest'
import { createDemo, type DemoServer } from '@demo/demo'
import { faultHeader } from '@demo/hosts'
import { http } from '@/core/requests/http'
import type { EmployeeRecord, StoreRecord } from '@/core/storage/records'
import { Storage } from '@/core/storage/storage'

/**
 * The demo services in process, behind the client's own HTTP client:
 *
 *     const demo = useDemo()
 *     await dispatch('createSupplier', supplier)
 *     expect(demo.controls.requests('supplier')).toHaveLength(1)
 */
export function useDemo(options: { items?: number } = {}): DemoServer {
  const demo = createDemo({ items: 200, ...options })
  const faults: string[] = []
  http.defaults.adapter = 'fetch'
  http.defaults.env = {
    ...http.defaults.env,
    fetch: async (input: RequestInfo | URL, init?: RequestInit) => {
      const request = new Request(input, init)
      // The race lets a called-off request reject at once, even while the demo app is still
      // working on its answer.
      const response = await Promise.race([demo.app.fetch(request), aborted(request.signal)])
      const fault = response.headers.get(faultHeader)
      if (fault) faults.push(`${fault}: ${request.method} ${request.url}`)
      return response
    },
  } as typeof http.defaults.env
  beforeEach(async () => {
    demo.controls.reset()
    demo.world.restart()
    // Comes after the restart, because the session is filled with records read from the world.
    await signIn(demo)
  })
  // Emptying the list while checking it keeps one test's faults from failing the next.
  afterEach(() => expect(faults.splice(0), 'requests that the demo services could not answer').toEqual([]))
  return demo
}

function aborted(signal: AbortSignal): Promise<never> {
  return new Promise((_, reject) =>
    signal.addEventListener('abort', () => reject(new DOMException('The request was called off.', 'AbortError'))),
  )
}

/** A session as the sign-in leaves it: account, first store and its manager. */
async function signIn({ world }: DemoServer): Promise<void> {
  const store = world.storeOf(undefined)
  await Storage.setDeviceID('device-1')
  await Storage.setMobileUser({ email: world.account.email, id: world.account.id })
  await Storage.setAllStores(world.storeInfos as StoreRecord[])
  await Storage.setCurrentStore(store.info as StoreRecord)
  await Storage.setAllUsers(store.employees.rows as EmployeeRecord[])
  await Storage.setCurrentUser(store.employees.find(102) as EmployeeRecord)
  await Storage.setAllSecurities(store.groups.rows)
}
