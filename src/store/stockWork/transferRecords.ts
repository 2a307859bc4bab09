import type { ServerDateTime } from '@/core/values/dates'

/** A preparation option chosen for an item, such as a side dish. */
export interface TransferInstruction {
  CookingNum: number
  CookingMsg: string
  /** Portions chosen. */
  count: number
  Price: number
  Qty: number
}

export interface TransferLine {
  /** The line's key within the transfer that is being composed. */
  index: number
  Plu: string
  Description: string
  Description2?: string
  cost: number
  /** What the receiving store is charged for one. */
  sendPrice: number
  sendQty: number
  /** Suggested quantity. */
  ideaQty?: number
  /** On hand here, when the line was made or last changed, and at the receiving store. */
  QTY?: number
  othersQty?: number
  instructions?: TransferInstruction[]
  /** The item has preparation options to choose from. */
  hasCookingAvailable?: boolean
  /** Comes back from the choice of preparation options and takes the place of its earlier copy. */
  onlyInstruction?: boolean
}

/** A line before it is added to the list, which assigns its key. */
export type NewTransferLine = Omit<TransferLine, 'index'> & { index?: number }

/** A transfer as the receiving store sees it arrive. */
export interface TransferListRow {
  DocumentNumber: string | number
  DateTime: ServerDateTime
  Total: number
  User: string
  /** `CustomerID` of the sending store. */
  from: number
}

export interface IncomingTransferFilters {
  DocumentNumber?: string
  from?: number | string | null
  proccessed: boolean
  Archived: boolean
  OrderBy: string[]
}

export interface SentTransferFilters {
  Sale?: string
  ToStore?: number | string | null
  Deleted: boolean
  Processed: boolean
  Rejected: boolean
  OrderBy: string[]
}

export interface RejectedTransferRow {
  id: number
  Sale: string | number
  /** `CustomerID` of the receiving store. */
  ToStore: number
  DateTime: ServerDateTime
  Total: number
  User: string
  /** Why the receiver refused it. */
  Status: string
}

export interface NotReceivedTransferRow {
  id: number
  DocumentNumber: string | number
  storeID: number
  DateTime: string
  Total: number
  User: string
}

export interface SavedTransferRow {
  id: number
  SaleNum: string | number
  Description: string
  /** `CustomerID` of the receiving store, not its name. */
  StoreName: number | string
  createDate: string
  total: number
  User: string
}

export interface IncomingTransferLine {
  Plu: string
  Description: string
  Description2?: string
  Selling: number
  Qty: number
}

/** An item that both stores hold, as the search lists it. */
export interface SharedItemRow {
  Plu: string
  Description: string
  Description2?: string
  fromQty: number
  fromPrice: number
  /** Id of the currency that `fromPrice` is in, where the service names it. */
  currency?: number
  cost: number
}

export interface SharedItem {
  PLU: string
  Description: string
  Description2?: string
  SellingIncl: number
  /** Id of the currency that `SellingIncl` is in, where the service names it. */
  currency?: number
  InclCost: number
  QTY: number
  othersQty: number
}

/** The preparation options of an item; without a name when it has none. */
export interface PreparationOptionSet {
  name?: string
  groups?: PreparationGroup[]
}

export interface PreparationGroup {
  name: string
  /** Answered with ticks and a button instead of a tap. */
  confirm: boolean
  messages: PreparationOption[]
}

export interface PreparationOption {
  CookingNum: number
  CookingMsg: string
  /** The option has a number of portions. */
  Wait: boolean
  Qty: number
  Price: number
  count: number
}
