import { openDocument } from '@/core/navigation/documents'
import { actingUser, signature, storeDB } from '@/core/storage/currentSession'
import { isSet } from '@/core/values/flags'
import { sumOf } from '@/core/values/numbers'
import { backOffice, franchise, get, getList, getRecord, post, printing, withQuery } from '@/core/requests/http'
import { givenNumber } from '@/core/requests/replies'
import { resetLoading } from '@/core/messages/loading'
import { ask } from '@/core/dialogs/questions'
import { defineModule } from '@/store/registry'
import { needsApproval, payAndTell, type PaymentRoute } from '@/store/finance/pettyCash'
import type { Context } from '@/store/store'
import { withEdited, withLine, withoutBatch, type Batch } from './batches'

/** A line of the voucher or purchase order being captured. One item can stand on several lines, one for each batch. */
export interface GrvLine extends PriceLevels {
  PLU: string
  Description: string
  Description2?: string
  /** Quantity on hand when the line was made. */
  QTY?: number
  /** The till refuses the item until it is taken back on its own page. */
  isArchived?: boolean
  /** Quantity received or ordered. */
  receivedQty?: number | null
  /** What the order that is being received asked for. */
  orderedQty?: number
  /** Expiry date of the batch, "yyyy-MM-dd". */
  expire?: string | null
  /** With VAT, in the supplier's currency. */
  unitCost?: number | null
  exclCost?: number | null
  taxLabel?: string
  /** With VAT, in the supplier's currency. */
  selling?: number | null
  /** Id of the currency that the item sells in. */
  itemCurrency?: number
  markup?: number | null
  GP?: number | null
  lineCost?: number | null
  /** What the item cost and sold for when the document was opened. */
  oldUnitCost?: number
  oldSelling?: number
  /** The tills sell the item, and nobody has priced it yet. */
  isUnpriced?: boolean
  /** The item's further price levels by then. The line itself names only those that were typed. */
  oldLevels?: PriceLevels
  /** The line's number on a fiscal invoice or import declaration. */
  itemSeq?: number
  /** What somebody typed for the line. All else is that of its item, or of the document that it comes from. */
  typed?: {
    /** Its quantity was typed. */
    isCounted?: boolean
    /** The selling price, also one that a percentage has made. */
    price?: number | null
    /** Until the line is listed. */
    cost?: { as: 'unitCost' | 'lineCost' | 'exclCost'; value: number | null }
    /** Makes the price of whatever the line costs, until it is listed: the item had no price yet, or the line no cost. */
    profit?: TypedProfit
    /** Percentages that were emptied or refused. */
    missing?: Partial<Record<TypedProfit['as'], null>>
  }
}

export interface TypedProfit {
  as: 'markup' | 'GP'
  value: number
}

/** A line of a stored voucher. Services of different ages name its quantity, cost and price differently. */
export interface VoucherRow {
  PLU: string
  Description: string
  expire?: string | null
  qty?: number | string
  receivedQty?: number | string
  /** With VAT, whatever the name says. */
  InclCost?: number | string
  unitCost?: number | string
  selling?: number | string
  /** What the item sold for in the shop, in the store's currency. */
  SellingIncl?: number | string
}

/** In the store's currency. */
export interface PriceLevels {
  Price1?: number | null
  Price2?: number | null
  Price3?: number | null
  Price4?: number | null
  Price5?: number | null
}

/** What comes with a voucher and is booked apart, such as transport. */
export interface OtherGrvExpense {
  /** Name of the expense account. */
  expensesCategory: string
  /** Code of the supplier who charges it. */
  supplier?: string | null
  measurementOfQuantity?: string | null
  description?: string
  price: number
  isVat: boolean
}

/** A captured document, as the capture screens hand it over. */
export interface GrvCaptureRequest {
  items: GrvLine[]
  /** The supplier's invoice number, or the reference of an order. */
  invoiceNumber: string
  /** The supplier chosen for the capture unless given. */
  supplierNumber?: string
  deliveryDate?: string
  /** The order that is being received. */
  purchaseOrder?: number | string
  /** The saved voucher being continued, or the voucher being returned. */
  oldGrvNumber?: number | string
  isRefund?: boolean | string
  /** The saved voucher being continued is itself a return. */
  isSavedReturn?: boolean
  /** Set for whatever goes back. */
  refund?: boolean
  otherExpenses?: OtherGrvExpense[]
  isSmartInvoice?: boolean
  isSmartInvoiceImport?: boolean
  /** The supplier's e-invoice that is received, by the number under which it waits. */
  eInvoice?: string
  /** Has nothing to do with the voucher being captured, which stays as it is. */
  isApart?: boolean
}

