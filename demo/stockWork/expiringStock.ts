/*
 * Serves a store's batches by expiry, as a searchable list grouped by product and as a summary.
 * Days left, state and risk are worked out on each request from the expiry date and today's date,
 * so both views agree and nothing is written back.
 */
import { differenceInCalendarDays, parseISO } from 'date-fns'
import type { Demo } from '../demo.ts'
import { batchesOf, type Batch } from '../catalogue/stockRecords.data.ts'
import type { StoreData } from '../world/world.ts'
import { itemOf } from '../catalogue/stock.ts'

/** Batches of goods that don't keep. */
export function expiringStockServices({ franchise }: Demo): void {
  franchise.get('admin/batches/:db/expiry-overview', ({ store }) => overview(store))
  franchise.get('admin/batches/:db', ({ store, query }) => {
    const search = (query.search ?? '').toLowerCase()
    const rows = batchesOf(store).map((batch) => ({
      ...batch,
      productName: itemOf(store, batch.plu).Description,
      ...standing(batch),
    }))
    // Code and name are searched as one text. The limit, 50 where pageSize is missing, zero or no
    // number, counts batches and not products.
    const found = rows
      .filter(({ plu, productName }) => `${plu} ${productName}`.toLowerCase().includes(search))
      .slice(0, Number(query.pageSize) || 50)
    // A Map holds a repeated code once, which gives one group per product in the order found.
    const names = new Map(found.map(({ plu, productName }) => [plu, productName]))
    return {
      schemaReady: true,
      groups: [...names].map(([plu, productName]) => ({
        plu,
        productName,
        batches: found.filter((batch) => batch.plu === plu),
      })),
      overview: overview(store),
    }
  })
}

function overview(store: StoreData) {
  const batches = batchesOf(store).map((batch) => ({ ...batch, ...standing(batch) }))
  // Both ends count: day 7 falls in the first range and day 8 in the second.
  const within = (from: number, to: number) =>
    batches.filter(({ daysToExpiry }) => daysToExpiry >= from && daysToExpiry <= to)
  return {
    expired: within(-Infinity, -1).length,
    expiringIn7Days: within(0, 7).length,
    expiringIn30Days: within(8, 30).length,
    depleted: 2,
    topRiskBatches: batches
      .toSorted((one, other) => one.daysToExpiry - other.daysToExpiry)
      .slice(0, 8)
      .map((batch) => ({ ...batch, productName: itemOf(store, batch.plu).Description })),
  }
}

function standing({ expiryDate }: Batch) {
  // Calendar days ignore the hour, so goods that expire today have 0 left and aren't expired yet.
  const daysToExpiry = differenceInCalendarDays(parseISO(expiryDate), new Date())
  // The first match wins: -1 is EXPIRED, 7 is EXPIRING with HIGH risk, 30 is EXPIRING with MEDIUM,
  // 31 is GOOD.
  const [expiryState, riskLevel] =
    daysToExpiry < 0
      ? ['EXPIRED', 'HIGH']
      : daysToExpiry <= 7
        ? ['EXPIRING', 'HIGH']
        : daysToExpiry <= 30
          ? ['EXPIRING', 'MEDIUM']
          : ['GOOD', 'LOW']
  return { daysToExpiry, expiryState, riskLevel, status: 'ACTIVE', sourceType: 'GRV' }
}
