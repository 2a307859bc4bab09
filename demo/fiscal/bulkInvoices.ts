/*
 * Plays the service that takes fiscal invoices in batches, from the upload of a sheet to sending,
 * counting, printing and deleting. An uploaded batch starts as pending; each invoice is then sent
 * by itself, and the answer is written onto the stored invoice. The lists, statistics and
 * downloads read that status again, so they follow every attempt. Unknown batches and invoices end
 * in a 404 through two shared lookups.
 */
import type { Demo } from '../demo.ts'
import { pdf } from '../printout.ts'
import { refuse } from '../serviceRoutes.ts'
import { readWorkbook } from '../workbook.ts'
import { isWithin, now, type Period } from '../world/figures.ts'
import { answers, batchesOf, invoicesOfRows, type BulkInvoice } from './bulkInvoices.data.ts'

/**
 * Every status an attempt can leave behind except success; pending isn't a failure, as nothing was
 * tried yet.
 */
const failures = ['failed', 'retry', 'edit']
const mrcNo = 'WIS00004101'

/** Fiscal invoices that a head office sends in batches. The service knows franchise groups and no store. */
export function bulkInvoiceServices({ bulkInvoicing, world }: Demo): void {
  bulkInvoicing.get('zephra/groups', () => [{ group: world.storeInfos[0]!.Group }])
  // Leaves the invoices out of the list; they are fetched for one batch at a time.
  bulkInvoicing.get('zephra', ({ query }) => batchesIn(query).map(({ invoices: _invoices, ...batch }) => batch))
  bulkInvoicing.get('zephra/:batch', ({ params }) => batchOf(params.batch).invoices)
  bulkInvoicing.get('zephra/stats', ({ query }) => {
    const invoices = batchesIn(query).flatMap((batch) => batch.invoices)
    // The counts cover all invoices of the period and only the list is cut. Without a limit
    // `Number` gives NaN, which falls back to undefined and so to the whole list.
    return {
      total: batchesIn(query).length,
      success: having(invoices, ['success']).length,
      pending: having(invoices, ['pending']).length,
      fail: having(invoices, failures).length,
      invoiceList: invoices.slice(0, Number(query.limit) || undefined),
    }
  })

  bulkInvoicing.post('zephra/upload', async ({ query, body }) => {
    // The id is needed before the batch exists, because the invoice numbers are derived from it.
    const id = batchesOf(world).nextId()
    const invoices = invoicesOfRows(world, id, await readWorkbook(body.file), query.user ?? '')
    return batchesOf(world).add({ id, batch: `BATCH-${id}`, created: now(), invoices }).id
  })
  // The fiscal device is offline for the first try of each invoice whose number ends in 3.
  bulkInvoicing.post(
    'zephra/invoice',
    ({ query, body: { invoiceId, currency, user, auditNumber, tpin, cell, lines } }) => {
      const { invoice } = placeOf(invoiceId)
      // An accepted invoice is final: sending it again leaves it as it was and answers with a code
      // of its own.
      if (invoice.status === 'success') return { code: '924', status: 'success', response: {} }
      const isOffline = query.retry !== 'true' && String(auditNumber).endsWith('3')
      // The TPIN is checked first, so one that isn't exactly ten digits comes back for editing
      // even on a retry, and so does the empty one of an unknown customer.
      const answer = !/^\d{10}$/.test(tpin) ? answers.wrongTpin : isOffline ? answers.offline : answers.accepted
      // Keeps what was sent, so a corrected TPIN stays on the invoice. The answer comes last and
      // sets the new status.
      Object.assign(invoice, { currency, user, auditNumber, tpin, cell, lines }, answer)
      const { status, code, message } = answer
      if (answer === answers.wrongTpin) return { code, status, response: { Code: code, Message: message } }
      // An offline device also gets the code '000' here, so a caller has to tell it by the status
      // 'retry'. The stored invoice keeps '894'.
      return {
        code: '000',
        status,
        response: { rcptSign: isOffline ? 'ZRA VSCD is Offline' : `QX7K${invoiceId}`, mrcNo },
      }
    },
  )

  bulkInvoicing.post('zephra/delete', ({ query }) => {
    const { batch, invoice } = placeOf(query.id)
    // The batch stays in the table even when its last invoice goes.
    batch.invoices = batch.invoices.filter((other) => other !== invoice)
    return { success: true }
  })
  bulkInvoicing.post('zephra/delete-batch/:id', ({ params }) => {
    // The lookup refuses an unknown batch before anything is removed.
    batchesOf(world).remove(batchOf(params.id).id)
    return { success: true }
  })
  // Confirms that the batch exists and changes nothing; the invoices get their status one by one
  // from 'zephra/invoice'.
  bulkInvoicing.post('zephra/send', ({ body }) => batchOf(body.batch) && 'SENT')
  bulkInvoicing.post('zephra/download', ({ body }) => {
    // Without a batch the given numbers are printed as they are. With one, `processed` picks the
    // accepted invoices or the failed ones, and pending ones are in neither.
    if (!body.batch) return pdf(['Fiscal invoices', '', ...body.auditNumbers])
    const invoices = having(batchOf(body.batch).invoices, body.processed ? ['success'] : failures)
    return pdf([
      'Fiscal invoices',
      '',
      ...invoices.map(({ auditNumber, customerName }) => `${auditNumber}  ${customerName}`),
    ])
  })

  function batchesIn(period: Period) {
    return batchesOf(world).rows.filter(({ created }) => isWithin(period, created))
  }

  function batchOf(id: unknown) {
    const batch = batchesOf(world).find(id)
    if (!batch) throw refuse(404, `There is no batch ${id}`)
    return batch
  }

  // Searches all batches and returns the stored objects, so callers can change them. Ids are
  // compared as text because they come as text from a query. The first match wins, so an id must
  // be unique across batches.
  function placeOf(id: unknown) {
    for (const batch of batchesOf(world).rows) {
      const invoice = batch.invoices.find(({ invoiceId }) => String(invoiceId) === String(id))
      if (invoice) return { batch, invoice }
    }
    throw refuse(404, `There is no invoice ${id}`)
  }
}

const having = (invoices: BulkInvoice[], statuses: string[]) =>
  invoices.filter(({ status }) => statuses.includes(status))
