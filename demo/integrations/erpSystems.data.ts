import { accountsOf, type Sale } from '../sales/customerAccounts.data.ts'
import type { StoreData, World } from '../world/world.ts'

export type ErpName = 'sap' | 'sage' | 'sage300'

/** Cairo Road keeps its books in SAP, Kabwata in Sage; the others have no such system. */
const registrations = { sap: 'mulonga_cairo', sage: 'mulonga_kabwata' }

export const keyOf = (system: keyof typeof registrations, { info }: StoreData) =>
  registrations[system] === info.StoreDB ? `${system}-${info.StoreDB}` : null

/** An adapter knows its caller by the key alone. Sage 300 shares that of Sage. */
export function storeOfKey(world: World, system: ErpName, key: string | null): StoreData | undefined {
  const registration = system === 'sap' ? 'sap' : 'sage'
  return [...world.stores.values()].find((store) => key && keyOf(registration, store) === key)
}

/** Most items and customers were taken over into the system; the newest weren't yet. */
const isTakenOver = (_: unknown, index: number) => index % 6 !== 5

export const erpItems = (store: StoreData) =>
  store.stock.rows.filter(isTakenOver).map(({ PLU, Description, Department, QTY }) => ({
    code: PLU,
    description: Description,
    group: Department,
    onHand: QTY,
  }))

export const erpCustomers = (store: StoreData) =>
  accountsOf(store)
    .customers.rows.filter(isTakenOver)
    .map(({ Id, Name, Surname, Email, CellNumber, CreditLimiit }) => ({
      code: Id,
      name: `${Name} ${Surname}`.trim(),
      contact: Email,
      phone: CellNumber,
      creditLimit: CreditLimiit,
    }))

export interface PostAttempt {
  invoiceNumber: string
  attemptNumber: number
  attemptType: string
  status: 'SUCCESS' | 'FAILED' | 'PENDING' | 'DUPLICATE'
  sapDocumentNumber?: string
  sageDocumentNumber?: string
  sage300DocumentNumber?: string
  firstPostedAt: string
  lastUpdatedAt: string
  messagePreview: string
}

/** Every attempt to post the store's invoices, newest first: an invoice that the system holds got there with its last one. */
export const attemptsOf = (store: StoreData, system: ErpName): PostAttempt[] =>
  accountsOf(store)
    .sales.rows.flatMap((sale) => attempts(sale, system))
    .sort((one, other) => other.lastUpdatedAt.localeCompare(one.lastUpdatedAt))

function attempts(sale: Sale, system: ErpName): PostAttempt[] {
  const number = Number(sale.InvNum)
  const isPosted = Boolean(system === 'sage300' ? sale.isSage300Invoice : sale.isSapInvoice)
  const refusals = Array<'FAILED'>(isPosted ? Number(number % 11 === 0) : 1 + (number % 3)).fill('FAILED')
  const end = isPosted
    ? (['SUCCESS', 'DUPLICATE'] as const).slice(0, number % 37 === 0 ? 2 : 1)
    : number % 5 === 0
      ? (['PENDING'] as const)
      : []
  const statuses: PostAttempt['status'][] = [...refusals, ...end]
  const firstPostedAt = sale.date.replace(' ', 'T')
  return statuses.map((status, index) => ({
    invoiceNumber: sale.InvNum,
    attemptNumber: index + 1,
    attemptType: index === 0 ? 'AUTO' : 'RETRY',
    status,
    firstPostedAt,
    lastUpdatedAt: `${firstPostedAt.slice(0, 17)}${String(10 + index * 15)}`,
    ...(status === 'SUCCESS' ? { [`${system}DocumentNumber`]: String(500_000 + number) } : {}),
    messagePreview:
      status === 'FAILED'
        ? JSON.stringify({ error: { code: -5002, message: objections[number % objections.length] } })
        : messages[status],
  }))
}

const objections = [
  'Tax code A is not defined',
  'The customer does not exist',
  'The posting period is locked',
  'No account is set for this item group',
]
const messages = {
  SUCCESS: 'Posted{EOL}One document created',
  DUPLICATE: 'The document exists already',
  PENDING: 'Waiting for the next run',
}
