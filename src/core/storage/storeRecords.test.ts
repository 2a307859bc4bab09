/*
 * Checks which spelling wins when a service's row is brought to the session's field names.
 */
import { expect, it } from 'vitest'
import { readStore } from './storeRecords'

// In the third row the empty `storeName` is passed over for `reference`, and the id stays the text
// `7`.
it.each([
  [{ StoreDB: 'a', StoreName: 'A', CustomerID: 7, id: 1, database: 'other' }, ['a', 'A', 7]],
  [{ database: 'a', storeName: 'A', reference: 'Ref', id: 7 }, ['a', 'A', 7]],
  [{ storeDB: 'a', storeName: '', reference: 'Ref', id: '7' }, ['a', 'Ref', '7']],
  [{ StoreDB: null, storeDb: 'a', store_name: 'A' }, ['a', 'A', '']],
  [{ Database: 'a', CustomerName: 'A', customerId: 7, id: 1 }, ['a', 'A', 7]],
  [{ id: 7 }, ['', '', 7]],
])('reads database, name and customer of %j', (row, expected) => {
  const { StoreDB, StoreName, CustomerID } = readStore(row)
  expect([StoreDB, StoreName, CustomerID]).toEqual(expected)
})
