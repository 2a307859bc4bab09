/*
 * Builds the store actions that list and upload the files of suppliers and customers. A small
 * function for each kind of document turns the caller's payload into a `Folder`; `filesIn` or
 * `uploadTo` wraps it in an action that finds the store's database, makes an address of the folder
 * and sends the request. Replies come in several shapes, so they pass through normalizers that
 * answer with `AttachmentRecord`s whose gaps are filled. Without a store database an action fails
 * before it asks for any files.
 */
import { actingUser } from '@/core/storage/currentSession'
import { isRecord } from '@/core/values/shapes'
import { toNumber } from '@/core/values/numbers'
import { backOffice, get, optional, post, type Address } from '@/core/requests/http'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import type { Context } from '@/store/store'

/** A file kept with a supplier, a customer, or one of their vouchers, orders and payments. */
export interface AttachmentRecord {
  id: Id | null
  ownerType: string | null
  ownerId: Id | null
  /**
   * Falls back on `resourceType` when the service sends no `contextType`.
   */
  contextType: string | null
  /** Number of the voucher, order or payment. */
  entityId: Id | null
  fileName: string
  mimeType: string
  /**
   * Read from `sizeBytes`, or else from `size`; it counts as 0 when the record has neither.
   */
  sizeBytes: number
  resourceType: string | null
  /** Where the file is opened. */
  secureUrl: string
  publicId: string | null
  uploadedBy: string
  description: string
  createdAt: string | null
  /** The record as the service sent it. */
  raw: Record<string, unknown>
}

/**
 * Both limits are optional because an empty reply becomes an empty object, so callers must cope
 * with either one missing.
 */
export interface AttachmentUploadConfig {
  maxFileSizeBytes?: number
  allowedMimeTypes?: string[]
}

export interface AttachmentUpload {
  file: File
  description?: string
  /** The signed-in employee unless given. */
  uploadedBy?: string
}

type Id = number | string

/** Documents of another store of the group lie in that store's database. */
interface InStore {
  /**
   * Left out or empty, it means the current store's database.
   */
  storeDB?: string
}
type OfSupplier = InStore & { supplierId: Id }
type OfCustomer = InStore & { customerId: Id }

/** The supplier or customer, and the document of theirs, that files belong to. */
type Folder = [
  owner: 'suppliers' | 'customers',
  id: Id,
  kind: 'profile' | 'grvs' | 'purchase-orders' | 'payments',
  document?: Id,
]

/**
 * This and the folder functions below must stand above the module: `filesIn` and `uploadTo` are
 * hoisted, but they receive these constants while the file loads.
 */
const supplierProfile = ({ supplierId }: OfSupplier): Folder => ['suppliers', supplierId, 'profile']
const supplierGrv = ({ supplierId, grvNum }: OfSupplier & { grvNum: Id }): Folder => [
  'suppliers',
  supplierId,
  'grvs',
  grvNum,
]
const supplierOrder = ({ supplierId, orderNum }: OfSupplier & { orderNum: Id }): Folder => [
  'suppliers',
  supplierId,
  'purchase-orders',
  orderNum,
]
const supplierPayment = ({ supplierId, paymentId }: OfSupplier & { paymentId: Id }): Folder => [
  'suppliers',
  supplierId,
  'payments',
  paymentId,
]
const customerProfile = ({ customerId }: OfCustomer): Folder => ['customers', customerId, 'profile']
const customerPayment = ({ customerId, paymentId }: OfCustomer & { paymentId: Id }): Folder => [
  'customers',
  customerId,
  'payments',
  paymentId,
]

/** The files of suppliers and customers. */
export const attachmentsModule = defineModule({
  // No files are kept here; an action hands its result to whoever dispatched it.
  state: () => ({}),

  actions: {
    getSupplierAttachmentUploadConfig: uploadConfig,
    getSupplierProfileAttachments: filesIn(supplierProfile),
    getSupplierGrvAttachments: filesIn(supplierGrv),
    getSupplierPurchaseOrderAttachments: filesIn(supplierOrder),
    getSupplierPaymentAttachments: filesIn(supplierPayment),
    uploadSupplierProfileAttachment: uploadTo(supplierProfile),
    uploadSupplierGrvAttachment: uploadTo(supplierGrv),
    uploadSupplierPurchaseOrderAttachment: uploadTo(supplierOrder),
    uploadSupplierPaymentAttachment: uploadTo(supplierPayment),

    getCustomerAttachmentUploadConfig: uploadConfig,
    getCustomerProfileAttachments: filesIn(customerProfile),
    getCustomerPaymentAttachments: filesIn(customerPayment),
    uploadCustomerProfileAttachment: uploadTo(customerProfile),
    uploadCustomerPaymentAttachment: uploadTo(customerPayment),
  },
})

