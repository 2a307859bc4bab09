/*
 * Builds the adapter's bodies for customers, items and tax categories, and reads the list of tax
 * categories from a reply. Customers and items take one step from entries to body, with `filled`
 * dropping what is empty. A tax category takes two: `taxCategoryRequest` keeps only what was
 * typed, and `withStored` then lays that over the stored record, so that a save doesn't wipe the
 * fields left empty.
 */
import { isRecord } from '@/core/values/shapes'
import { isRefused } from '@/core/values/flags'
import { demand, demandStore, filled, refOf, todayInUtc, type Typed } from './common'

export type AdapterCustomerRequest = ReturnType<typeof customerRequest>
export type AdapterItemRequest = ReturnType<typeof itemRequest>

/** Known by its label: saving it again changes it. */
export interface AdapterTaxCategory {
  taxLabel: string
  taxName: string
  /** In percent. */
  taxRate: number
  qboTaxCodeId?: string
  qboTaxRateId?: string
  syncToken?: string
}

export const newCustomer = (storeDB: string) => ({
  storeDB,
  displayName: '',
  givenName: '',
  familyName: '',
  email: '',
  phone: '',
  line1: '',
  city: '',
  state: '',
  postalCode: '',
  country: '',
})

export function customerRequest(form: ReturnType<typeof newCustomer>) {
  demandStore(form)
  demand(form.displayName, 'Display name is required.')
  // Filtered on its own, because the outer `filled` doesn't look inside: an address without
  // entries would otherwise go out as an empty object.
  const address = filled({
    Line1: form.line1,
    City: form.city,
    CountrySubDivisionCode: form.state,
    PostalCode: form.postalCode,
    Country: form.country,
  })
  return filled({
    DisplayName: form.displayName,
    GivenName: form.givenName,
    FamilyName: form.familyName,
    PrimaryEmailAddr: form.email ? { Address: form.email } : undefined,
    PrimaryPhone: form.phone ? { FreeFormNumber: form.phone } : undefined,
    BillAddr: Object.keys(address).length ? address : undefined,
  })
}

/**
 * `unitPrice` and `qtyOnHand` can be emptied to null, which `itemRequest` sends as 0.
 */
export const newItem = (storeDB: string) => ({
  storeDB,
  name: '',
  description: '',
  unitPrice: 0 as Typed,
  type: 'Inventory',
  qtyOnHand: 0 as Typed,
  taxable: true,
  incomeRefValue: '',
  incomeRefName: '',
  assetRefValue: '',
  assetRefName: '',
  expenseRefValue: '',
  expenseRefName: '',
})

export function itemRequest(form: ReturnType<typeof newItem>) {
  demandStore(form)
  demand(form.name, 'Item name is required.')
  // `Active` and `TrackQtyOnHand` are sent as true whatever the `type`, and the stock starts on
  // today's UTC day. A `Taxable` of false stays in, since only empty texts and undefined are
  // dropped.
  return filled({
    Name: form.name,
    Description: form.description,
    Active: true,
    FullyQualifiedName: form.name,
    Taxable: form.taxable,
    UnitPrice: form.unitPrice ?? 0,
    Type: form.type,
    TrackQtyOnHand: true,
    QtyOnHand: form.qtyOnHand ?? 0,
    InvStartDate: todayInUtc(),
    IncomeAccountRef: refOf(form.incomeRefValue, form.incomeRefName),
    AssetAccountRef: refOf(form.assetRefValue, form.assetRefName),
    ExpenseAccountRef: refOf(form.expenseRefValue, form.expenseRefName),
  })
}

/**
 * The rate starts as null, so that "not typed" differs from a rate of 0.
 */
export const newTaxCategory = () => ({
  taxLabel: '',
  taxName: '',
  taxRate: null as Typed,
  qboTaxCodeId: '',
  qboTaxRateId: '',
  syncToken: '',
})

/**
 * Here the rate may be missing; `withStored` puts one in.
 */
type TypedTaxCategory = Omit<AdapterTaxCategory, 'taxRate'> & { taxRate?: number }

export function taxCategoryRequest(form: ReturnType<typeof newTaxCategory>): TypedTaxCategory {
  // `filled` drops undefined but not null, and a null left in the body would replace the stored
  // rate in `withStored`.
  const taxRate = form.taxRate ?? undefined
  demand(form.taxLabel, 'Tax label is required.')
  demand(form.taxName, 'Tax name is required.')
  // An empty rate passes, but NaN or an infinite one doesn't.
  demand(taxRate === undefined || Number.isFinite(taxRate), 'Tax rate is required.')
  demand((taxRate ?? 0) <= 100, 'The tax rate is in percent, and at most 100.')
  // Empty codes must be gone from the result, or they would blank the stored ones later.
  return filled({ ...form, taxRate })
}

/**
 * Whoever types only a new rate for "VAT16" means to keep its codes, without which no invoice is posted with that tax.
 * Whoever types only a code means to keep its rate.
 */
export function withStored(typed: TypedTaxCategory, stored?: AdapterTaxCategory): AdapterTaxCategory {
  // The order matters: stored values first, typed ones over them. With 16 stored, a typed 0 gives
  // 0 and no typed rate gives 16; with nothing stored it is 0. Codes that neither side has are
  // dropped.
  return filled({
    taxRate: stored?.taxRate ?? 0,
    qboTaxCodeId: stored?.qboTaxCodeId || '',
    qboTaxRateId: stored?.qboTaxRateId || '',
    ...typed,
  })
}

/** The list comes bare or wrapped. */
export function taxCategoriesOf(reply: unknown): AdapterTaxCategory[] {
  // A wrapped reply may report a refusal, which becomes an error with the reply's own message
  // where it has one.
  if (isRecord(reply)) demand(!isRefused(reply.success), String(reply.message || 'Failed to load tax categories.'))
  const list = isRecord(reply) ? reply.data : reply
  // Whatever isn't a list, such as a missing `data`, counts as no categories.
  return Array.isArray(list) ? list : []
}
