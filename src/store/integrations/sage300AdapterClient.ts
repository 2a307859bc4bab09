/*
 * Sends requests to the Sage 300 adapter and logs their failures. Single records, postings and
 * set-up calls are built here with get and post, while item lists, customer lists and syncs go
 * through the shared adapter in common. Whichever way a request takes, its promise passes through
 * logged, which hands on the reply or the failure unchanged.
 */
import { messageOf } from '@/core/failures/messageOf'
import { get, post, sage300Adapter } from '@/core/requests/http'
import { erpAdapter } from './erpAdapter'

const common = erpAdapter(sage300Adapter)
/**
 * Without a query the field is undefined. The methods of common take the bare key instead of this
 * object.
 */
const withKey = (key: string, query?: object) => ({ query, headers: { 'X-Api-Key': key } })

/** Everything that the Sage 300 adapter can be asked. A store has no key until it is registered. */
export const sage300AdapterClient = {
  discoverSage300: (body: object) =>
    logged('discover error', post(sage300Adapter`config/discover`, body, { as: 'read' })),
  registerSage300: (body: object) => logged('register error', post(sage300Adapter`config/register`, body)),
  registerBulkSage300: (key: string, body: object) =>
    logged('register-bulk error', post(sage300Adapter`config/register-bulk`, body, withKey(key))),

  fetchSage300Items: (key: string, query?: object) => logged('fetchItems error', common.list('items', key, query)),
  fetchSage300Item: (key: string, itemNumber: string) =>
    logged('fetchItem error', get(sage300Adapter`items/${itemNumber}`, withKey(key))),
  fetchSage300Customers: (key: string, query?: object) =>
    logged('fetchCustomers error', common.list('customers', key, query)),
  fetchSage300Customer: (key: string, customerCode: string) =>
    logged('fetchCustomer error', get(sage300Adapter`customers/${customerCode}`, withKey(key))),

  postSage300Sale: (key: string, sale: object) =>
    logged('postSale error', post(sage300Adapter`sales`, sale, withKey(key))),
  // The shared sync wants only what follows "sync/", so '/sync/items' and 'sync/items' both become
  // 'items'. The log label keeps the path as the caller wrote it.
  startSage300Sync: (path: `${'/' | ''}sync/${string}`, key: string, options: object = {}) =>
    logged(`sync error (${path})`, common.sync(path.replace(/^\/?sync\//, ''), key, options)),

  fetchSage300Logs,
  fetchSage300LogsByGroup: (key: string, group: string, query?: object) =>
    logged('fetchLogsByGroup error', get(sage300Adapter`logs/${group}`, withKey(key, query))),
}

/**
 * A function declaration is hoisted, which lets the object above refer to it.
 */
export function fetchSage300Logs(key: string, query?: object): Promise<unknown> {
  return logged('fetchLogs error', get(sage300Adapter`logs`, withKey(key, query)))
}

async function logged<Reply>(label: string, request: Promise<Reply>): Promise<Reply> {
  try {
    // Without this await a rejection would leave the function past the catch, and nothing would be
    // logged.
    return await request
  } catch (failure) {
    console.error(`Sage 300 ${label}:`, messageOf(failure))
    // Callers still get the original failure and have to handle it themselves.
    throw failure
  }
}
