import { permissions as knownPermissions } from '../../src/store/session/permissionKeys.ts'
import type { StoreInfo } from '../world/world.ts'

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

export type SecurityGroup = { GroupName: string } & Record<string, unknown>

/** Every permission that a screen asks for, by its key, in the categories in which they are granted. */
export const permissions: Record<string, Record<string, string>> = knownPermissions

const floorWork = ['Boffice', 'editStock', 'GRV', 'StockTake', 'viewPurchaseOrder', 'LoadTable', 'viewGrvPricing']

export function makeSecurityGroups({ StoreDB }: StoreInfo): SecurityGroup[] {
  const group = (GroupName: string, allows: (key: string) => boolean): SecurityGroup => ({
    GroupName,
    ...Object.fromEntries(
      Object.values(permissions)
        .flatMap(Object.keys)
        .map((key) => [key, allows(key) ? 1 : 0]),
    ),
  })
  return [
    group('admin', () => true),
    group('Manager', () => true),
    group('Supervisor', (key) => !['Settings', 'deleteEmp', 'CloskingSheet', 'allowBackDatingEntries'].includes(key)),
    group('Storeman', (key) => floorWork.includes(key)),
    // A cashier gets into the back office only when a supervisor lets them.
    group('Cashier', () => false),
    // Groups are each store's own: only Ndola smokes fish.
    ...(StoreDB === 'mulonga_ndola' ? [group('Smokehouse', (key) => floorWork.includes(key))] : []),
  ]
}

/** Who works in one branch only. Their ids count per store: 108 is somebody else in each. */
const localStaff: Record<string, [Name: string, Surname: string, Type: string, password: string][]> = {
  mulonga_kabwata: [
    ['Mwape', 'Chileshe', 'Manager', '7101'],
    ['Thandiwe', 'Sakala', 'Cashier', '7102'],
    ['Gift', 'Lungu', 'Storeman', '7103'],
  ],
  mulonga_ndola: [
    ['Musonda', 'Kapembwa', 'Supervisor', '7201'],
    ['Precious', 'Mumba', 'Cashier', '7202'],
  ],
  mulonga_head: [['Inonge', 'Sitali', 'Manager', '7301']],
}

/** Those whose PINs `npm start` prints can sign in at every store; the branch's own people follow. */
export function makeEmployees({ StoreDB }: StoreInfo): Employee[] {
  const person = (
    id: number,
    Username: string,
    Name: string,
    Surname: string,
    Type: string,
    password: string,
    more: Partial<Employee> = {},
  ): Employee => ({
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
    ...(localStaff[StoreDB] ?? []).map(([Name, ...rest], index) => person(108 + index, Name, Name, ...rest)),
  ]
}
