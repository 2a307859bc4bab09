import { isSet } from '@/core/values/flags'
import { isStoreVatRegistered } from '@/shared/tax/vatRegistration'
import { getters } from '@/store/store'
import { getSignedDisclaimers, isDisclaimerSigned, type SignedDisclaimer } from './requests'

/** A VAT-registered store without smart invoicing has to sign. Null for any other. */
export async function checkDisclaimer(): Promise<SignedDisclaimer | 'unsigned' | null> {
  // A store that can't be looked up is told nothing.
  if (!(await isStoreVatRegistered().catch(() => false))) return null
  const store = getters.getCurrentStore
  if (!store || isSet(store.isSmartInvoicing)) return null
  if (!(await isDisclaimerSigned())) return 'unsigned'
  const [signed] = await getSignedDisclaimers()
  return signed && Object.keys(signed).length > 0 ? signed : null
}

/** The stores that were told. */
const explained = new Set<string | undefined>()

/** People come back to the dashboard all day: there, once is enough for each store. */
export async function explainDutyOnce(): Promise<void> {
  const database = getters.getCurrentStore?.StoreDB
  if (explained.has(database)) return
  explained.add(database)
  await explainDuty()
}

/** Few stores have anything to sign, so its words load only for those. */
const dialogs = () => import('./disclaimerDialogs')

export const explainDuty = async () => (await dialogs()).explainDuty()
export const showSignedDisclaimer = async (signed: SignedDisclaimer) => (await dialogs()).showSignedDisclaimer(signed)
