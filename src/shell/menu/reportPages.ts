import { storeDB } from '@/core/storage/currentSession'
import { orFailureNotice } from '@/core/failures/errorHandler'
import { whileLoading } from '@/core/messages/loading'
import { showWarning } from '@/core/messages/messages'
import { dispatch, getters } from '@/store/store'

/** Reports and shops outside the client, opened in windows of their own. */

/** The reports of the whole group, which head office also opens before a store is chosen. */
export const officeReports = { key: 'Reports', officeKey: 'Reports Dashboard' } as const

export const openReportsPlatform = () => whileLoading(() => dispatch('openFranchisePlatform'))
export const openLegacyReports = () => whileLoading(() => dispatch('openFranchisePlatformNew'))
export const openBelowMin = () => whileLoading(() => dispatch('openBelowMin'))
export const openGrvReceived = () => dispatch('openGrvReceived')
export const openCashFlowStatement = () => whileLoading(() => openAnalytics('cashFlowStatement'))

/** A page of the analytics platform for the current store. */
export async function openAnalytics(name: string): Promise<void> {
  await dispatch('openFranchisePlatform', { name, storeDB: await storeDB() })
}

/** The administration of the online store, signed in as this employee. */
export async function openOnlineStoreAdmin(): Promise<void> {
  const storeDb = getters.getCurrentStore?.StoreDB
  const username = employeeName()
  if (!storeDb) showWarning('Please select a store first.')
  else if (!username) showWarning('Unable to find your username. Please log in again.')
  else await orFailureNotice(whileLoading(() => dispatch('openOnlineStoreAdmin', { storeDb, username })))
}

/** Employee records of older servers spell their names in small letters. */
function employeeName(): string {
  const employee = getters.getCurrentUser as unknown as Record<string, string | undefined>
  return employee.Username || employee.username || employee.Name || employee.name || ''
}
