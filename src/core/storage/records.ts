/** Records that the session keeps. They carry the services' own field names; further fields stay as they arrive. */

/** The signed-in account, without its password. */
export interface MobileUserRecord {
  email: string
  id?: number | string
  deviceId?: string
  mainCustomerID?: number | string
  CustomerID?: number | string
  fromDeeplink?: boolean
}

export interface StoreRecord {
  /** Name of the store's database: it selects the store in every request. */
  StoreDB: string
  StoreName: string
  CustomerID: number | string
  /** The head-office customer that the store belongs to. */
  mainCustomerID?: number | string
  /** Code of the franchise group. */
  Group?: string
  id?: number | string
  hasSetupOfflineSetting?: boolean
  isSmartInvoicing?: boolean | number
  mainBranch?: boolean
}

export interface EmployeeRecord {
  id: number | string
  /** The same, where a service sends no `id`. */
  UserID?: number | string
  Username: string
  Name?: string
  Surname?: string
  Email?: string
  Cell?: string
  /** Name of the security group that says what the employee may do. */
  Type?: string
  /** The same, in records of the sign-in. */
  type?: string
  use2FA?: boolean
  two_factor_method?: 'EMAIL' | 'WHATSAPP' | 'NONE'
  /** Where sign-in codes go when the method is WhatsApp. */
  whatsapp?: string
  whatsappNotify?: boolean
  /** The record counts in every store of the group. */
  isFranchise?: boolean
  archived?: boolean | number | string
  /** The PIN, under either name: kept in memory only. */
  password?: string
  Password?: string
}

/** A security group: its name and one flag per permission key. */
export interface SecurityGroupRecord {
  GroupName: string
  [permission: string]: unknown
}

export interface TaxLabelRecord {
  TaxLabel: string
  TaxName: string
  /** A fraction: 0.16 is 16 %. */
  TaxRate: number
}

export interface CategoryRecord {
  id: number
  MainCatName: string
  SubCatName: string
  SubCatName2: string
  Franchise?: boolean
  Stock?: boolean
  zra_commodity?: string | null
}

export interface CurrencyRecord {
  id: number
  Name: string
  Symbol: string
  /** Base units per unit: an amount times `Rate` is the base amount. */
  Rate: number
  Base: boolean
  /** The revenue authority's code, once the currency is linked for smart invoicing. */
  code?: string | null
}

export interface PaymentMethodRecord {
  id: number
  name: string
  CurrencyName?: string
  CurrencySymbol?: string
  active?: boolean
  chartofaccount?: string
}
