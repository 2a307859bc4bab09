import type { Demo } from '../demo.ts'
import { pdf } from '../printout.ts'
import { refuse } from '../serviceRoutes.ts'
import { accountsOf, totalOf } from '../sales/customerAccounts.data.ts'
import type { World } from '../world/world.ts'
import { isWithin } from '../world/figures.ts'
import { nameOf } from '../sales/customerRecords.ts'

interface Batch {
  id: number
  batch: string
  created: string
  invoices: BulkInvoice[]
}

interface BulkInvoice {
  invoiceId: number
  auditNumber: string
  storeName: string
  customerName: string
  tpin: string
  cell: string
  created: string
  status: string
  line: number
  [field: string]: unknown
}

/** Fiscal invoices that a head office sends in batches. The service knows franchise groups and no store. */
export function bulkInvoiceServices({ bulkInvoicing, world }: Demo): void {
  bulkInvoicing.get('zephra/groups', () => [{ group: world.storeInfos[0]!.Group }])
  bulkInvoicing.get('zephra/stats', ({ query }) => {
    const invoiceList = batchesOf(world)
      .rows.filter(({ created }) => isWithin(query, created))
      .flatMap(({ invoices }) => invoices)
    const count = (...statuses: string[]) => invoiceList.filter(({ status }) => statuses.includes(status)).length
    return {
      total: batchesOf(world).rows.length,
      success: count('success'),
      pending: count('pending'),
      fail: count('failed', 'retry', 'edit'),
      invoiceList: invoiceList.slice(0, Number(query.limit) || undefined),
    }
  })
  bulkInvoicing.post('zephra/delete', ({ query }) => {
    const batch = batchesOf(world).rows.find(({ invoices }) =>
      invoices.some(({ invoiceId }) => String(invoiceId) === query.id),
    )
    if (!batch) throw refuse(404, `There is no invoice ${query.id}`)
    batch.invoices = batch.invoices.filter(({ invoiceId }) => String(invoiceId) !== query.id)
    return { success: true }
  })
  bulkInvoicing.post('zephra/delete-batch/:id', ({ params }) => {
    if (!batchesOf(world).remove(params.id)) throw refuse(404, `There is no batch ${params.id}`)
    return { success: true }
  })
  bulkInvoicing.post('zephra/download', ({ body }) => {
    const ofBatch = batchesOf(world)
      .find(body.batch)
      ?.invoices.map(({ auditNumber, customerName, line }) => `${auditNumber}  ${customerName}  ${line}`)
    return pdf(['Fiscal invoices', '', ...(ofBatch ?? body.auditNumbers)])
  })
}

/** Batches belong to the whole group, so they lie in the first store's tables. */
const batchesOf = (world: World) =>
  world.storeOf(undefined).table<Batch>('bulkInvoiceBatches', () => {
    const store = world.storeOf(undefined)
    const { sales, customers } = accountsOf(store)
    const onAccount = sales.rows.filter(({ customer, credits }) => customer && !credits)
    return [1, 2, 3].map((id) => {
      const invoices = onAccount.slice((id - 1) * 12, id * 12).map((sale, index): BulkInvoice => {
        const customer = customers.find(sale.customer)!
        return {
          invoiceId: id * 100 + index,
          auditNumber: sale.InvNum,
          storeName: store.info.StoreName,
          customerName: nameOf(customer),
          tpin: customer.vat,
          cell: customer.CellNumber,
          currency: 'ZMW',
          rate: 1,
          refund: false,
          refundNumber: null,
          created: sale.date,
          postedDate: sale.date.slice(0, 10),
          user: sale.user,
          status: index % 7 === 3 ? 'failed' : id === 1 ? 'pending' : 'success',
          line: totalOf(sale.items),
          lines: sale.items.map((line) => ({
            plu: line.Plu,
            description: line.Description,
            qty: line.Qty,
            unitPrice: line.Unit,
            discountPercent: 0,
            lineTotal: line.Line,
          })),
        }
      })
      return { id, batch: `BATCH-${id}`, created: invoices[0]?.created ?? '', invoices }
    })
  })
