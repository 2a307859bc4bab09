import { accountsOf, type Sale } from '../sales/customerAccounts.data.ts'
import { now } from '../world/figures.ts'
import { ofStore } from '../world/ofStore.ts'
import type { StoreData, World } from '../world/world.ts'

export type ErpName = 'sap' | 'sage' | 'sage300'

/** Cairo Road keeps its books in SAP, Kabwata in Sage; the others have no such system. */
const registrations = { sap: 'mulonga_cairo', sage: 'mulonga_kabwata' }

export const keyOf = (system: keyof typeof registrations, { info }: StoreData) =>
  registrations[system] === info.StoreDB ? `${system}-${info.StoreDB}` : null

/** Sage 300 shares the key of Sage. */
const registrationOf = (system: ErpName) => (system === 'sap' ? 'sap' : 'sage')

/** An adapter knows its caller by the key alone. */
export function storeOfKey(world: World, system: ErpName, key: string | null): StoreData | undefined {
  return [...world.stores.values()].find((store) => key && keyOf(registrationOf(system), store) === key)
}

/** Most items and customers were taken over into the system; the newest weren't yet. */
const isTakenOver = (_: unknown, index: number) => index % 6 !== 4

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
export function attemptsOf(store: StoreData, system: ErpName): PostAttempt[] {
  if (!keyOf(registrationOf(system), store)) return []
  return accountsOf(store)
    .sales.rows.flatMap((sale) => history(store, sale, system))
    .sort((one, other) => other.lastUpdatedAt.localeCompare(one.lastUpdatedAt))
}

const historiesOf = ofStore(() => new Map<string, PostAttempt[]>())

/** A retry only marks the sale as posted: its failed attempts stay in the log, and the one that went through joins them. */
function history(store: StoreData, sale: Sale, system: ErpName): PostAttempt[] {
  const isPosted = Boolean(system === 'sage300' ? sale.isSage300Invoice : sale.isSapInvoice)
  const id = `${system} ${sale.InvNum}`
  const known = historiesOf(store).get(id) ?? firstAttempts(sale, system, isPosted)
  historiesOf(store).set(id, known)
  if (isPosted && !known.some(({ status }) => status === 'SUCCESS')) {
    const last = known.at(-1)!
    known.push({
      ...last,
      attemptNumber: known.length + 1,
      attemptType: 'MANUAL',
      status: 'SUCCESS',
      lastUpdatedAt: [now().replace(' ', 'T'), last.lastUpdatedAt].sort()[1]!,
      ...documentOf(sale, system),
      messagePreview: messages.SUCCESS,
    })
  }
  return known
}

const documentOf = ({ InvNum }: Sale, system: ErpName) => ({
  [`${system}DocumentNumber`]: String(500_000 + Number(InvNum)),
})

function firstAttempts(sale: Sale, system: ErpName, isPosted: boolean): PostAttempt[] {
  const number = Number(sale.InvNum)
  const refusals = Array<'FAILED'>(isPosted ? Number(number % 11 === 0) : 1 + (number % 3)).fill('FAILED')
  const end = isPosted
    ? (['SUCCESS', 'DUPLICATE'] as const).slice(0, number % 37 === 0 ? 2 : 1)
    : number % 5 === 0
      ? (['PENDING'] as const)
      : []
  const statuses: PostAttempt['status'][] = [...refusals, ...end]
  const firstPostedAt = `${sale.date.replace(' ', 'T').slice(0, 16)}:00`
  return statuses.map((status, index) => ({
    invoiceNumber: sale.InvNum,
    attemptNumber: index + 1,
    attemptType: index === 0 ? 'AUTO' : 'RETRY',
    status,
    firstPostedAt,
    lastUpdatedAt: `${firstPostedAt.slice(0, 17)}${String(10 + index * 15)}`,
    ...(status === 'SUCCESS' ? documentOf(sale, system) : {}),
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
  SUCCESS: 'One document created',
  DUPLICATE: 'The document exists already',
  PENDING: 'Queued{EOL}Waiting for the next run',
}
