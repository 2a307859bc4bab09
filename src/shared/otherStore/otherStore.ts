import { getters } from '@/store/store'

/** A row of a list that can span the stores of a group. One that names no store belongs to the current one. */
export interface StoreRow {
  storeName?: string | null
  storeDB?: string | null
}

/** Numbers repeat from store to store, so only a row for which this holds may be changed by its number. */
export function isOwnStore({ storeName, storeDB }: StoreRow): boolean {
  const current = getters.getCurrentStore
  if (storeDB?.trim()) return storeDB.trim() === current?.StoreDB
  return !storeName || storeName === current?.StoreName
}

/** The database to print a row from; empty for a row of another store that doesn't name one. */
export function databaseOf(row: StoreRow): string {
  return (isOwnStore(row) ? getters.getCurrentStore?.StoreDB : row.storeDB?.trim()) ?? ''
}

/** "Ndola - #4211" for a row that names its store, else the number alone. */
export function storeLabel({ storeName }: StoreRow, number: string | number | null | undefined): string {
  return storeName ? `${storeName} - #${number ?? ''}` : String(number ?? '')
}
