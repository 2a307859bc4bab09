/*
 * Lays out the head office's menu as plain data, grouped by heading. An entry either names a
 * screen in `to`, runs a function, or, in the case of Franchise HR, holds further entries. The two
 * entries about reports and device logins spread in `officeReports`, so both ask for the same pair
 * of permission keys. The data is built once when the module loads; whatever may change later has
 * to be a function.
 */
import {
  mdiAccountEditOutline,
  mdiAccountMultipleOutline,
  mdiAccountTieOutline,
  mdiArrowLeft,
  mdiBankOutline,
  mdiChartLine,
  mdiDownloadOutline,
  mdiHomeOutline,
  mdiLogout,
  mdiMonitorCellphone,
  mdiPackageVariant,
  mdiStoreOutline,
  mdiViewDashboardOutline,
} from '@mdi/js'
import type { MenuEntry } from './menu'
import { officeReports, openReportsPlatform } from './reportPages'
import { logOutAccount } from '@/shared/access/leaving'
import { getters } from '@/store/store'

/**
 * These stand below Franchise HR, which has no screen of its own. They are reached through its
 * `entries`, so code that walks the menu has to go one level deeper to meet them.
 */
const employees: MenuEntry[] = [
  { label: 'HR Dashboard', icon: mdiViewDashboardOutline, to: 'FranchiseHRNew' },
  { label: 'Edit Employee', icon: mdiAccountEditOutline, to: 'Edit-Employee' },
]

/** The head office's screens by the heading they stand under. */
export const officeMenu: Record<string, (MenuEntry & { entries?: MenuEntry[] })[]> = {
  Main: [{ label: 'Franchise Home', note: 'Overview of the group', icon: mdiHomeOutline, to: 'FranchiseHomeNew' }],
  Modules: [
    { label: 'Franchise Stores', note: 'Branches and their details', icon: mdiStoreOutline, to: 'FranchiseStores' },
    { label: 'Franchise HR', note: 'Employees & transfers', icon: mdiAccountTieOutline, entries: employees },
    { label: 'Franchise Stock', note: 'View, edit, transfer', icon: mdiPackageVariant, to: 'FranchiseStockNew' },
    { label: 'Franchise Funds', note: 'Funds & accounts', icon: mdiBankOutline, to: 'FranchiseFundsNew' },
    {
      label: 'Franchise Customers',
      note: 'Manage customers',
      icon: mdiAccountMultipleOutline,
      to: 'FranchiseCustomersNew',
    },
    {
      label: 'Reports & Analytics',
      note: 'View franchise reports',
      icon: mdiChartLine,
      ...officeReports,
      run: openReportsPlatform,
    },
    {
      label: 'Device Login Records',
      note: 'View login/logout by device',
      icon: mdiMonitorCellphone,
      ...officeReports,
      to: 'FranchiseDeviceLoginRecords',
    },
  ],
  '': [
    {
      label: 'Download & Update',
      note: 'Check for app updates',
      icon: mdiDownloadOutline,
      to: 'updates',
      // Read anew at each call, so the dot can appear after the menu was built. The empty text
      // means no dot.
      news: () => (getters['updates/updatesAvailable'] ? 'Update available' : ''),
    },
    { label: 'Back to Main App', note: 'Return to dashboard', icon: mdiArrowLeft, to: 'stock' },
    { label: 'Logout', note: 'Sign out of account', icon: mdiLogout, isDanger: true, run: logOutAccount },
  ],
}
