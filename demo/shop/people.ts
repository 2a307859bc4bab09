/*
 * Makes the people and the permission groups that a store starts with. The Type of an employee is
 * the same word as the GroupName of a group, so the two lists have to be changed together. Both
 * makers build new objects on each call, so stores do not share them.
 */
import type { StoreInfo } from './world.ts'

export interface Employee {
  id: string
  Username: string
  Name: string
  Surname: string
  Email: string
  Cell: string
  Type: string
  use2FA: boolean
  two_factor_method: 'NONE' | 'EMAIL' | 'WHATSAPP'
  archived: boolean
  password: string
}

/**
 * Beside its name, a group made here holds 1 or 0 under each permission key.
 */
export type SecurityGroup = { GroupName: string } & Record<string, unknown>

/** Every permission key that a screen asks for. */
export const permissionKeys = [
  'Reports', 'Settings', 'Boffice', 'addStock', 'financePanel', 'GRV', 'editStock', 'invoiceCapture', 'StockTake', 'viewPurchaseOrder',
  'Adjustment', 'Specail', 'editEmp', 'franchiseSection', 'ledgerReturn', 'vatReports', 'EditCred', 'EditDeb', 'SalesReport', 'AddCred',
  'AddDeb', 'CreateEmp', 'Department', 'LoadTable', 'MassProduction', 'Payment', 'Refund', 'VoidAll', 'bofficeCashup', 'currency',
  'deleteCode', 'floatSetup', 'manualEntry', 'massPriceEditor', 'massUpdate', 'CloskingSheet', 'safeCloseReports', 'Debtor', 'LaybySale',
  'ViewAllSafes', 'approvePurchaseOrder', 'cashflowStatement', 'convertToInvoice', 'deleteEmp', 'canSellBelowAverage', 'changePassword',
  'viewGrvPricing',
] as const

/**
 * A storeman gets these and nothing else. Each must be spelled as in permissionKeys, or it gives
 * no permission.
 */
const floorWork = ['Boffice', 'editStock', 'GRV', 'StockTake', 'viewPurchaseOrder', 'LoadTable', 'viewGrvPricing']

export function makeSecurityGroups(): SecurityGroup[] {
  // A key added to permissionKeys is at once allowed for admin, Manager and Supervisor, but denied
  // to Cashier, and to Storeman unless floorWork names it.
  const group = (GroupName: string, allows: (key: string) => boolean): SecurityGroup => ({
    GroupName,
    ...Object.fromEntries(permissionKeys.map((key) => [key, allows(key) ? 1 : 0])),
  })
  return [
    group('admin', () => true),
    group('Manager', () => true),
    group('Supervisor', (key) => !['Settings', 'deleteEmp', 'CloskingSheet'].includes(key)),
    group('Storeman', (key) => floorWork.includes(key)),
    // A cashier gets into the back office only when a supervisor lets them.
    group('Cashier', () => false),
  ]
}

/** The same people in every store; PINs are those that `npm start` prints. */
export function makeEmployees({ StoreDB }: StoreInfo): Employee[] {
  // The argument more is spread last and overrides the defaults, as for the archived cashier. The
  // phone number takes in the length of StoreDB: employee 102 at mulonga_ndola, 13 characters,
  // gets 0966 20102 1300.
  const person = (id: number, Username: string, Name: string, Surname: string, Type: string, password: string, more: Partial<Employee> = {}): Employee => ({
    id: String(id),
    Username,
    Name,
    Surname,
    Email: `${Username.toLowerCase()}@mulonga.example`,
    Cell: `0966 20${id} ${StoreDB.length}00`,
    Type,
    use2FA: false,
    two_factor_method: 'NONE',
    archived: false,
    password,
    ...more,
  })
  return [
    person(101, 'Admin', 'Admin', '', 'admin', '0000'),
    person(102, 'Chanda', 'Chanda', 'Mwale', 'Manager', '1234'),
    person(103, 'Bwalya', 'Bwalya', 'Phiri', 'Supervisor', '2345'),
    person(104, 'Mutinta', 'Mutinta', 'Hamoonga', 'Storeman', '3456'),
    person(105, 'Joseph', 'Joseph', 'Banda', 'Cashier', '4567'),
    person(106, 'Natasha', 'Natasha', 'Tembo', 'Manager', '5678', { use2FA: true, two_factor_method: 'EMAIL' }),
    person(107, 'Kelvin', 'Kelvin', 'Zulu', 'Cashier', '6789', { archived: true }),
  ]
}