/** A voucher as it is read back. */
export interface GrvRecord {
  invoiceNumber: string
  supplier?: string
  items: VoucherRow[]
  otherExpenses: OtherGrvExpense[]
  isSmartInvoice?: boolean
  /** The order that was received with it. */
  purchaseOrder?: number | string
  /** The delivery whose goods went back with it. */
  oldGrvNumber?: number | string
  processed?: boolean | number
}

/** What a capture needs to know about its supplier. */
export interface SupplierReceivingInfo {
  SuppCode: string
  supplierName: string
  symbol: string
  currencyRate: number
  balance: number
  tpin: string
  /** The items that the supplier lists, with its own cost, which holds VAT. */
  items: { PLU: string; InclCost: number }[]
}

/** Goods of an order as they were counted at the gate. */
export interface GateEntryLine {
  gateEntryLineID: number
  Plu: string
  Description: string
  Description2?: string
  ExpectedQuantity: number
  ReceivedQuantity: number
  /** Unit cost without VAT. */
  cost: number
  TaxLabels: string
  SellingIncl: number
  ExpiryDate: string | null
}

export interface GrvPayment extends PaymentRoute {
  grvNumber: number | string
  /** Name of the safe or account that pays. */
  PaidFrom: string
}

/** The head of the document that the captured lines belong to. */
export interface CapturedDocument {
  /** Names it, and tells it from every other: lines left behind never turn up on another supplier's document. */
  key: string
  supplierCode?: string
  supplierName?: string
  /** The document can be saved for later as it is: neither an order, nor made from a voucher that exists already. */
  isNewDelivery?: boolean
  /** User name of the employee who opened it. Others who sign in on the device find it too. */
  begunBy?: string
  invoiceNumber: string
  deliveryDate: string
  isSmartInvoice: boolean
  /** The invoice that a new order is linked to. */
  linkedInvoice: number | null
  /** The order that is received with it, which would stay open otherwise. */
  purchaseOrder?: number | string
}

/** What the client holds of a document, from screen to screen. */
export interface OpenCapture {
  document: CapturedDocument
  itemsToReceive: GrvLine[]
  otherExpenses: OtherGrvExpense[]
}

/** What is being typed for an item, which isn't listed yet. */
export interface LineInHand {
  line: GrvLine
  /** The listed line that it corrects, as it stands there. */
  listed: GrvLine | null
  /** That line is corrected because its item was found again, which may be a batch of its own. */
  isFoundAgain: boolean
}

interface State extends OpenCapture {
  /** It ends with its screen, unlike the document. */
  lineInHand: LineInHand | null
  selectedSupplierCode: string | null
  /** The document as it was begun, before anybody typed. */
  begun: string
  /** The document was sent, and no answer came. */
  mayBeSaved: boolean
}

