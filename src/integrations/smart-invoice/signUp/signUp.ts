import type { StoreRecord } from '@/core/storage/records'
import { isSet } from '@/core/values/flags'
import type { SmartInvoiceRepresentative } from '@/store/fiscal/smartInvoicing'
import { dispatch } from '@/store/store'

/** The stores of the current store's group that aren't on smart invoicing yet. */
export async function readStoresToSignUp(): Promise<StoreRecord[]> {
  return (await dispatch('getFranchiseStoresByGroup')).filter((store) => !isSet(store.isSmartInvoicing))
}

/** Has one commitment form printed for all the stores, and files it for each. The first store heads the request. */
export async function signUp(stores: Pick<StoreRecord, 'StoreDB'>[], info: SmartInvoiceRepresentative): Promise<void> {
  const storeDBs = stores.map(({ StoreDB }) => btoa(StoreDB))
  const [DB, ...branches] = storeDBs
  if (!DB) throw new Error('There is no store to sign up.')
  const file = await dispatch('getCommitmentForm', { DB, info, storeDBs })
  await dispatch('submitSmartInvoiceSignUpDocs', {
    commitmentForm: { DB, file },
    branchFiles: branches.map((branch) => ({ DB: branch, file })),
  })
}
