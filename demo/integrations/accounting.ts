/*
 * Plays an accounting package that keeps what the routes send it, per store and per kind of
 * record. Invoices, payments, customers and items go through create, which refuses a key already
 * held; ledgers and tax categories go straight to keep, which adds or replaces. Status reads and
 * the invoice update go through known, which refuses an unknown key with 404. All of them work on
 * the table that heldOf opens.
 */
import type { Demo } from '../demo.ts'
import { refuse, type Body } from '../serviceRoutes.ts'
import { now } from '../world/figures.ts'
import type { StoreData } from '../world/world.ts'

/** What the accounting package holds, under the name that its sender knows it by. */
interface Held {
  key: string
  Id: string
  SyncToken: string
  syncedAt: string
  record: Body
}

const usualCategories = [
  { taxLabel: 'VAT16', taxName: 'VAT 16%', taxRate: 16, qboTaxCodeId: '3', qboTaxRateId: '7' },
  { taxLabel: 'ZERO', taxName: 'Zero rated', taxRate: 0, qboTaxCodeId: '4', qboTaxRateId: '8' },
  { taxLabel: 'EXEMPT', taxName: 'Exempt' },
]

/** The adapter to the accounting package. It asks for no key here, so that the demo works on any device. */
export function accountingServices({ accounting }: Demo): void {
  accounting.post('invoices/create', ({ store, body }) => create(store, 'Invoice', body.localId, body))
  // keep replaces the whole record, so the held one is merged in here and fields that aren't sent
  // survive.
  accounting.post('invoices/update', ({ store, query, body }) => {
    const { key, record } = known(store, 'Invoice', query.invoiceId!)
    return keep(store, 'Invoice', key, { ...record, ...body })
  })
  // Without a reference the payment is numbered by count, so the first one in an empty table gets
  // the key 1.
  accounting.post('payments/create', ({ store, body }) =>
    create(store, 'Payment', body.PaymentRefNum ?? String(heldOf(store, 'Payment').rows.length + 1), body),
  )
  accounting.post('customers/create', ({ store, body }) => create(store, 'Customer', body.DisplayName, body))
  accounting.post('items/create', ({ store, body }) => create(store, 'Item', body.Name, body))

  // The first name present becomes the key, or the kind itself when the body has none. All kinds
  // share one table, so the status route needs no kind.
  accounting.post('api/v1/ledgers/:kind', ({ store, params, body }) => {
    const key = body.ledgerId ?? body.Id ?? body.id ?? body.SupplierName ?? body.Name ?? params.kind
    return keep(store, 'Ledger', key, { kind: params.kind, ...body })
  })
  accounting.get('api/v1/ledgers/:id/status', ({ store, params }) => statusOf(known(store, 'Ledger', params.id!)))

  accounting.get('api/v1/tax/categories', ({ store }) => ({
    data: heldOf(store, 'Tax category').rows.map(({ record }) => record),
  }))
  accounting.post('api/v1/tax/categories', ({ store, body }) => keep(store, 'Tax category', body.taxLabel, body))
  accounting.get('api/v1/tax/categories/:label/status', ({ store, params }) =>
    statusOf(known(store, 'Tax category', params.label!)),
  )
}

function heldOf(store: StoreData, kind: string) {
  const first = kind === 'Tax category' ? usualCategories : []
  return store.table<Held>(
    `accounting ${kind}`,
    () =>
      first.map((record, index) => ({
        key: record.taxLabel,
        Id: String(101 + index),
        SyncToken: '0',
        syncedAt: now(),
        record,
      })),
    'key',
  )
}

function known(store: StoreData, kind: string, key: string): Held {
  const held = heldOf(store, kind).find(key)
  if (!held) throw refuse(404, `${kind} ${key} was not found`)
  return held
}

function create(store: StoreData, kind: string, key: string, record: Body) {
  if (heldOf(store, kind).find(key)) throw refuse(409, `${kind} ${key} exists already`)
  return keep(store, kind, key, record)
}

function keep(store: StoreData, kind: string, key: string, record: Body) {
  const table = heldOf(store, kind)
  const before = table.find(key)
  // A new entry starts at SyncToken 0 and each later change adds one. Id is left out of these
  // fields so that a change keeps it; new entries count on from 101, so a fourth tax category gets
  // 104.
  const fields = { key, record, syncedAt: now(), SyncToken: String(before ? Number(before.SyncToken) + 1 : 0) }
  const { Id, SyncToken } = table.change(key, fields) ?? table.add({ ...fields, Id: String(101 + table.rows.length) })
  return { success: true, data: { Id, SyncToken, ...record } }
}

const statusOf = ({ key, Id, syncedAt }: Held) => ({ id: key, qboId: Id, status: 'SYNCED', syncedAt })
