import { actingUser, storeDB } from '@/core/storage/currentSession'
import { afterWrite } from '@/core/failures/errorHandler'
import { franchise, getList, post } from '@/core/requests/http'
import { defineModule } from '@/store/registry'
import type { Context } from '@/store/store'

/** An e-invoice of a supplier that the store hasn't received yet. */
export interface IncomingZraInvoice {
  invoiceNumber: string
  refund: boolean
  lines: unknown[]
  /** Lines whose code, the supplier's own, isn't linked to a stock item yet. */
  linesToAdd: { id: number | string; plu: string; name: string; vatCat: string }[]
}

/** An item on an e-invoice, by the code that the store gives it. */
export interface ZraInvoiceLine {
  PLU: string
  Description: string
  Description2?: string
  /** Quantity on hand. */
  QTY?: number
  receivedQty: number | string
  /** With VAT. */
  unitCost: number | string
  selling: number | string
  taxLabel?: string
  itemSeq?: number
}

/** Goods that the store imported itself. */
export interface ZraImportRecord {
  taskCd: string
  /** The clearing agent. */
  agntNm: string
  dclDe: string
}

export interface ZraImportItem {
  itemSeq: number
  itemNm: string
  qty: number | string
  /** Price of the whole line, in the currency of the code. */
  invcFcurAmt: number | string | null
  invcFcurCd: string
}

/** Which stock item a supplier's own code stands for. */
export interface ZraProductMapping {
  supplier_code: string
  plu: string
  supplier_id: number | string
}

/** Purchases that the revenue authority knows of already: e-invoices of suppliers, and goods the store imported itself. */
export const fiscalPurchasesModule = defineModule({
  state: () => ({}),

  actions: {
    async getIncomingZraInvoices(_: Context<object>, supplierID: number | string): Promise<IncomingZraInvoice[]> {
      return getList(franchise`GRV/${await storeDB()}/getPendingZraInvoices`, { query: { supplierID } })
    },
    async getZRAItemsByInvoice(
      _: Context<object>,
      { invoiceNumber, tpin }: { invoiceNumber: string; tpin: string },
    ): Promise<ZraInvoiceLine[]> {
      return getList(franchise`GRV/${await storeDB()}/getZRAItemsByInvoice/${invoiceNumber}`, {
        query: { supplierTpin: tpin },
      })
    },
    async getAllZraImports(_: Context<object>): Promise<ZraImportRecord[]> {
      return getList(franchise`GRV/${await storeDB()}/getAllZraImports`)
    },
    async getZraImportByCode(_: Context<object>, code: string): Promise<ZraImportItem[]> {
      return getList(franchise`GRV/${await storeDB()}/getZraImportByCode`, { query: { code } })
    },
    /** Answers the supplier's pending e-invoices with the new mapping applied; nothing when they could not be read again. */
    async assignedZraProduct(
      { dispatch }: Context<object>,
      mapping: ZraProductMapping,
    ): Promise<IncomingZraInvoice[] | undefined> {
      await post(franchise`GRV/${await storeDB()}/assignProductToCode`, {
        ...mapping,
        created_user: await actingUser(),
      })
      return afterWrite(dispatch('getIncomingZraInvoices', mapping.supplier_id))
    },
  },
})