async function uploadConfig(_: Context<object>, { storeDB }: InStore = {}): Promise<AttachmentUploadConfig> {
  const read = async () =>
    get<AttachmentUploadConfig | null>(backOffice`attachments/${await database(storeDB)}/upload-config`, {
      expect: 'record',
      orEmpty: true,
    })
  return (await read()) || {}
}

function filesIn<Of extends InStore>(folderOf: (of: Of) => Folder) {
  return async (_: Context<object>, of: Of): Promise<AttachmentRecord[]> => {
    const read = async () => get(folderAddress(await database(of.storeDB), folderOf(of)))
    return normalizeAttachmentList(await read())
  }
}

/** Returns nothing when the reply doesn't describe the file; the caller then reloads the list. */
function uploadTo<Of extends InStore>(folderOf: (of: Of) => Folder) {
  return async (_: Context<object>, upload: Of & AttachmentUpload): Promise<AttachmentRecord | null> => {
    // The database comes first, so without one the form isn't even built. The cast is needed
    // because adding `/upload` in a plain template gives an ordinary string.
    const send = async () =>
      post(`${folderAddress(await database(upload.storeDB), folderOf(upload))}/upload` as Address, await formOf(upload))
    return normalizeUpload(await send())
  }
}

async function formOf({ file, description, uploadedBy }: AttachmentUpload): Promise<FormData> {
  const form = new FormData()
  form.append('file', file)
  // An empty name counts as not given. When nobody is signed in either, the field is left out of
  // the form instead of being sent empty.
  const employee = uploadedBy || (await actingUser())
  if (employee) form.append('uploadedBy', employee)
  if (description) form.append('description', description)
  return form
}

function folderAddress(store: string, [owner, id, kind, document]: Folder): Address {
  // Ids come as numbers or text, so 7 and ' 7 ' lead to the same folder. A profile has no
  // document; its second part is worked out from empty text and then not used.
  const [ownerId, documentId] = [id, document].map((part) => optional(String(part ?? '').trim()))
  return kind === 'profile'
    ? backOffice`attachments/${store}/${owner}/${ownerId}/profile`
    : backOffice`attachments/${store}/${owner}/${ownerId}/${kind}/${documentId}`
}

async function database(storeDB: string | undefined): Promise<string> {
  const name = storeDB || (await Storage.getCurrentStoreDB())
  if (!name) throw new Error('Store database is required for attachments requests.')
  return name
}

/** The service sends the list itself, or a record that holds it under one of three names, or a single file. */
export function normalizeAttachmentList(reply: unknown): AttachmentRecord[] {
  // The first of the three that is an array wins, even an empty one: with `attachments: []` and a
  // filled `items`, the answer is no files.
  const inside = isRecord(reply) && [reply.attachments, reply.items, reply.data].find(Array.isArray)
  // An empty array is truthy, so an empty list stays empty and its wrapper isn't taken for a file.
  // A null reply becomes `[null]`, which the filter below drops.
  const found = Array.isArray(reply) ? reply : inside || [reply]
  return found.map(normalizeAttachment).filter((attachment) => attachment !== null)
}

function normalizeUpload(reply: unknown): AttachmentRecord | null {
  if (Array.isArray(reply)) return normalizeAttachment(reply[0])
  if (!isRecord(reply)) return null
  // The key decides, not its value: `{ attachment: null }` gives null, and the rest of the reply
  // isn't tried as a file.
  if ('attachment' in reply) return normalizeAttachment(reply.attachment)
  return normalizeAttachment(
    Array.isArray(reply.attachments) && reply.attachments.length > 0 ? reply.attachments[0] : reply,
  )
}

function normalizeAttachment(raw: unknown): AttachmentRecord | null {
  if (!isRecord(raw)) return null
  // Takes the first name that holds something other than null or undefined. `{ fileName: null,
  // name: 'a.pdf' }` gives 'a.pdf', but an empty `fileName` is kept, as are 0 and false. The cast
  // checks nothing at run time.
  const first = <Value>(otherwise: Value, ...names: string[]) =>
    (names.map((name) => raw[name]).find((value) => value !== null && value !== undefined) ?? otherwise) as Value
  return {
    id: first<Id | null>(null, 'id', 'ID'),
    ownerType: first<string | null>(null, 'ownerType'),
    ownerId: first<Id | null>(null, 'ownerId'),
    contextType: first<string | null>(null, 'contextType', 'resourceType'),
    entityId: first<Id | null>(null, 'entityId'),
    fileName: first('Unnamed file', 'fileName', 'filename', 'name'),
    mimeType: first('', 'mimeType', 'type'),
    sizeBytes: toNumber(first<unknown>(0, 'sizeBytes', 'size')),
    resourceType: first<string | null>(null, 'resourceType'),
    secureUrl: first('', 'secureUrl', 'url'),
    publicId: first<string | null>(null, 'publicId'),
    uploadedBy: first('', 'uploadedBy', 'attached_by'),
    description: first('', 'description'),
    createdAt: first<string | null>(null, 'createdAt', 'created', 'date'),
    raw,
  }
}
