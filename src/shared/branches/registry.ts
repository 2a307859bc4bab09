import { isMeant } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { getList, subscription } from '@/core/requests/http'
import { isSet } from '@/core/values/flags'
import { phrase } from '@/core/values/format'
import { asSecond, isSameName } from '../accounts/createdBefore'
import type { NewStoreRoom } from './storeRoom'

/** A branch as the customer registry lists it. */
export interface FranchiseStoreRecord {
  id?: number | string
  storeName?: string
  reference?: string
  product?: string
  address?: string
  archived?: boolean | number | string
  mainBranch?: boolean
  database?: string
  type?: string
  Cell?: string
  cell?: string
}

/** Every branch of a head office. */
export function readRegistry(mainCustomerID: number | string): Promise<FranchiseStoreRecord[]> {
  return getList(subscription`customer/getStoresByCustomer`, { query: { mainCustomerID }, orEmpty: true })
}

/**
 * Asks before a second store room of a name is made: each has a subscription of its own, and where money and people move
 * between stores nobody can tell the two apart. What was sent before is sent again unasked, since the service knows it.
 */
export function useRoomCheck() {
  let sent = ''
  return async ({ storeName, storeReference }: NewStoreRoom, mainCustomerID: number | string): Promise<boolean> => {
    const names = [storeName, storeReference].join('\n')
    if (names === sent) return true
    const stores = (await quietly(readRegistry(mainCustomerID))) ?? []
    const known = stores.find(
      (store) =>
        !isSet(store.archived) &&
        (isSameName(store.storeName, storeName) || isSameName(store.reference, storeReference)),
    )
    const doubt =
      known &&
      asSecond(
        phrase`${known.storeName} (${known.reference}) exists already.\nA second one would have a subscription of its own.`,
      )
    if (!(await isMeant(doubt))) return false
    sent = names
    return true
  }
}