/** Goods received: the voucher being captured, and everything that is done with vouchers. */
export const stockReceiveModule = defineModule({
  state: (): State => ({ ...begun(newCapture()), lineInHand: null, selectedSupplierCode: null }),

  getters: {
    getItemsToReceive: (state: State) => state.itemsToReceive,
    getLineInHand: (state: State) => state.lineInHand,
    getSelectedSupplierCode: (state: State) => state.selectedSupplierCode,
    getOtherExpenses: (state: State) => state.otherExpenses,
    getTotalExpenseCost: (state: State) => sumOf(state.otherExpenses, ({ price }) => price),
    getCapturedDocument: (state: State) => state.document,
    /** The document as it was before anybody typed. */
    getBegunCapture: (state: State): OpenCapture => {
      const [document, itemsToReceive, otherExpenses] = JSON.parse(state.begun)
      return { document, itemsToReceive, otherExpenses }
    },
    /** Something was typed that is neither saved nor sent. */
    isCaptureChanged: (state: State) => contentOf(state) !== state.begun,
    mayCaptureBeSaved: (state: State) => state.mayBeSaved,
  },

  mutations: {
    setSelectedSupplierCode(state: State, code: string | null) {
      state.selectedSupplierCode = code
    },
    setItemsToReceive(state: State, lines: GrvLine[]) {
      state.itemsToReceive = lines
    },
    /** A batch that is listed already joins the new line, which comes last. */
    addToReceivedItems(state: State, line: GrvLine) {
      state.itemsToReceive = withLine(state.itemsToReceive, line)
    },
    replaceReceivedItem(state: State, { listed, edited }: { listed: Batch; edited: GrvLine }) {
      state.itemsToReceive = withEdited(state.itemsToReceive, listed, edited)
    },
    removeFromGRV(state: State, line: Batch) {
      state.itemsToReceive = withoutBatch(state.itemsToReceive, line)
    },
    setLineInHand(state: State, line: LineInHand | null) {
      state.lineInHand = line
    },
    clearGrvData(state: State) {
      Object.assign(state, begun(newCapture()), { lineInHand: null, selectedSupplierCode: null })
    },
    SET_OTHER_EXPENSES(state: State, expenses: OtherGrvExpense[]) {
      state.otherExpenses = expenses
    },
    ADD_OTHER_EXPENSE: (state: State, expense: OtherGrvExpense) => void state.otherExpenses.push(expense),
    setCapturedDocument(state: State, document: CapturedDocument) {
      state.document = document
    },
    doubtCapture(state: State) {
      state.mayBeSaved = true
    },
    /** Another document takes the place of the one before. */
    beginCapture(state: State, capture: OpenCapture) {
      Object.assign(state, begun(capture))
    },
  },

  actions: {
    async resetGrvData({ commit }: Context<State>): Promise<void> {
      commit('clearGrvData')
    },
    async setOtherExpenses({ commit }: Context<State>, expenses: OtherGrvExpense[]): Promise<void> {
      commit('SET_OTHER_EXPENSES', expenses)
    },
    async addOtherExpense({ commit }: Context<State>, expense: OtherGrvExpense): Promise<void> {
      commit('ADD_OTHER_EXPENSE', expense)
    },
    /**
     * Receives the goods. Returns the number of the voucher, 0 where the service names none, or null when nothing was sent
     * because a line has no quantity, or the user keeps it back.
     */
    async createGRV(context: Context<State>, captured: GrvCaptureRequest): Promise<number | string | null> {
      if (captured.items.some(({ receivedQty }) => !(Number(receivedQty) > 0))) {
        await refuseQuantities()
        return null
      }
      const { stillToReceive, withoutOrder } = await import('./stillToReceive')
      await stillToReceive(context, captured)
      const number = await receive(context, captured).catch(async (refusal: unknown) => {
        const further = await withoutOrder(context, captured, refusal)
        return further && receive(context, further)
      })
      if (number !== null && !captured.isApart) await context.dispatch('resetGrvData')
      return number
    },
    /** Keeps the voucher for later, whatever its quantities. Returns its number, 0 where the service names none. */
    async saveGRV(context: Context<State>, capture: GrvCaptureRequest): Promise<number | string> {
      const address = franchise`currentgrv/${await storeDB()}/create`
      const body = { ...(await voucher(context, capture)), isRefund: capture.isSavedReturn ? 'true' : capture.isRefund }
      const query = { isProcessed: false, ...continued(capture) }
      const number = givenNumber(await post(address, body, { query, books: nameOf(body, capture) }))
      await context.dispatch('resetGrvData')
      return number
    },
    async readGrv(_: Context<State>, grvNumber: number | string): Promise<GrvRecord> {
      return getRecord(franchise`GRV/${await storeDB()}/${grvNumber}`, { having: 'items' })
    },
    /** The other expenses of the voucher become those of the capture. */
    async getGrvByNumber({ dispatch }: Context<State>, grvNumber: number | string): Promise<GrvRecord> {
      const grv = await dispatch('readGrv', grvNumber)
      await dispatch('setOtherExpenses', grv.otherExpenses ?? [])
      return grv
    },
    async makeGRVPayment(context: Context<State>, payment: GrvPayment): Promise<void> {
      const { grvNumber, PaidFrom, InclAmount, rate } = payment
      const url = backOffice`Payments/${await storeDB()}/makeGRVPayment`
      const User = await actingUser()
      const body = needsApproval(payment) ? { grvNumber, PaidFrom, InclAmount, rate, User } : { ...payment, User }
      await payAndTell(context, payment, {
        expenseType: 'GRV',
        subType: 'Grv',
        autoApprove: false,
        books: grvPaymentName(grvNumber),
        url,
        body,
      })
    },
    async printGRV({ dispatch }: Context<State>, grvNumber: number | string): Promise<void> {
      await dispatch('printGRVDB', { storeDB: await storeDB(), grvNumber })
    },
    async printGRVDB(_: Context<State>, grv: { storeDB: string; grvNumber: number | string }): Promise<void> {
      openDocument(
        withQuery(printing`creditor/${grv.storeDB}/printGrv`, { id: grv.grvNumber, User: await actingUser() }),
      )
    },

    async getSupplierInfo(_: Context<State>, supplierID?: number | string): Promise<SupplierReceivingInfo> {
      return getRecord(backOffice`creditor/${await storeDB()}/getSupplierInfo`, {
        query: { supplierID },
        having: 'supplierName',
      })
    },
    async checkGateEntrySetting(_: Context<State>, database?: string): Promise<boolean> {
      return isSet(await get(backOffice`gateentry/${database ?? (await storeDB())}/checkGateEntrySetting`))
    },
    async getGateEntryData(_: Context<State>, id: number | string): Promise<GateEntryLine[]> {
      return getList(backOffice`gateentry/${await storeDB()}/getLines/${id}`)
    },
  },
})

