import { backOffice, getRecord } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import type { PurchaseOrderLine } from '@/store/purchasing/purchaseOrders'

export interface PurchaseOrderRecord {
  orderNum: number
  purchaseList?: (PurchaseOrderLine | null)[] | null
}

export async function readOrder(orderNum: string): Promise<PurchaseOrderRecord> {
  return getRecord(backOffice`purchaseOrder/${await storeDB()}/getOrder/${orderNum}`, { having: 'orderNum' })
}
