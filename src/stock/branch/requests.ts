import { franchise, getList, post, type Address } from '@/core/requests/http'
import type { StockItemRecord } from '@/store/catalogue/stockItem'

/** `storeID` is the `CustomerID` of the receiving store, which has categories of its own. */
export function readMainCategories(storeID: string): Promise<string[]> {
  return readNames(franchise`franchise/department/${storeID}/maindep`)
}

export async function readSubCategories(storeID: string, main: string): Promise<string[]> {
  return main ? readNames(franchise`franchise/department/${storeID}/subdep/${main}`) : []
}

export async function readSub2Categories(storeID: string, main: string, sub: string): Promise<string[]> {
  return main && sub ? readNames(franchise`franchise/department/${storeID}/subdep2/${main}/${sub}`) : []
}

/** The copy starts without a picture and without stock, under each name that the service may read. */
export async function createItemInBranch(group: string, storeID: string, item: StockItemRecord): Promise<void> {
  const { Image: _image, ...record } = item
  await post(franchise`franchise_stock/${group}/${storeID}`, { ...record, Qty: 0, QTY: 0, qty: 0 })
}

async function readNames(address: Address): Promise<string[]> {
  return (await getList<string | null>(address)).filter((name): name is string => Boolean(name?.trim()))
}
