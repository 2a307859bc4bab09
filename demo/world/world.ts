import { buildStores } from './stores.ts'
import { makeCatalogue, type StockItem } from '../catalogue/catalogue.data.ts'
import { makeSales, type SalesDay } from '../sales/sales.data.ts'
import { makeEmployees, makeSecurityGroups, type Employee, type SecurityGroup } from '../session/people.data.ts'
import { Table } from './table.ts'

export interface WorldOptions {
  /** Stock items of each store; the bench asks for 15,000. */
  items?: number
  seed?: number
}

export interface StoreInfo {
  StoreDB: string
  StoreName: string
  CustomerID: number
  mainCustomerID: number
  Group: string
  id: number
  hasSetupOfflineSetting: boolean
  isSmartInvoicing: boolean
  mainBranch: boolean
  /** The name on its documents, where that isn't the `StoreName`. */
  registeredName?: string
  town: string
  address: string
  tpin: string
  cell: string
}

/** The whole shop group behind the services. */
export class World {
  readonly account = { email: 'demo@mulonga.example', password: 'demo', id: 71 }
  stores = new Map<string, StoreData>()
  readonly #options: Required<WorldOptions>

  constructor({ items = 3000, seed = 20261226 }: WorldOptions = {}) {
    this.#options = { items, seed }
    this.restart()
  }

  /** Back to the first morning: what was created since is gone. */
  restart(): void {
    const { items, seed } = this.#options
    this.stores = new Map(buildStores().map((info, index) => [info.StoreDB, new StoreData(info, items, seed + index)]))
  }

  /** The store of a database; the first store for services that name none, such as the shared main database. */
  storeOf(database: string | undefined): StoreData {
    return this.stores.get(database ?? '') ?? [...this.stores.values()][0]!
  }

  /** The store of a `CustomerID`, by which stores of a group name each other. */
  branchOf(customer: unknown): StoreData | undefined {
    return [...this.stores.values()].find(({ info }) => String(info.CustomerID) === String(customer))
  }

  /** The stores of a head office, by its `CustomerID`. */
  branchesOf(headOffice: unknown): StoreData[] {
    return [...this.stores.values()].filter(({ info }) => String(info.mainCustomerID) === String(headOffice))
  }

  /** Where a new record is kept that was entered in `store`: there, or in every store of its head office. */
  keepersOf(store: StoreData, isForAll: unknown): [StoreData, ...StoreData[]] {
    const branches = isForAll ? this.branchesOf(store.info.mainCustomerID) : []
    return [store, ...branches.filter((branch) => branch !== store)]
  }

  get storeInfos(): StoreInfo[] {
    return [...this.stores.values()].map(({ info }) => info)
  }
}

/** One store's database. What an area needs beyond the fields here it keeps in tables of its own. */
export class StoreData {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- typed where a table is asked for
  readonly #tables = new Map<string, Table<any>>()
  #stock?: Table<StockItem>
  #sales?: SalesDay[]
  /** When the demo began. What is written of the time before ends here, however late somebody first looks at it. */
  readonly opened = new Date()
  readonly employees: Table<Employee>
  readonly groups: Table<SecurityGroup>

  constructor(
    readonly info: StoreInfo,
    readonly itemCount: number,
    readonly seed: number,
  ) {
    this.groups = new Table(makeSecurityGroups(info), 'GroupName')
    this.employees = new Table(makeEmployees(info))
  }

  /** Made when first asked for, so that a test that needs no stock doesn't wait for it. Only the first store has traditional drinks. */
  get stock(): Table<StockItem> {
    return (this.#stock ??= new Table(
      makeCatalogue(this.itemCount, this.seed).filter(({ SubDep }) => SubDep !== 'Traditional' || this.info.id === 1),
      'PLU',
    ))
  }

  /** Daily turnover of the last three months, oldest first. */
  get sales(): SalesDay[] {
    return (this.#sales ??= makeSales(this.seed, this.opened))
  }

  /** A table of one's own: `store.table('suppliers', () => makeSuppliers(store), 'SuppCode')`. The rows are made once. */
  table<Row extends object>(name: string, make: () => Row[] = () => [], key?: keyof Row & string): Table<Row> {
    if (!this.#tables.has(name)) this.#tables.set(name, new Table(make(), key))
    return this.#tables.get(name) as Table<Row>
  }
}
