/*
 * Mounts the real router with small screens that log each run of their setup, to pin down which
 * address changes rebuild a screen and which only change its state. The log and the two address
 * refs are shared, and each build of a record replaces the refs, so the tests read those of the
 * latest one.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { h, type Ref } from 'vue'
import { RouterView } from 'vue-router'
import { addressValue, useAddressState } from './links/address'
import { reloadScreen } from './reload'
import { router } from './router'
import ScreenView from './ScreenView.vue'

let built: string[]
let tab: Ref<string>
let search: Ref<string>
let page: ReturnType<typeof mount>

const record = {
  setup() {
    built.push(addressValue('id'))
    tab = useAddressState('tab', ['invoices', 'payments'])
    search = useAddressState('search')
    return () => null
  },
}
const shell = {
  setup() {
    built.push('shell')
    return () => h(ScreenView)
  },
}
/**
 * Changes of these two query keys alone don't make another record, so they must not cause a
 * rebuild.
 */
const meta = { viewKeys: ['tab', 'search'] }
router.addRoute({
  path: '/',
  component: ScreenView,
  children: [
    { path: 'customer', component: record, meta },
    { path: 'ticket/:id', component: record, meta },
    { path: 'erp', component: shell, children: ['stock', 'sync'].map((path) => ({ path, component: record, meta })) },
  ],
})

// The router outlives each test, so the address is set before mounting. The log then starts with
// exactly one 'A'.
beforeEach(async () => {
  await router.push('/customer?id=A')
  built = []
  page = mount(RouterView, { global: { plugins: [router] } })
  await flushPromises()
})
afterEach(() => page.unmount())

// Each expected list begins with the 'A' of the first mount. In the last row the shell appears
// once for two sections, and both sections log an empty id because their addresses have none.
it.each([
  ['another record in the query', ['/customer?id=B'], ['A', 'B']],
  ['another record in the path', ['/ticket/1', '/ticket/2'], ['A', '1', '2']],
  ['another tab of the record', ['/customer?tab=payments&id=A'], ['A']],
  ['another tab of a section', ['/erp/stock', '/erp/sync'], ['A', 'shell', '', '']],
])('builds what %s needs, and no more', async (_case, addresses, expected) => {
  for (const address of addresses) {
    await router.push(address)
    await flushPromises()
  }
  expect(built).toEqual(expected)
})

it('keeps two values that change at once in the address, through a reload of the screen', async () => {
  // Both values change before the router has moved, so the second must not write a query that
  // lacks the first.
  tab.value = 'payments'
  search.value = 'rice'
  await flushPromises()
  expect(router.currentRoute.value.query).toEqual({ id: 'A', tab: 'payments', search: 'rice' })
  expect(built).toEqual(['A'])

  reloadScreen()
  await flushPromises()
  // The second 'A' proves a new build; its refs are new too, so their values were read back from
  // the address.
  expect([built, tab.value, search.value]).toEqual([['A', 'A'], 'payments', 'rice'])
})

it('takes the first tab for one it does not know', async () => {
  await router.push('/customer?id=A&tab=nonsense')
  expect(tab.value).toBe('invoices')
})
