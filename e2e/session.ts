import type { Page } from '@playwright/test'
import { World } from '../demo/world/world.ts'

const world = new World({ items: 1 })

export interface SignedIn {
  /** Id of the employee; the store's manager unless given. */
  employee?: string
  /** Database of the store; the first one unless given. */
  store?: string
  /** Only the account is signed in: no store has been chosen yet. */
  isAccountOnly?: boolean
}

/** Opens the client in a session that the sign-in left earlier, for flows that begin behind it. */
export async function signedIn(page: Page, { employee = '102', store, isAccountOnly }: SignedIn = {}): Promise<void> {
  const { info, employees, groups } = world.storeOf(store)
  const { password: _password, ...user } = employees.find(employee)!
  const account = {
    mobileUser: btoa(JSON.stringify({ email: world.account.email, id: world.account.id })),
    deviceID: 'browser-test-device',
    allStores: world.storeInfos,
  }
  const inStore = {
    currentStore: info,
    allUsers: employees.rows.map(({ password: _pin, ...rest }) => rest),
    currentUser: user,
    allSecurities: groups.rows,
  }
  await page.addInitScript(
    ({ values, mainCustomerID }) => {
      if (localStorage.getItem('preferences.mobileUser')) return
      for (const [key, value] of Object.entries(values))
        localStorage.setItem(`preferences.${key}`, JSON.stringify(value))
      localStorage.setItem('mainCustomerID', String(mainCustomerID))
      // The demo's announcements were read before.
      localStorage.setItem('qorvAnnouncementsDismissals', JSON.stringify({ 1: true, 2: true }))
    },
    { values: isAccountOnly ? account : { ...account, ...inStore }, mainCustomerID: info.mainCustomerID },
  )
}
