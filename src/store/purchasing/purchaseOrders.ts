import type { Current } from '@/core/kit/record/record'
import { openDocument } from '@/core/navigation/documents'
import { actingUser, signature, storeDB } from '@/core/storage/currentSession'
import { tellInPlace } from '@/core/failures/errorHandler'
import { backOffice, del, getList, post, postForList, printing, put, withQuery } from '@/core/requests/http'
import { showError, showWarning } from '@/core/messages/messages'
import type { DateRange } from '@/core/values/dates'
import { period } from '@/core/values/period'
import { defineModule } from '@/store/registry'
import type { EmailSettingsRecord } from '@/store/settings/emails'
import { oneByOne } from '@/store/oneByOne'
import { payAndTell, type PaymentRoute } from '@/store/finance/pettyCash'
import { priceLevels, type GrvCaptureRequest, type GrvLine } from './stockReceive'
import type { Context } from '@/store/store'

/** A purchase order in a list. */
export interface PurchaseOrderRow {
  orderNum: number
  /** The reference it was given. */
  description: string
  /** Name of the supplier. */
  supplier: string
  supplierCode: string
  /** What some lists call `supplierCode`. */
  SuppCode?: string
  user: string
  created: string
  /** Expected delivery date. */
  delivery: string
  Total: number
  Symbol: string
  approved: boolean
  processed: boolean
  /** Number of its record at the gate; 0 or empty when the goods weren't counted there. */
  gateEntry: number | string | null
  storeName?: string
  storeDB?: string
}

/** Of the shared period, unless it names its own. */
export interface PurchaseOrderFilter extends Partial<DateRange> {
  user?: string | null
  dateColumn: 'created' | 'delivery' | 'processedDate'
  limit: number
  supplier?: string | null
  processed: boolean
  approved: boolean
}

/** A line of a saved order. */
export interface PurchaseOrderLine {
  /** The line's key; it comes with the whole order, not with its list of items. */
  id?: number
  plu: string
  description: string
  description2: string
  /** Quantity on hand. */
  currentQTY: number
  /** Quantity ordered. */
  qty: number
  cost: number
  selling: number
  /** Id of the currency that the item sells in, where the screen has looked it up. */
  itemCurrency?: number
}

export interface PurchaseOrderEdit {
  ordernumber: number | string
  /** Code of the order's supplier. */
  supplier: string
  /** The order's lines as they were loaded. */
  responseArray: PurchaseOrderLine[]
  /** The lines as they were captured since. */
  items: GrvLine[]
  invoiceNumber: string
  deliveryDate: string
}

export interface PurchaseOrderPayment extends PaymentRoute {
  orderNum: number | string
  /** Name of the safe or account that pays. */
  PaidFrom: string
}

export interface ApprovalResult {
  success: (number | string)[]
  failures: { orderNum: number | string; reason: string }[]
}

export const orderPaymentName = (orderNum: number | string) => `Payment of order ${orderNum}`

