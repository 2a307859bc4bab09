import type { Branch } from '@/shared/branches/sessionStores'
import { storeRoomRequest, type NewStoreRoom } from '@/shared/branches/storeRoom'
import type { StoreRegistrationDetails } from '@/store/session/root'

export interface ParentStore {
  branch: Branch
  /** The account's own record of the branch, where it has one. */
  accountStore?: object
  details: Partial<StoreRegistrationDetails>
}

const locationKeys = [
  'storeLocation',
  'StoreLocation',
  'store_location',
  'location',
  'locationUrl',
  'mapUrl',
  'mapLink',
]
const businessTypeKeys = ['businessType', 'businessTypeId', 'business_type_id', 'business_type', 'type']

/** A store room of a branch also takes over its location and its kind of business. */
export function branchRoomRequest(room: NewStoreRoom, parent: ParentStore, mainCustomerID: number | string) {
  const { branch, accountStore, details } = parent
  const address = details.Addr1 || branch.address || null
  const location = valuesOf([details, branch, accountStore], locationKeys).find((value) => String(value).trim())
  const [businessType = ''] = valuesOf([branch, accountStore, details], businessTypeKeys)
  return {
    ...storeRoomRequest(room, details, mainCustomerID),
    address,
    address2: details.Addr2 || null,
    Cell: details.Cell || branch.Cell || branch.cell || null,
    storeLocation: location ?? ([address, details.Addr2].filter(Boolean).join(', ') || null),
    storeRoom: true,
    ...(businessType !== '' && { businessType, businessTypeId: businessType, business_type_id: businessType }),
  }
}

/** What the records hold under the keys, record by record. */
function valuesOf(records: (object | undefined)[], keys: string[]): unknown[] {
  return records
    .flatMap((record) => keys.map((key) => (record as Record<string, unknown> | undefined)?.[key]))
    .filter((value) => value !== null && value !== undefined)
}
