import { readStore } from '@/core/storage/storeRecords'
import { mainCustomerId } from '@/shared/branches/headOffice'
import { franchiseTemplatesApi, type FranchiseBranchRow } from '@/store/franchise/franchiseTemplates'
import { getters } from '@/store/store'
import { branchTitle } from '../../branches/branch'

/** The stores that a run can be limited to, as the options of a choice. */
export async function readTargetStores() {
  return targetStores(getters.getAllStores, await franchiseTemplatesApi.listFranchiseStores(mainCustomerId()))
}

/**
 * A store's id depends on where its record came from: the account's sign-in numbers the stores apart from head office. What
 * the template service calls them itself holds.
 */
export function targetStores(stores: object[], ofService: FranchiseBranchRow[]) {
  return (stores as { storeId?: string; id?: number | string }[]).map(readStore).map((store) => {
    const { storeId, id, CustomerID, StoreDB } = store
    const own = ofService.find((row) => [StoreDB, String(CustomerID)].includes(String(row.storeDB || row.storeId)))
    return {
      title: branchTitle(store),
      value: own?.storeId ?? storeId ?? id ?? CustomerID,
      database: StoreDB,
    }
  })
}