/** What a document begins with: nothing, unless it is made from another one. */
export function newCapture(
  document: Partial<CapturedDocument> = {},
  itemsToReceive: GrvLine[] = [],
  otherExpenses: OtherGrvExpense[] = [],
): OpenCapture {
  const blank = { key: '', invoiceNumber: '', deliveryDate: '', isSmartInvoice: false, linkedInvoice: null }
  return { document: { ...blank, ...document }, itemsToReceive, otherExpenses }
}

const begun = (capture: OpenCapture) => ({ ...capture, begun: contentOf(capture), mayBeSaved: false })

const contentOf = ({ document, itemsToReceive, otherExpenses }: OpenCapture) =>
  JSON.stringify([document, itemsToReceive, otherExpenses])

/** The further prices of a line, as vouchers and orders send them: the item's own unless they were typed. */
export function priceLevels({ oldLevels, ...line }: GrvLine) {
  const { Price1, Price2, Price3, Price4, Price5 } = { ...oldLevels, ...line }
  return { price1: Price1 || 0, price2: Price2 || 0, price3: Price3 || 0, price4: Price4 || 0, price5: Price5 || 0 }
}

async function refuseQuantities(): Promise<void> {
  resetLoading()
  await ask({
    title: 'Invalid Quantity',
    text: 'All items must have a received quantity greater than 0.',
    icon: 'warning',
    confirm: 'OK',
    cancel: false,
    closeButton: true,
  })
}

async function receive(context: Context<State>, capture: GrvCaptureRequest): Promise<number | string> {
  const address = franchise`GRV/${await storeDB()}/CreateGRV`
  const body = await voucher(context, capture)
  const query = { isProcessed: true, ...continued(capture) }
  return givenNumber(await post(address, body, { query, books: nameOf(body, capture) }))
}

async function voucher(context: Context<State>, capture: GrvCaptureRequest) {
  const { purchaseOrder, invoiceNumber, oldGrvNumber, otherExpenses, refund, isSmartInvoice, isSmartInvoiceImport } =
    capture
  return {
    supplier: capture.supplierNumber || context.state.selectedSupplierCode,
    purchaseOrder,
    items: capture.items.map((line) => ({
      PLU: line.PLU,
      Description: line.Description,
      qty: line.receivedQty,
      expire: line.expire,
      InclCost: line.unitCost,
      selling: line.selling,
      itemSeq: line.itemSeq,
      ...priceLevels(line),
    })),
    invoiceNumber,
    ...(await signature()),
    oldGrvNumber,
    otherExpenses,
    refund,
    isSmartInvoice,
    isSmartInvoiceImport,
  }
}

export const grvPaymentName = (grvNumber: number | string) => `Payment of GRV ${grvNumber}`

/**
 * One delivery, whether it is saved for later or received. A receipt apart may be one item of a larger invoice; an import
 * is one declaration, however many of its lines are linked by then.
 */
function nameOf({ supplier }: { supplier: unknown }, capture: GrvCaptureRequest): string {
  const { invoiceNumber, items, isApart, isSmartInvoiceImport } = capture
  if (isSmartInvoiceImport) return `Import ${invoiceNumber}`
  const part = isApart ? items.map(({ PLU }) => PLU) : []
  return [`Invoice ${invoiceNumber} from ${supplier}`, ...part].join()
}

/** A saved voucher that is continued is named in the address; a return names its voucher in the body only. */
function continued({ oldGrvNumber, isRefund }: GrvCaptureRequest) {
  return oldGrvNumber && !isSet(isRefund) ? { grvNumber: oldGrvNumber } : {}
}
