/*
 * Checks attachments from two sides: through store actions against the demo service, and by giving
 * normalizeAttachmentList replies of different shapes. The first tests upload and list files for a
 * supplier, a voucher and a store; the last needs no request.
 */
import { expect, it } from 'vitest'
import { Storage } from '@/core/storage/storage'
import { useDemo } from '@/testing/demo'
import { normalizeAttachmentList } from './attachments'
import { dispatch } from '@/store/store'

const demo = useDemo()
const file = new File(['%PDF-1.4'], 'invoice.pdf', { type: 'application/pdf' })

it('finds an uploaded file again at its voucher, and nowhere else', async () => {
  // The supplier is padded with spaces on purpose: the lookup below uses 'S001' and must still
  // find the file.
  const uploaded = await dispatch('uploadSupplierGrvAttachment', {
    supplierId: ' S001 ',
    grvNum: 4201,
    file,
    description: 'Signed copy',
  })
  expect(uploaded).toMatchObject({
    fileName: 'invoice.pdf',
    mimeType: 'application/pdf',
    uploadedBy: 'Chanda',
    description: 'Signed copy',
    entityId: '4201',
  })
  expect(await dispatch('getSupplierGrvAttachments', { supplierId: 'S001', grvNum: 4201 })).toMatchObject([
    { id: uploaded!.id },
  ])
  expect(await dispatch('getSupplierProfileAttachments', { supplierId: 'S001' })).toEqual([])
  // The same supplier and voucher in another store must have no files.
  expect(
    await dispatch('getSupplierGrvAttachments', { supplierId: 'S001', grvNum: 4201, storeDB: 'mulonga_kabwata' }),
  ).toEqual([])
})

it('sends nothing without a store', async () => {
  await Storage.setCurrentStore(null)
  await expect(dispatch('getSupplierProfileAttachments', { supplierId: 'S001' })).rejects.toThrow(
    'Store database is required for attachments requests.',
  )
  // The refusal has to come before any request, so the demo service has received nothing.
  expect(demo.controls.received).toEqual([])
})

// Replies may name a field differently, as with ID or filename, and hold a size as text: '2048'
// becomes 2048. Entries that aren't records, here null and 'x', are dropped. An empty name stays
// empty, while a missing one becomes 'Unnamed file'.
it.each([
  [
    'a list',
    [{ ID: 4, filename: 'a.pdf', size: '2048', type: 'application/pdf', url: 'https://files.example/a' }],
    [{ id: 4, fileName: 'a.pdf', sizeBytes: 2048, mimeType: 'application/pdf', secureUrl: 'https://files.example/a' }],
  ],
  ['a list inside a record', { items: [{ id: 1, name: '' }, null, 'x'] }, [{ id: 1, fileName: '', uploadedBy: '' }]],
  ['a single record', { data: 'x' }, [{ id: null, fileName: 'Unnamed file', sizeBytes: 0 }]],
  ['an empty answer', '', []],
])('reads %s', (_what, reply, attachments) => {
  expect(normalizeAttachmentList(reply)).toMatchObject(attachments)
})
