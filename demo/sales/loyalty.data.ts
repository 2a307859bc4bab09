/*
 * Supplies a store's loyalty card holders and its loyalty settings as tables made from fixed data.
 * The customers are derived from the list of names by position, so the same barcodes and balances
 * come out for every store, and barcode serves as their key because they have no id. The settings
 * table holds one row or none, and none means that the store isn't registered.
 */
import type { StoreData } from '../world/world.ts'

export interface LoyaltyCustomer {
  barcode: string
  name: string
  surname: string
  contact: string
  email: string
  balance: number
}

export interface LoyaltySettings {
  percentage: number
  /** In hundredths of the currency. */
  point_value: number
  mininum_value: number
}

const names = [
  'Mwila Chibwe',
  'Taonga Nyirenda',
  'Sibeso Mubita',
  'Kondwani Jere',
  'Lushomo Moonga',
  'Bupe Mutale',
  'Wana Sitali',
  'Dalitso Njovu',
  'Namukolo Akapelwa',
  'Chisha Bwembya',
  'Twaambo Hamaundu',
  'Mapalo Kangwa',
  'Inonge Wina',
  'Zangose Chirwa',
  'Choolwe Mweetwa',
  'Kabaso Mulonda',
]

/** Card customers of a store that takes part. */
export const loyaltyCustomersOf = (store: StoreData) =>
  store.table<LoyaltyCustomer>(
    'loyaltyCustomers',
    () =>
      names.map((full, index) => {
        const [name = '', surname = ''] = full.split(' ')
        // Every third customer, from the first on, has no email. The remainder keeps balances
        // below 9400: index 5 gets 8650, index 6 gets 10380 - 9400 = 980.
        return {
          barcode: String(29_000_001 + index * 13),
          name,
          surname,
          contact: `097${7_310_040 + index * 1117}`,
          email: index % 3 ? `${name}.${surname}@mail.example`.toLowerCase() : '',
          balance: (index * 1730) % 9400,
        }
      }),
    'barcode',
  )

/** Its only row is the store's registration. Ndola doesn't take part yet. */
export const loyaltySettingsOf = (store: StoreData) =>
  store.table<LoyaltySettings & { id: number }>('loyaltySettings', () =>
    store.info.StoreDB === 'mulonga_ndola' ? [] : [{ id: 1, percentage: 5, point_value: 1, mininum_value: 100 }],
  )
