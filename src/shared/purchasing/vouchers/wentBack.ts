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
  /** It is of the delivery that was asked for. */
  isOfIt: boolean
}

/** Those of a supplier's returns that came after a delivery, without what is credited on other ones. */
export const possibleReturns = (returns: SupplierGrvReturnRow[], delivery: NamedDelivery) =>
  returns.filter(
    (row) => isOwnStore(row) && toNumber(row.GrvNum) > toNumber(delivery.grvNumber) && mayCredit(row.InvNum, delivery),
  )

/** What went back of a delivery. The number of a return names it, or its record, unless that names none but itself. */
export function readWentBack(returns: SupplierGrvReturnRow[], delivery: NamedDelivery): Promise<ReadReturn[]> {
  return Promise.all(
    possibleReturns(returns, delivery).map(async (row) => {
      const record = await quietly(dispatch('readGrv', row.GrvNum))
      const named = deliveryIn(row.InvNum) ?? String(record?.oldGrvNumber || row.GrvNum)
      const isOfIt = named === String(row.GrvNum) ? credits(row.InvNum, delivery) : named === String(delivery.grvNumber)
      return { row, record, isOfIt }
    }),
  )
}
