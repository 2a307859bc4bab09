/*
 * Takes a press on a link of the manual to its screen, or tells the user why it stays shut. The
 * path is looked up in the table of guards, the right found there goes to openTarget together with
 * the navigation itself, and the table's message is shown if the screen was not opened. A path
 * without an entry takes the same route, but with no key and no message. The tests hold the table
 * against the links of the pages, so a link and its entry are added or removed together.
 */
import { showWarning } from '@/core/messages/messages'
import { router } from '@/core/navigation/router'
import { openTarget } from '@/shared/access/targets'
import type { PermissionKey } from '@/store/session/permissionKeys'

/** Follows a link of the manual: a guarded screen opens only with its right, or a supervisor's word. */
export async function goToRoute(path: string): Promise<void> {
  // The lookup needs the path exactly as the table spells it, capitals included: '/Reports' has an
  // entry, '/reports' has none. Undefined stands here for a screen that is open to everyone, so a
  // link to a guarded screen must repeat the table's spelling.
  const guard = helpRoutePermissions[path]
  // The key comes from one of three places. Without a guard it is undefined. A guard with its own
  // key wins, so '/sap' asks for 'Settings'. Otherwise the route's meta.rights is read, so
  // '/quotes' asks for whatever its route lists first; further rights of that route are not passed
  // on, and a route without rights gives undefined again. The navigation is handed over as a
  // callback so that it does not start before openTarget calls it. Its catch turns a rejected push
  // into undefined, so a failed navigation does not reject out of this function.
  const isOpened = await openTarget({
    key: guard && (guard.key ?? router.resolve(path).meta.rights?.[0]),
    // eslint-disable-next-line no-restricted-properties -- the pages are text and name paths; a test resolves each of them
    run: () => router.push(path).catch(() => undefined),
  })
  // Both conditions are needed: a path without an entry has no message to show, so it stays silent
  // even when it was not opened. With an entry, a refusal at '/currency' shows 'User not allowed
  // to manage currency'.
  if (!isOpened && guard) showWarning(guard.message)
}

/**
 * What a refusal says. The key is the one that the screen needs, unless its address is open. The dashboard and the loyalty
 * screens are open to everyone, and have no entry.
 */
export const helpRoutePermissions: Partial<Record<string, { key?: PermissionKey; message: string }>> = {
  '/stock-create': { message: 'User not allowed to add stock' },
  '/stock-search': { message: 'User not allowed to edit stock' },
  '/stock-edit': { message: 'User not allowed to edit stock' },
  '/stock-recipes': { message: 'User not allowed to manage recipes' },
  '/stock-cases': { message: 'User not allowed to manage case links' },
  '/stock-received-supplier': { message: 'User not allowed to receive stock' },
  '/view-purchase-orders': { message: 'User not allowed to view purchase orders' },
  '/stock-production': { message: 'User not allowed to access production' },
  '/stock-adjustment': { message: 'User not allowed to adjust stock' },
  '/stock-take': { message: 'User not allowed to access stock take' },
  '/stock-transfer': { message: 'User not allowed to transfer stock' },
  '/mass-price-edit': { message: 'User not allowed to mass edit prices' },
  '/MassStockUpdate': { message: 'User not allowed to mass update stock' },
  '/stock-categories-search': { message: 'User not allowed to access departments' },
  '/specials': { message: 'User not allowed to access specials' },
  '/active-specials': { message: 'User not allowed to view active specials' },
  '/create-special': { message: 'User not allowed to create specials' },
  '/debtor-create': { message: 'User not allowed to create customers' },
  '/debtor-update': { message: 'User not allowed to edit customers' },
  '/quotes': { message: 'User not allowed to view quotes' },
  '/view-invoices': { message: 'User not allowed to view invoices' },
  '/DeliveryNotes': { message: 'User not allowed to view delivery notes' },
  '/Layby': { message: 'User not allowed to access lay-by' },
  '/pointOfPayment': { message: 'User not allowed to access point of payment' },
  '/supplier-create': { message: 'User not allowed to create suppliers' },
  '/supplier-update': { message: 'User not allowed to edit suppliers' },
  '/employee-create': { message: 'User not allowed to create employees' },
  '/employee-update': { message: 'User not allowed to edit employees' },
  '/security': { message: 'User not allowed to manage security' },
  '/storeCashups': { message: 'User not allowed to view store cashups' },
  '/InvoiceRecords': { message: 'User not allowed to view invoice records' },
  '/RecievePayment': { message: 'User not allowed to receive payments' },
  '/Reports': { key: 'Reports', message: 'User not allowed to view reports' },
  '/reports/tally': { message: 'User not allowed to view tally reports' },
  '/safe-search': { message: 'User not allowed to access cash accounts' },
  '/currency': { key: 'currency', message: 'User not allowed to manage currency' },
  '/viewExpensecategories': { message: 'User not allowed to view expense categories' },
  '/SystemSettings': { message: 'User not allowed to access system settings' },
  '/PaymentMethods': { message: 'User not allowed to manage payment methods' },
  '/Shortcuts': { message: 'User not allowed to access shortcuts' },
  '/Labelsetup': { message: 'User not allowed to access label setup' },
  '/Ticket': { key: 'Boffice', message: 'User not allowed to create tickets' },
  '/ViewOpenTicket': { key: 'Boffice', message: 'User not allowed to view tickets' },
  '/sap': { key: 'Settings', message: 'User not allowed to access SAP integration' },
  '/sage': { key: 'Settings', message: 'User not allowed to access SAGE integration' },
  '/sage300': { key: 'Settings', message: 'User not allowed to access SAGE 300 integration' },
  '/store/accounting': { key: 'Settings', message: 'User not allowed to access store accounting' },
  '/TrellanOptions': { message: 'User not allowed to access Trellan options' },
  '/franchise': { key: 'franchiseSection', message: 'User not allowed to access franchise management' },
  '/franchise/stores': { key: 'franchiseSection', message: 'User not allowed to access franchise stores' },
  '/franchise/hr': { key: 'franchiseSection', message: 'User not allowed to access franchise HR' },
  '/franchise/stock': { key: 'franchiseSection', message: 'User not allowed to access franchise stock' },
  '/franchise/customers': { key: 'franchiseSection', message: 'User not allowed to access franchise customers' },
  '/franchise/stock/templates': { key: 'franchiseSection', message: 'User not allowed to access stock templates' },
  '/franchise/stock/templates/new': { key: 'franchiseSection', message: 'User not allowed to create stock templates' },
  '/franchise/stock/store-groups': { key: 'franchiseSection', message: 'User not allowed to access store groups' },
  '/franchise/quick-link': { key: 'franchiseSection', message: 'User not allowed to quick link items' },
}
