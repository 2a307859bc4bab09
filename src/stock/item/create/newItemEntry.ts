import type { TypedPrices } from '@/store/catalogue/priceFigures'
import { newStockItem } from '@/store/catalogue/stockItem'
import type { SupplierListRow } from '@/store/purchasing/suppliers'

/** What is typed of a new item beside its code. */
export interface NewItemEntry {
  item: ReturnType<typeof newStockItem>
  prices: TypedPrices
  hasPackaging: boolean
  /** Undefined until the question is answered. */
  isFavourite?: boolean
  suppliers: SupplierListRow[]
  supplierCost: number | null
}

export const newItemEntry = (): NewItemEntry => ({
  item: newStockItem(),
  prices: {},
  hasPackaging: false,
  suppliers: [],
  supplierCost: null,
})
