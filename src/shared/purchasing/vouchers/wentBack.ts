import { quietly } from '@/core/failures/errorHandler'
import { toNumber } from '@/core/values/numbers'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import type { GrvRecord } from '@/store/purchasing/stockReceive'
import type { SupplierGrvReturnRow } from '@/store/purchasing/suppliers'
import { dispatch } from '@/store/store'
import { credits, deliveryIn, mayCredit, type NamedDelivery } from './credits'

interface ReadReturn {
  row: SupplierGrvReturnRow
  /** Missing where it couldn't be read. */
  record?: GrvRecord
  /** Whose goods it brought back, if it was one of those that were asked for. */
  delivery?: NamedDelivery
}

/** Those of a supplier's returns that came after a delivery, without what is credited on other ones. */
export const possibleReturns = (returns: SupplierGrvReturnRow[], delivery: NamedDelivery) =>
  returns.filter(
    (row) => isOwnStore(row) && toNumber(row.GrvNum) > toNumber(delivery.grvNumber) && mayCredit(row.InvNum, delivery),
  )

/** What went back of some deliveries. The number of a return names its own, or its record, unless that names none but itself. */
export function readWentBack(returns: SupplierGrvReturnRow[], deliveries: NamedDelivery[]): Promise<ReadReturn[]> {
  const possible = new Set(deliveries.flatMap((delivery) => possibleReturns(returns, delivery)))
  return Promise.all(
    [...possible].map(async (row) => {
      const record = await quietly(dispatch('readGrv', row.GrvNum))
      const named = deliveryIn(row.InvNum) ?? String(record?.oldGrvNumber || row.GrvNum)
      const isOf = (delivery: NamedDelivery) =>
        named === String(row.GrvNum) ? credits(row.InvNum, delivery) : named === String(delivery.grvNumber)
      return { row, record, delivery: deliveries.find(isOf) }
    }),
  )
}
