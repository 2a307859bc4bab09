/*
 * Checks how a store's own fields, the branch's answer and the account's head office merge into
 * one record, and how a tax number is read out of free text.
 */
import { expect, it } from 'vitest'
import type { StoreRecord } from '@/core/storage/records'
import { taxNumberOf } from '@/store/session/root'
import { completeStore } from './storeEntry'

const store = (fields: object) => fields as StoreRecord

it.each([
  [
    'its own fields win',
    { StoreDB: 'own', StoreName: 'Own', CustomerID: 1, mainCustomerID: 2 },
    { StoreDB: 'x', StoreName: 'X', CustomerID: 9, mainCustomerID: 9 },
    { StoreDB: 'own', StoreName: 'Own', CustomerID: 1, mainCustomerID: 2 },
  ],
  [
    'the branch fills gaps under any of its names',
    { CustomerID: 1 },
    { database: 'db', customerName: 'Branch', mainCustomerId: 3 },
    { StoreDB: 'db', StoreName: 'Branch', CustomerID: 1, mainCustomerID: 3 },
  ],
  [
    'the account knows its head office',
    { StoreDB: 'db', CustomerID: 1 },
    {},
    { StoreDB: 'db', CustomerID: 1, mainCustomerID: 4100 },
  ],
  [
    'what else the branch tells is kept, but no key',
    { StoreDB: 'db' },
    { hasAccount: true, business_api_key: 'k' },
    { StoreDB: 'db', hasAccount: true, mainCustomerID: 4100 },
  ],
])('completes a store: %s', (_, own, details, expected) => {
  // 4100 is the account's head office, the last choice for mainCustomerID: the first two cases end
  // with 2 and 3, the others with 4100.
  const entered = completeStore(store(own), details, 4100)
  expect(entered).toMatchObject(expected)
  // toMatchObject ignores surplus fields, so a leaked key needs an assertion of its own.
  expect(entered).not.toHaveProperty('business_api_key')
})

// Separators between digits go, but words without digits are kept.
it.each([
  ['TPIN: 1002345678', '1002345678'],
  ['TPIN: 12-3', '123'],
  ['tpin : pending', 'pending'],
  ['', ''],
  [undefined, ''],
])('reads the tax number in %j', (text, expected) => {
  expect(taxNumberOf(text)).toBe(expected)
})
