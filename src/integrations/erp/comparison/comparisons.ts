import { toNumber } from '@/core/values/numbers'
import { firstFilled, type ErpRecord } from '@/store/integrations/erpAdapter'
import type { ErpId } from '../erps'

export interface ErpItemRow {
  itemCode: string
  description: string
  category: string
  qty: unknown
}

export interface ErpCustomerRow {
  cardCode: string
  name: string
  contact: string
  phone: string
  creditLimit: unknown
}

/** Which side of the comparison is asked for. */
export type Source = 'all' | 'erp' | 'local'

/** How one system's items or customers are put beside the store's own. */
export interface Comparison<Row> {
  /** Reads the store's records and the system's alike. */
  toRow: (record: ErpRecord) => Row
  /** The system's own list stands in place of the store's, unless "Local Only" is chosen or it is empty. */
  listsErp?: boolean
  /** The system's side is what the adapter finds at the next search, so choosing it takes no row away. */
  awaitsSearch?: boolean
}

const itemCodes = ['itemCode', 'ItemCode', 'PLU']
const descriptions = ['description', 'itemName', 'ItemName', 'Description']
const categories = ['itemsGroupCode', 'category', 'Category', 'Department']
const quantities = ['qty', 'onHand', 'Qty', 'QTY']

export const itemComparisons: Record<ErpId, Comparison<ErpItemRow>> = {
  sap: {
    listsErp: true,
    toRow: (item) => ({
      itemCode: text(item, ...itemCodes, 'plu'),
      description: text(item, ...descriptions),
      category: text(item, ...categories, 'department'),
      qty: figure(item, ...quantities),
    }),
  },
  sage: {
    toRow: (item) => ({
      itemCode: text(item, ...itemCodes),
      description: text(item, ...descriptions, 'Description2'),
      category: text(item, ...categories),
      qty: figure(item, ...quantities, 'availableQty'),
    }),
  },
  sage300: {
    toRow: (item) => ({
      itemCode: text(item, ...itemCodes, 'itemNumber', 'ItemNumber'),
      description: text(item, ...descriptions, 'Description2'),
      category: text(item, ...categories, 'segment2'),
      qty: figure(item, ...quantities, 'availableQty', 'quantityOnHand', 'quantityAvailable'),
    }),
  },
}

const sageCodes = ['customerCode', 'CustomerCode', 'cardCode', 'CardCode', 'Id']
const sageNames = ['customerName', 'CustomerName', 'name', 'cardName', 'CardName']
const sageContacts = ['contact', 'ContactPerson', 'email', 'Email']
const phones = ['phone', 'Phone', 'CellNumber']
const creditLimits = ['CreditLimiit', 'creditLimit', 'CreditLimit']

export const customerComparisons: Record<ErpId, Comparison<ErpCustomerRow>> = {
  sap: {
    listsErp: true,
    toRow: (customer) => ({
      cardCode: text(customer, 'cardCode', 'CardCode', 'Id'),
      name: text(customer, 'name', 'cardName', 'CardName', 'Name'),
      contact: text(customer, 'contact', 'ContactPerson', 'Contact'),
      phone: text(customer, ...phones, 'cellnumber'),
      creditLimit: figure(customer, ...creditLimits),
    }),
  },
  sage: {
    listsErp: true,
    toRow: (customer) => ({
      cardCode: text(customer, ...sageCodes),
      name: text(customer, ...sageNames, 'Name'),
      contact: text(customer, ...sageContacts),
      phone: text(customer, ...phones, 'Cell'),
      creditLimit: figure(customer, ...creditLimits),
    }),
  },
  sage300: {
    awaitsSearch: true,
    toRow: (customer) => ({
      cardCode: text(customer, ...sageCodes, 'id', 'customerNumber'),
      name: text(customer, ...sageNames) || [customer.Name, customer.Surname].filter(Boolean).join(' '),
      contact: text(customer, ...sageContacts, 'Surname'),
      phone: text(customer, ...phones, 'Cell', 'phoneNumber'),
      creditLimit: figure(customer, ...creditLimits, 'Balance'),
    }),
  },
}

interface Sides<Row> {
  source: Source
  /** What the last search found. */
  found: ErpRecord[]
  /** The system's own list; empty without an integration. */
  cached: ErpRecord[]
  isInErp: (row: Row) => boolean
}

export function comparedRows<Row>(
  { toRow, listsErp, awaitsSearch }: Comparison<Row>,
  { source, found, cached, isInErp }: Sides<Row>,
): Row[] {
  const rows = (listsErp && source !== 'local' && cached.length ? cached : found).map(toRow)
  if (source === 'local') return rows.filter((row) => !isInErp(row))
  return source === 'erp' && !awaitsSearch ? rows.filter(isInErp) : rows
}

/** Sage 300 is searched in OData, where a quote inside a text is written twice. */
export function adapterQuery(field: string, searched: string | null | undefined, limit = 50) {
  return { $top: limit, $filter: searched ? `substringof('${searched.replaceAll("'", "''")}', ${field})` : undefined }
}

/**
 * Sage 300's adapter searches names alone. Whoever types a code finds it in the list that is held of the system, beside what
 * the adapter found.
 */
export function joinedByCode(
  found: ErpRecord[],
  held: ErpRecord[],
  codeOf: (record: ErpRecord) => string,
): ErpRecord[] {
  const codes = new Set(found.map(codeOf))
  return [...found, ...held.filter((record) => !codes.has(codeOf(record)))]
}

export const holds = (text: string, searched: string | null | undefined) =>
  text.toLowerCase().includes((searched ?? '').trim().toLowerCase())

export function getNormalizedLimit(limit: unknown): number {
  const whole = Math.trunc(Number(limit))
  return Number.isFinite(whole) && whole > 0 ? whole : 50
}

export function creditLimitText(limit: unknown): string {
  const amount = toNumber(limit, NaN)
  return Number.isFinite(amount)
    ? amount.toLocaleString(undefined, { minimumFractionDigits: 2, maximumFractionDigits: 2 })
    : '-'
}

function text(record: ErpRecord, ...fields: string[]): string {
  return String(firstFilled(record, fields) ?? '').trim()
}

/** A 0 is a value, and doesn't fall through to the next field. */
function figure(record: ErpRecord, ...fields: string[]): unknown {
  return fields.map((field) => record[field]).find((value) => value !== null && value !== undefined)
}
