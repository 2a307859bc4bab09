/*
 * Sets up the routes of the ERP adapters, the accounting and invoice posting services and the
 * Tally download. The three ERP adapters run the same code in adapter and differ in their system,
 * the path for customers and the two functions that rename fields. The subscription routes hand a
 * store its key, and an adapter finds the store again by the x-api-key header alone. Each sync is
 * added to the store's request log, which the logs route reads.
 */
import type { Demo } from '../demo.ts'
import { refuse, type Call, type Service } from '../serviceRoutes.ts'
import { erpCustomers, erpItems, keyOf, storeOfKey, type ErpName } from './erpSystems.data.ts'
import { now } from '../world/figures.ts'
import { tallyRows } from './tally.data.ts'
import type { StoreData } from '../world/world.ts'
import { accountingServices } from './accounting.ts'
import { invoicePostingServices } from './invoicePostings.ts'

/** The adapters to SAP, Sage, Sage 300 and the accounting package, and the exports for Tally. */
export function integrationsServices(demo: Demo): void {
  const { franchise, printing, sage300Adapter, sageAdapter, sapAdapter, subscription, world } = demo
  accountingServices(demo)
  invoicePostingServices(demo)

  // Gives null for a store that isn't registered with SAP.
  subscription.get('integrations/checkSapRegistration/:db', ({ store }) => ({ apikey: keyOf('sap', store) }))
  subscription.get('integrations/checkSageRegistration/:db', ({ store }) => ({ apikey: keyOf('sage', store) }))

  adapter(sapAdapter, 'sap', 'debtors', {
    item: ({ code, description, group, onHand }) => ({
      itemCode: code,
      itemName: description,
      itemsGroupCode: group,
      onHand,
    }),
    customer: ({ code, name, contact, phone, creditLimit }) => ({
      cardCode: code,
      cardName: name,
      contact,
      phone,
      creditLimit,
    }),
  })
  adapter(sageAdapter, 'sage', 'customers', {
    item: ({ code, description, group, onHand }) => ({ itemCode: code, description, category: group, onHand }),
    customer: ({ code, name, contact, phone, creditLimit }) => ({
      customerCode: code,
      customerName: name,
      contact,
      phone,
      creditLimit,
    }),
  })
  // Sage 300 accepts the same key as Sage, so both adapters find the same store.
  adapter(sage300Adapter, 'sage300', 'customers', {
    item: ({ code, description, group, onHand }) => ({
      itemNumber: code,
      description,
      category: group,
      quantityOnHand: onHand,
    }),
    customer: ({ code, name, contact, phone, creditLimit }) => ({
      customerCode: code,
      customerName: name,
      email: contact,
      phone,
      creditLimit,
    }),
  })
  franchise.get('sap/reTickFuelStockSettings', () => ({ success: true }))

  printing.get('tally/:db/:report', async ({ store, params, query }) => {
    const rows = tallyRows(store, params.report!, query)
    if (!rows) throw refuse(404, `There is no export called ${params.report}`)
    // Imported here, so that the library loads only when an export is asked for.
    const { default: writeExcelFile } = await import('write-excel-file/node')
    const workbook = await writeExcelFile(
      rows.map((row) => row.map((value) => ({ value }))),
      { sheet: 'Tally' },
    ).toBuffer()
    return new Response(new Uint8Array(workbook), {
      headers: { 'content-type': 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet' },
    })
  })

  type Item = ReturnType<typeof erpItems>[number]
  type Customer = ReturnType<typeof erpCustomers>[number]

  function adapter(
    service: Service,
    system: ErpName,
    people: 'debtors' | 'customers',
    { item, customer }: { item: (item: Item) => object; customer: (customer: Customer) => object },
  ) {
    // A missing header gives null, which storeOfKey matches to no store, so it is refused like a
    // wrong key.
    const caller = ({ headers }: Call): StoreData => {
      const store = storeOfKey(world, system, headers.get('x-api-key'))
      if (!store) throw refuse(401, 'The key is not known')
      return store
    }
    // Filtering comes before item renames the fields, so asked can use one field name for all
    // three systems.
    service.get('items', (call) => ({ items: asked(erpItems(caller(call)), call, 'description').map(item) }))
    service.get(people, (call) => ({ [people]: asked(erpCustomers(caller(call)), call, 'name').map(customer) }))
    service.post('sync/:resource', (call) => {
      const store = caller(call)
      // An explicit fullSync wins; mode counts only without it, and no mode at all means a full
      // sync.
      const { fullSync = call.body.mode !== 'incremental', dryRun = false } = call.body
      const known = call.params.resource === people ? erpCustomers(store).length : erpItems(store).length
      // With 200 known records a full sync processes 200, of which 2 fail and 198 are saved; an
      // incremental one processes 5 and none fail. A dry run saves 0 but still counts its
      // failures.
      const processed = fullSync ? known : Math.ceil(known / 40)
      const failed = Math.floor(processed / 90)
      const saved = dryRun ? 0 : processed - failed
      requestsOf(store).add({
        method: 'POST',
        uri: `/sync/${call.params.resource}`,
        statusCode: 200,
        timestamp: now().replace(' ', 'T'),
      })
      return { processed, saved, failed, details: [{ count: processed, saved }] }
    })
    service.get('logs', (call) => {
      const { page = '0', size = '20', method, uri = '' } = call.query
      const entries = requestsOf(caller(call)).rows.filter(
        (entry) => (!method || entry.method === method) && entry.uri.includes(uri),
      )
      // Pages count from 0 here: page 1 of size 20 gives entries 20 to 39, and 60 entries make 3
      // pages.
      const from = Number(page) * Number(size)
      return {
        content: entries.slice(from, from + Number(size)),
        totalPages: Math.ceil(entries.length / Number(size)),
        totalElements: entries.length,
        number: Number(page),
      }
    })
  }
}

/** `$top`, and the one `$filter` that the client writes: a text inside a field. */
function asked<Row extends Record<string, unknown>>(rows: Row[], { query }: Call, field: keyof Row): Row[] {
  // A quote inside the text comes doubled, so substringof('O''Neil', name) looks for o'neil. A
  // missing $filter, or one of another form, gives an empty text, which every row contains.
  const text =
    /^substringof\('(.*)', \w+\)$/
      .exec(query.$filter ?? '')?.[1]
      ?.replaceAll("''", "'")
      .toLowerCase() ?? ''
  // Without $top, Number gives NaN, which turns into undefined, so that slice runs to the end.
  return rows.filter((row) => String(row[field]).toLowerCase().includes(text)).slice(0, Number(query.$top) || undefined)
}

/** What an adapter did for a store. */
const requestsOf = (store: StoreData) =>
  store.table<{ id: number; method: string; uri: string; statusCode: number; timestamp: string }>(
    'adapterRequests',
    () =>
      store.sales
        .slice(-20)
        .flatMap(({ day }, index) => [
          { id: index * 3 + 1, method: 'POST', uri: '/sync/items', statusCode: 200, timestamp: `${day}T06:00:04` },
          { id: index * 3 + 2, method: 'GET', uri: '/customers', statusCode: 200, timestamp: `${day}T08:12:31` },
          {
            id: index * 3 + 3,
            method: 'POST',
            uri: '/sales',
            statusCode: index % 7 === 3 ? 502 : 201,
            timestamp: `${day}T10:44:52`,
          },
        ])
        .reverse(),
  )
