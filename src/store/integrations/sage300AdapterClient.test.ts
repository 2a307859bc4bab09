/*
 * Calls methods of the client against the demo service and checks what was sent. Each row gives
 * the HTTP method, the path behind the service's name, the key and the call to make.
 */
import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { sage300AdapterClient as client } from './sage300AdapterClient'

const demo = useDemo()

// An undefined key means that the header must be absent. 'A/1' has to leave as A%2F1, or its slash
// would split the path, and both spellings of the sync path must reach the same address.
it.each([
  ['POST', 'config/discover', undefined, () => client.discoverSage300({})],
  ['POST', 'config/register', undefined, () => client.registerSage300({})],
  ['POST', 'config/register-bulk', 'key', () => client.registerBulkSage300('key', {})],
  ['GET', 'items/A%2F1', 'key', () => client.fetchSage300Item('key', 'A/1')],
  ['GET', 'customers/C1', 'key', () => client.fetchSage300Customer('key', 'C1')],
  ['POST', 'sales', 'key', () => client.postSage300Sale('key', {})],
  ['POST', 'sync/items', 'key', () => client.startSage300Sync('/sync/items', 'key')],
  ['POST', 'sync/items', 'key', () => client.startSage300Sync('sync/items', 'key')],
  ['GET', 'logs/sales', 'key', () => client.fetchSage300LogsByGroup('key', 'sales')],
])('%s %s goes out with the key %s', async (method, path, key, request) => {
  demo.controls.behave({ path: 'qorvsageapi', reply: { taken: true } })
  expect(await request()).toEqual({ taken: true })
  const [sent] = demo.controls.requests('qorvsageapi', method)
  expect([sent?.path.split('qorvsageapi/')[1], sent?.headers['x-api-key']]).toEqual([path, key])
})
