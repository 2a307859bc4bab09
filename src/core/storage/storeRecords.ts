import type { StoreRecord } from './records'

/** The names that the services give to a store's fields, the preferred one first. */
const spellings = {
  StoreDB: ['StoreDB', 'storeDB', 'storeDb', 'database', 'Database'],
  StoreName: ['StoreName', 'storeName', 'store_name', 'CustomerName', 'customerName', 'reference'],
  CustomerID: ['CustomerID', 'customerId', 'id'],
  mainCustomerID: ['mainCustomerID', 'mainCustomerId'],
} as const

/**
 * A store or branch from any service, with its database, name and customer numbers under the session's own names.
 * Its other fields stay. What the record doesn't hold is an empty text; a missing head office stays undefined.
 *
 *     const branches = rows.map(readStore)   // { storeName, database, id } gains StoreName, StoreDB, CustomerID
 */
export function readStore<Row extends object>(row: Row): Omit<Row, keyof typeof spellings> & StoreRecord {
  const valueOf = (field: keyof typeof spellings) =>
    spellings[field].map((name) => (row as Record<string, unknown>)[name]).find(isFilled)
  return {
    ...row,
    StoreDB: String(valueOf('StoreDB') ?? ''),
    StoreName: String(valueOf('StoreName') ?? ''),
    CustomerID: valueOf('CustomerID') ?? '',
    mainCustomerID: valueOf('mainCustomerID'),
  }
}

function isFilled(value: unknown): value is string | number {
  return typeof value === 'number' || (typeof value === 'string' && value !== '')
}
