/*
 * Makes the demo's supplier records from a fixed list of businesses and tells from an item's
 * description which of them delivers it. The place in the list ties the two together:
 * makeSuppliers and the brands table both turn index 0 into S001, index 1 into S002 and so on. Of
 * the store itself only the phone number is used.
 */
import type { StoreInfo } from '../world/world.ts'

export interface Supplier {
  Id: number
  /**
   * Vouchers, orders, payments and ledger entries refer to a supplier by this code, not by Id.
   */
  SuppCode: string
  SupplierName: string
  TPin: string
  VAT: '0' | '1'
  Vat_Reg: boolean
  /** Sends its invoices through the revenue authority. */
  smart_inv: boolean
  archived: boolean
  franchiseSupplier: boolean
  Cell: string
  Email: string
  Adr1: string
  /** Days to pay. */
  Terms: number
  /** Id of its currency. */
  currency: number
  Bank: string
  AccNumber: string
  PaymentAccount: string
  PaymentMethod: string
}

interface Business {
  name: string
  town: string
  /** What it delivers. */
  brands: string[]
  terms?: number
  currency?: number
  smart?: boolean
  archived?: boolean
}

/**
 * New businesses belong at the end, since moving one changes its code. Codes are also written out
 * by hand: the consignment supplier S012 is the twelfth entry, Mkushi Growers.
 */
const businesses: Business[] = [
  { name: 'Chisomo Milling', town: 'Lusaka', brands: ['Chisomo', 'Golden Ear', 'Kafue Mills'], terms: 14, smart: true },
  { name: 'Western Grain Traders', town: 'Mongu', brands: ['Barotse', 'Luena', 'Casa'] },
  { name: 'Nakambala Gold Sugar', town: 'Mazabuka', brands: ['Nakambala Gold'], terms: 14 },
  {
    name: 'Copperbelt Food Distributors',
    town: 'Kitwe',
    brands: ['Zesta', 'Amanita', 'Sunfield', 'Rivonia', 'Mama Joy'],
    smart: true,
  },
  { name: 'Harvest Hill Canning', town: 'Chongwe', brands: ['Harvest Hill', 'Sunrise'] },
  { name: 'Northern Hills Tea & Coffee', town: 'Kasama', brands: ['Kawambwa Leaf', 'Northern Hills'] },
  {
    name: 'Zambezi Beverages',
    town: 'Lusaka',
    brands: ['Maheu Bros', 'Zambezi Pop', 'Kariba', 'Luangwa Gold'],
    terms: 7,
    smart: true,
  },
  { name: 'Manzi Pure Water', town: 'Lusaka', brands: ['Manzi Pure', 'Aqua Falls'], terms: 7 },
  { name: 'Choma Dairy Co-operative', town: 'Choma', brands: ['Parmawest', 'Choma Dairy', 'Kalundu'], terms: 7 },
  { name: 'Chibombo & Kalomo Farms', town: 'Chibombo', brands: ['Chibombo Farm', 'Kalomo Ranch'], terms: 0 },
  { name: 'Kariba Fisheries', town: 'Siavonga', brands: ['Kariba Catch', 'Lake Mweru'], terms: 0 },
  { name: 'Mkushi Growers', town: 'Mkushi', brands: ['Mkushi Growers', 'Chongwe Orchards'], terms: 7 },
  {
    name: 'Brite Household Imports',
    town: 'Lusaka',
    brands: ['Boomerang', 'Brite', 'Sunshine', 'Softleaf', 'Kitwe Ware'],
    terms: 45,
    currency: 2,
  },
  {
    name: 'Cape Care Products',
    town: 'Livingstone',
    brands: ['Moonglow', 'Shea & Co', 'Tiny Steps'],
    terms: 45,
    currency: 3,
  },
  { name: 'Cairo Road Stationers', town: 'Lusaka', brands: [] },
  { name: 'Old Town Wholesale', town: 'Kabwe', brands: [], archived: true },
]

const banks = ['Zambezi Commercial Bank', 'Copperbelt Savings Bank', 'Kafue Agricultural Bank', 'Luangwa Trust Bank']

/** Goods that belong to the supplier until they are sold. */
export const consignmentSupplier = 'S012'

export function makeSuppliers({ cell }: Pick<StoreInfo, 'cell'>): Supplier[] {
  // Defaults step in only where a value is left out, so terms of 0 stay 0 instead of becoming 30.
  return businesses.map(({ name, town, terms = 30, currency = 1, smart = false, archived = false }, index) => {
    const domain = name.toLowerCase().replace(/[^a-z]+/g, '')
    // Indexes 1, 6 and 11 are unregistered, which makes S002, S007 and S012 the ones without VAT.
    // VAT and Vat_Reg both come from this value and so agree.
    const isRegistered = index % 5 !== 1
    return {
      Id: index + 1,
      SuppCode: `S${String(index + 1).padStart(3, '0')}`,
      SupplierName: name,
      TPin: String(1001500000 + index * 7919),
      VAT: isRegistered ? '1' : '0',
      Vat_Reg: isRegistered,
      smart_inv: smart,
      archived,
      franchiseSupplier: index < 12,
      Cell: `${cell.slice(0, 4)} 55${String(index + 10)}0${index % 9}`,
      Email: `orders@${domain}.example`,
      Adr1: `${12 + index * 7} Industrial Road, ${town}`,
      Terms: terms,
      currency,
      Bank: banks[index % banks.length]!,
      AccNumber: String(4_020_011_000 + index * 613),
      PaymentAccount: '',
      PaymentMethod: '',
    }
  })
}

/**
 * The space after the brand makes it match whole words: "Casa " doesn't fit a description that
 * starts with "Casablanca". A description like "Kariba Catch Bream" starts with both "Kariba " and
 * "Kariba Catch ", and the longer one has to be met first to give S011, not S007.
 */
const brands = businesses
  .flatMap((business, index) =>
    business.brands.map((brand) => ({ start: `${brand} `, supplier: `S${String(index + 1).padStart(3, '0')}` })),
  )
  // "Kariba Catch" before "Kariba".
  .sort((one, other) => other.start.length - one.start.length)

/** Who delivers an item, told by its brand; none for what the shop makes itself. */
export const supplierOf = (description: string) => brands.find(({ start }) => description.startsWith(start))?.supplier
