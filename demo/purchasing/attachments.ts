/*
 * Lists, stores and hands out the files attached to suppliers, customers and their papers. All
 * files of a store lie in one table, and a folder path built from the route ties an upload to the
 * list that shows it. What clients get passes through `record`, which replaces the content with a
 * link to the download service.
 */
import { subHours } from 'date-fns'
import { toDateTimeText } from '../../src/core/values/dates.ts'
import type { Demo } from '../demo.ts'
import { hostPaths } from '../hosts.ts'
import { pdfText } from '../printout.ts'
import { refuse, type Call } from '../serviceRoutes.ts'
import { now } from '../world/figures.ts'

interface Attachment {
  /**
   * Unique within the store, since a download looks for the id alone and not for the folder.
   */
  id: number
  /** "suppliers/S001/grvs/4201" */
  folder: string
  fileName: string
  /**
   * Sent back as the content type of the download.
   */
  mimeType: string
  sizeBytes: number
  uploadedBy: string
  description: string
  createdAt: string
  file: Blob
}

/**
 * From the kind in the path to the name that clients expect; another kind gives undefined.
 */
const contexts: Record<string, string> = {
  profile: 'PROFILE',
  grvs: 'GRV',
  'purchase-orders': 'PURCHASE_ORDER',
  payments: 'PAYMENT',
}

/** Files of suppliers and customers, and of their vouchers, orders and payments. */
export function attachmentServices({ backOffice }: Demo): void {
  backOffice.get('attachments/:db/upload-config', () => ({
    maxFileSizeBytes: 10 * 1024 * 1024,
    allowedMimeTypes: ['application/pdf', 'image/jpeg', 'image/png'],
  }))
  // Answers with the bytes themselves, where the other services here answer with records.
  backOffice.get('attachments/:db/files/:id', (call) => {
    const attachment = table(call).find(call.params.id)
    if (!attachment) throw refuse(404, 'The file is gone')
    return new Response(attachment.file, { headers: { 'content-type': attachment.mimeType } })
  })
  // A profile belongs to the owner and has no entity, while a voucher or payment adds its number
  // to the path. Both shapes share the same handlers.
  for (const folder of [':owner/:ownerId/:kind', ':owner/:ownerId/:kind/:entityId']) {
    backOffice.get(`attachments/:db/${folder}`, (call) => ({
      attachments: table(call)
        .where({ folder: folderOf(call) })
        .map((attachment) => record(call, attachment)),
    }))
    backOffice.post(`attachments/:db/${folder}/upload`, (call) => ({ attachment: record(call, keep(call)) }))
  }
}

const table = ({ store }: Call) => store.table<Attachment>('attachments', firstDocuments)
/**
 * Absent parts are dropped, so a profile gives "suppliers/S007/profile" without a trailing slash.
 * Upload and list both use this, which is what makes their folders equal.
 */
const folderOf = ({ params: { owner, ownerId, kind, entityId } }: Call) =>
  [owner, ownerId, kind, entityId].filter(Boolean).join('/')

/**
 * The papers that the table starts with, all of them in supplier profiles.
 */
function firstDocuments(): Attachment[] {
  const papers = [
    ['S007', 'supply-agreement.pdf', 'Supply agreement for this year'],
    ['S007', 'tax-clearance.pdf', 'Tax clearance certificate'],
    ['S012', 'consignment-agreement.pdf', 'Consignment agreement, signed by both sides'],
    ['S012', 'bank-letter.pdf', 'Confirmation of the bank account'],
    ['S013', 'price-list-usd.pdf', 'Price list in dollars'],
  ] as const
  return papers.map(([supplier, fileName, description], index) => {
    // A real PDF is written for each paper, so the size is true and the download opens.
    const file = new Blob([pdfText([description, '', `Supplier ${supplier}`])])
    // Ids run from 1, and each paper is 215 hours older than the one before it: the first is 215
    // hours old, the fifth 1075.
    return {
      id: index + 1,
      folder: `suppliers/${supplier}/profile`,
      fileName,
      mimeType: 'application/pdf',
      sizeBytes: file.size,
      uploadedBy: 'Natasha',
      description,
      createdAt: toDateTimeText(subHours(new Date(), 215 * (index + 1))),
      file,
    }
  })
}

function keep(call: Call): Attachment {
  const { file, uploadedBy = '', description = '' } = call.body
  // A form field without a chosen file doesn't arrive as a File, and is refused before anything is
  // added.
  if (!(file instanceof File)) throw refuse(400, 'Please choose a file')
  const files = table(call)
  const id = files.nextId()
  return files.add({
    id,
    folder: folderOf(call),
    fileName: file.name,
    mimeType: file.type,
    sizeBytes: file.size,
    uploadedBy,
    description,
    createdAt: now(),
    file,
  })
}

/**
 * Taking `folder` and `file` out of the rest keeps the internal path and the content from the
 * answer.
 */
function record({ params, headers }: Call, { folder: _folder, file: _file, ...attachment }: Attachment) {
  // The link uses the host that the client called, so it also works on another port or machine
  // name.
  const origin = `http://${headers.get('host') ?? 'localhost'}`
  // Any owner other than "suppliers" counts as a customer. A profile has null as its entity.
  return {
    ...attachment,
    secureUrl: `${origin}${hostPaths.mainHost}Qorv-SoftBackOfficeApi/attachments/${params.db}/files/${attachment.id}`,
    ownerType: params.owner === 'suppliers' ? 'SUPPLIER' : 'CUSTOMER',
    ownerId: params.ownerId,
    contextType: contexts[params.kind ?? ''],
    entityId: params.entityId ?? null,
  }
}