/** What the store orders from its suppliers: capture, approval, payment. The lines captured live in `stockReceive`. */
export const purchaseOrderModule = defineModule({
  state: () => ({}),

  actions: {
    async getPurchaseOrders(_: Context<object>, filter: PurchaseOrderFilter): Promise<PurchaseOrderRow[]> {
      return postForList(
        backOffice`purchaseOrder/${await storeDB()}/search`,
        { ...period.range, ...filter },
        { orEmpty: true },
      )
    },
    async getItemsInPurchaseOrder(_: Context<object>, orderNum: number | string): Promise<PurchaseOrderLine[]> {
      return getList(backOffice`purchaseOrder/${await storeDB()}/getItems/${orderNum}`)
    },
    async createPurchaseOrder(
      { getters, dispatch }: Context<object>,
      { items, invoiceNumber, deliveryDate }: GrvCaptureRequest,
    ): Promise<void> {
      const lines = items.map((line) => ({
        PLU: line.PLU,
        Description: line.Description,
        qty: line.receivedQty,
        InclCost: line.unitCost,
        ...priceLevels(line),
      }))
      const order = {
        supplier: getters.getSelectedSupplierCode,
        items: lines,
        invoiceNumber,
        deliveryDate,
        ...(await signature()),
      }
      await post(backOffice`purchaseOrder/${await storeDB()}`, order, {
        books: `Order ${invoiceNumber} from ${order.supplier}`,
      })
      await dispatch('resetGrvData')
    },
    /** Has nothing to do with the document being captured, which stays as it is. */
    async updatePurchaseOrder(_: Context<object>, edit: PurchaseOrderEdit): Promise<void> {
      const { ordernumber, supplier, invoiceNumber, deliveryDate } = edit
      const order = {
        supplier,
        items: editedLines(edit),
        invoiceNumber,
        deliveryDate,
        ...(await signature()),
      }
      await post(backOffice`purchaseOrder/${await storeDB()}/update/${ordernumber}`, order)
    },
    async editPurchaseOrder(
      _: Context<object>,
      header: { orderNumber: number | string; expectedDeliveryDate: string; Reference: string },
    ): Promise<void> {
      await put(backOffice`purchaseOrder/${await storeDB()}/updatePurchaseOrder`, header)
    },
    async deletePurchaseOrder(_: Context<object>, orderNum: number | string): Promise<void> {
      await del(backOffice`purchaseOrder/${await storeDB()}/deletePurchaseOrder/${orderNum}`, {
        query: { user: await actingUser() },
      })
    },
    async approvePurchaseOrder(_: Context<object>, orderNum: number | string): Promise<void> {
      await sendApproval(orderNum)
    },
    /** As `approveOneByOne`, and names the orders that failed. */
    async approveMultiplePurchaseOrders(_: Context<object>, orderNums: (number | string)[]): Promise<ApprovalResult> {
      if (!orderNums?.length) showWarning('No purchase orders selected')
      const result = await approveOneByOne(orderNums ?? [])
      const failed = result.failures.map(({ orderNum }) => `#${orderNum}`)
      if (failed.length > 0) showError(`Some approvals failed: ${failed.join(', ')}`)
      return result
    },

    async makePurchaseOrderPayment(context: Context<object>, payment: PurchaseOrderPayment): Promise<void> {
      const { orderNum, PaidFrom, InclAmount } = payment
      const User = await actingUser()
      const body = { orderNum, PaidFrom, InclAmount, User }
      const url = backOffice`purchaseOrder/${await storeDB()}/makePurchaseOrderPayment`
      await payAndTell(context, payment, {
        expenseType: 'Purchase Order',
        subType: 'PO Payment',
        autoApprove: false,
        books: orderPaymentName(orderNum),
        url,
        body,
      })
    },

    async printPurchaseOrder({ dispatch }: Context<object>, id: number | string): Promise<void> {
      await dispatch('printPurchaseOrderDB', { storeDB: await storeDB(), id })
    },
    async printPurchaseOrderDB(_: Context<object>, order: { storeDB: string; id: number | string }): Promise<void> {
      openDocument(
        withQuery(printing`creditor/${order.storeDB}/printPurchaseOrder`, { id: order.id, User: await actingUser() }),
      )
    },
    /** Saves the account that orders are mailed from; it sends none. */
    async sendPurchaseOrder({ dispatch }: Context<object>, account: Current<EmailSettingsRecord>): Promise<void> {
      await dispatch('saveEmailSetup', account)
    },
  },
})

/** Never fails, but says which orders did, and leaves it to the caller to tell. */
export async function approveOneByOne(orderNums: (number | string)[]): Promise<ApprovalResult> {
  const outcomes = await oneByOne(orderNums, sendApproval)
  return {
    success: outcomes.filter(({ success }) => success).map(({ item }) => item),
    failures: outcomes
      .filter(({ success }) => !success)
      .map(({ item, failure }) => ({ orderNum: item, reason: tellInPlace(failure, 'Unknown error') })),
  }
}

async function sendApproval(orderNum: number | string): Promise<void> {
  await put(backOffice`purchaseOrder/${await storeDB()}/approve/${orderNum}`)
}

/** An edited line takes the place of the saved one of its item; new items follow in the order of the edits. */
function editedLines({ responseArray, items }: PurchaseOrderEdit): object[] {
  const saved = responseArray.map(({ plu, description, qty, cost, selling }) => ({
    PLU: plu,
    Description: description,
    qty,
    cost,
    selling,
    InclCost: cost,
  }))
  const edited = items.map(({ PLU, Description, receivedQty, lineCost, unitCost, selling, GP, markup }) => ({
    PLU,
    Description,
    qty: receivedQty,
    lineCost,
    cost: unitCost,
    selling,
    GP,
    markup,
    InclCost: unitCost,
  }))
  const byItem = new Map<string, object>()
  for (const line of [...saved, ...edited]) if (line.PLU) byItem.set(line.PLU, line)
  return [...byItem.values()]
}
