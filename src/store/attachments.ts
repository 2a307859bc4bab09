/*
 * Lists and uploads the files kept with suppliers and customers, in the database of one store.
 * Each list or upload method turns its ids into a `Folder`, from which `address` builds the
 * request's address. Replies differ in shape and in field names, so they pass through the
 * normalizers, and callers get `AttachmentRecord`s alone. Nothing is caught here: a missing
 * database or a failed request rejects.
 */
import { actingUser } from '@/core/currentSession'
import { isRecord, toNumber } from '@/core/flags'
import { backOffice, get, post, type Address } from '@/core/http'
import { Storage } from '@/core/storage'

/** A file kept with a supplier, a customer, or one of their vouchers, orders and payments. */
export interface AttachmentRecord {
  /**
   * Null here, as in the other nullable fields, means that the reply had no value under any of the
   * names looked for.
   */
  id: Id | null
  ownerType: string | null
  ownerId: Id | null
  /**
   * Takes the reply's `resourceType` when it has no `contextType`, so the two fields can be equal.
   */
  contextType: string | null
  /** Number of the voucher, order or payment. */
  entityId: Id | null
  fileName: string
  mimeType: string
  /**
   * 0 when the reply names no size, so 0 doesn't prove an empty file.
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
 * Both limits are optional, since an empty reply becomes a config without them.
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
export type InStore = { storeDB?: string }
export type OfSupplier = InStore & { supplierId: Id }
export type OfGrv = OfSupplier & { grvNum: Id }
export type OfPurchaseOrder = OfSupplier & { orderNum: Id }
export type OfSupplierPayment = OfSupplier & { paymentId: Id }
export type OfCustomer = InStore & { customerId: Id }
export type OfCustomerPayment = OfCustomer & { paymentId: Id }

/** The back office's attachments service. Its failures are presented by the actions that call it. */
export const attachmentsApi = {
  async getUploadConfig({ storeDB }: InStore = {}): Promise<AttachmentUploadConfig> {
    return (await get<AttachmentUploadConfig | null>(backOffice`attachments/${await database(storeDB)}/upload-config`)) || {}
  },

  // `of` is used twice: `list` takes the database from it, and the folder function takes the ids.
  getSupplierProfileAttachments: (of: OfSupplier) => list(of, supplierProfile(of)),
  getSupplierGrvAttachments: (of: OfGrv) => list(of, grv(of)),
  getSupplierPurchaseOrderAttachments: (of: OfPurchaseOrder) => list(of, purchaseOrder(of)),
  getSupplierPaymentAttachments: (of: OfSupplierPayment) => list(of, supplierPayment(of)),
  getCustomerProfileAttachments: (of: OfCustomer) => list(of, customerProfile(of)),
  getCustomerPaymentAttachments: (of: OfCustomerPayment) => list(of, customerPayment(of)),

  // Uploads go to the same folder that the matching list method reads, with `/upload` added.
  uploadSupplierProfileAttachment: (of: OfSupplier & AttachmentUpload) => upload(of, supplierProfile(of)),
  uploadSupplierGrvAttachment: (of: OfGrv & AttachmentUpload) => upload(of, grv(of)),
  uploadSupplierPurchaseOrderAttachment: (of: OfPurchaseOrder & AttachmentUpload) => upload(of, purchaseOrder(of)),
  uploadSupplierPaymentAttachment: (of: OfSupplierPayment & AttachmentUpload) => upload(of, supplierPayment(of)),
  uploadCustomerProfileAttachment: (of: OfCustomer & AttachmentUpload) => upload(of, customerProfile(of)),
  uploadCustomerPaymentAttachment: (of: OfCustomerPayment & AttachmentUpload) => upload(of, customerPayment(of)),
}

/** Whose files, and of which of their documents. */
type Folder = [owner: 'suppliers' | 'customers', id: Id, kind: 'profile' | 'grvs' | 'purchase-orders' | 'payments', document?: Id]

/**
 * A profile has no document of its own, so the fourth part of the tuple is left out.
 */
const supplierProfile = ({ supplierId }: OfSupplier): Folder => ['suppliers', supplierId, 'profile']
/**
 * Supplier 7 with voucher 31 gives an address that ends in suppliers/7/grvs/31.
 */
const grv = ({ supplierId, grvNum }: OfGrv): Folder => ['suppliers', supplierId, 'grvs', grvNum]
const purchaseOrder = ({ supplierId, orderNum }: OfPurchaseOrder): Folder => ['suppliers', supplierId, 'purchase-orders', orderNum]
const supplierPayment = ({ supplierId, paymentId }: OfSupplierPayment): Folder => ['suppliers', supplierId, 'payments', paymentId]
const customerProfile = ({ customerId }: OfCustomer): Folder => ['customers', customerId, 'profile']
const customerPayment = ({ customerId, paymentId }: OfCustomerPayment): Folder => ['customers', customerId, 'payments', paymentId]

async function list({ storeDB }: InStore, folder: Folder): Promise<AttachmentRecord[]> {
  return normalizeAttachmentList(await get(await address(storeDB, folder)))
}

/** Nothing comes back when the service doesn't describe the file; the list then tells. */
async function upload({ storeDB, file, description, uploadedBy }: InStore & AttachmentUpload, folder: Folder): Promise<AttachmentRecord | null> {
  const form = new FormData()
  form.append('file', file)
  // An empty `uploadedBy` also falls back to the signed-in employee. If there is none either, the
  // field is left out of the form.
  const employee = uploadedBy || (await actingUser())
  if (employee) form.append('uploadedBy', employee)
  if (description) form.append('description', description)
  // Joining texts loses the `Address` type, hence the cast. The ids are already in place by then,
  // and only the fixed ending is added.
  return normalizeUpload(await post(`${await address(storeDB, folder)}/upload` as Address, form))
}

async function address(storeDB: string | undefined, [owner, id, kind, document]: Folder): Promise<Address> {
  const store = await database(storeDB)
  // ' 7 ' becomes '7', and a missing id an empty text, not the word undefined.
  const ownerId = String(id ?? '').trim()
  // Only a profile's address ends after its kind; the others need the number of the document too.
  return kind === 'profile'
    ? backOffice`attachments/${store}/${owner}/${ownerId}/profile`
    : backOffice`attachments/${store}/${owner}/${ownerId}/${kind}/${String(document ?? '').trim()}`
}

async function database(storeDB: string | undefined): Promise<string> {
  // An empty name counts as none and gives way to the current store's. Without either, the error
  // comes before any request is made.
  const name = storeDB || (await Storage.getCurrentStoreDB())
  if (!name) throw new Error('Store database is required for attachments requests.')
  return name
}

/** The service sends the list itself, or a record that holds it under one of three names, or a single file. */
export function normalizeAttachmentList(reply: unknown): AttachmentRecord[] {
  // The first of the three that is an array wins, so a field of that name holding something else
  // is passed over. An empty array counts as found and gives an empty list.
  const inside = isRecord(reply) && [reply.attachments, reply.items, reply.data].find(Array.isArray)
  // A record with no such array is taken as one file. A null reply becomes [null], which the
  // filter below turns into an empty list.
  const found = Array.isArray(reply) ? reply : inside || [reply]
  return found.map(normalizeAttachment).filter((attachment) => attachment !== null)
}

/**
 * Picks the one file out of the reply: the first of an array, then `attachment`, then the first of
 * `attachments`, and last the record itself. An empty array gives null. Once the key `attachment`
 * is there it decides, even when it holds null.
 */
function normalizeUpload(reply: unknown): AttachmentRecord | null {
  if (Array.isArray(reply)) return normalizeAttachment(reply[0])
  if (!isRecord(reply)) return null
  if ('attachment' in reply) return normalizeAttachment(reply.attachment)
  return normalizeAttachment(Array.isArray(reply.attachments) && reply.attachments.length > 0 ? reply.attachments[0] : reply)
}

export function normalizeAttachment(raw: unknown): AttachmentRecord | null {
  if (!isRecord(raw)) return null
  // Gives the first value that is neither null nor undefined, in the order of the names: {
  // fileName: null, name: 'a.pdf' } gives 'a.pdf'. Empty texts and 0 count as values and are kept.
  // The cast checks nothing, so a value keeps the type it was sent with; only the size is made a
  // number.
  const first = <Value>(otherwise: Value, ...names: string[]) => (names.map((name) => raw[name]).find((value) => value !== null && value !== undefined) ?? otherwise) as Value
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
