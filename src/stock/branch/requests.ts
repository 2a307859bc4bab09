import { nullIfNotFound } from '@/core/failures/errorHandler'
import { franchise, getList, post, type Address } from '@/core/requests/http'
import { stillOpen } from '@/core/requests/stillOpen'
import type { CurrencyRecord } from '@/core/storage/records'
import { isSet } from '@/core/values/flags'
import { phrase } from '@/core/values/format'
import { isSameName } from '@/shared/accounts/createdBefore'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { searchSuppliers } from '@/store/purchasing/suppliers'
import { dispatch } from '@/store/store'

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

/**
 * The copy starts without a picture and without stock, under each name that the service may read. It would replace an item
 * that the store has created itself meanwhile, with its prices and its stock.
 */
export async function createItemInBranch(group: string, storeID: string, item: StockItemRecord): Promise<void> {
  await stillOpen(
    dispatch('getStockItemInBothStores', { storeID, Plu: String(item.PLU) }),
    (found) => found && phrase`The other store has ${item.Description} (${item.PLU}) by now.`,
  )
  const { Image: _image, ...record } = item
  await post(franchise`franchise_stock/${group}/${storeID}`, { ...record, Qty: 0, QTY: 0, qty: 0 })
}

/**
 * Each store gives its suppliers their codes itself, and would owe the goods to whoever has this one's there. An item without a
 * supplier is on no consignment.
 */
export async function consignmentIn(
  database: string | undefined,
  { consignement, consignmentSupplier }: Consignment,
): Promise<Consignment> {
  const none = { consignement: false, consignmentSupplier: '' }
  if (!database || !isSet(consignement) || !consignmentSupplier) return none
  const supplier = await dispatch('getSupplierByCode', consignmentSupplier).catch(nullIfNotFound)
  if (!supplier) return none
  const { SupplierName } = supplier
  const theirs = await searchSuppliers(database, { SupplierName, tpin: '', contact: '', Limit: 150 })
  const same = theirs.find((one) => isSameName(one.SupplierName, SupplierName))
  return same ? { consignement: true, consignmentSupplier: same.SuppCode } : none
}

/** Several currencies share the sign "$". Only one that has no code yet is known by its sign. */
export function sameCurrency({ code, Symbol }: CurrencyRecord, theirs: CurrencyRecord[]): CurrencyRecord | undefined {
  return (
    theirs.find((one) => code && one.code === code) ??
    theirs.find((one) => one.Symbol === Symbol && !(code && one.code))
  )
}

type Consignment = Pick<StockItemRecord, 'consignement' | 'consignmentSupplier'>

async function readNames(address: Address): Promise<string[]> {
  return (await getList<string | null>(address)).filter((name): name is string => Boolean(name?.trim()))
}
