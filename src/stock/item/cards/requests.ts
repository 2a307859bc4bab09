import { quietly } from '@/core/failures/errorHandler'
import { del, franchise, get, getList, getNumber, getRecord, onlineSales, post } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { isSet } from '@/core/values/flags'
import { readActiveSpecials, type SpecialRecord } from '@/store/stockWork/specials'

export async function readAverageCost(stockCode: string): Promise<number> {
  return get(franchise`item/average`, { query: { DB: await storeDB(), stockCode }, expect: 'number', orEmpty: true })
}

/** What the quantity that can be sold is made of. A missing part counts as 0. */
export interface QuantityParts {
  currentQty?: number | null
  producibleFromRecipes?: number | null
  linkedFromCases?: number | null
  gateEnteredQty?: number | null
  stockOnLayby?: number | null
  stockOnDeliveryNotes?: number | null
}

export interface Breakdown extends QuantityParts {
  /** The service's own total, which wins over the sum of the parts. */
  availableStock?: number | null
  /** Only the total could be had. */
  isLimited?: boolean
}

export async function readBreakdown(plu: string): Promise<Breakdown> {
  const database = await storeDB()
  try {
    return await getRecord<Breakdown>(onlineSales`stock/${database}/getAvailableQtyBreakdown`, { query: { plu } })
  } catch {
    // An older service knows the total alone.
    const availableStock = await getNumber(onlineSales`stock/${database}/getAvailableQty`, { query: { plu } })
    return { availableStock, isLimited: true }
  }
}

export interface SpecialStatus {
  onSpecial: boolean
  specialId?: number | string | null
  /** Unknown when the special isn't among the active ones, or those can't be read. */
  special?: SpecialRecord
}

export async function readSpecialStatus(plu: string): Promise<SpecialStatus> {
  const address = onlineSales`specials/${await storeDB()}/itemOnSpecial`
  const reply = await getRecord<SpecialStatus>(address, { query: { plu } })
  const onSpecial = isSet(reply.onSpecial)
  const specialId = reply.specialId === '' ? null : (reply.specialId ?? null)
  const active = onSpecial && specialId !== null ? await quietly(readActiveSpecials()) : []
  return { onSpecial, specialId, special: active?.find(({ id }) => Number(id) === Number(specialId)) }
}

export interface Barcode {
  id: number | string
  barcode: string
  is_primary: boolean
  created_at: string
}

export async function readBarcodes(plu: string): Promise<Barcode[]> {
  return getList(onlineSales`stock/${await storeDB()}/${plu}/barcodes`, { orEmpty: true })
}

export async function addBarcode(plu: string, barcode: Pick<Barcode, 'barcode' | 'is_primary'>): Promise<void> {
  await post(onlineSales`stock/${await storeDB()}/${plu}/barcodes`, barcode)
}

export async function removeBarcode(id: Barcode['id']): Promise<void> {
  await del(onlineSales`stock/${await storeDB()}/barcodes/${id}`)
}
