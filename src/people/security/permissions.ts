/*
 * Sorts permissions into buckets for display and gives them descriptions and icons. The buckets
 * are worked out here from keywords, whereas the labels of the categories are shared with the
 * service and can't be reworded here alone. The name of a bucket ties its keywords to its icon.
 */
import {
  mdiAccountCogOutline,
  mdiAccountMultipleOutline,
  mdiAccountStarOutline,
  mdiCash,
  mdiCashRegister,
  mdiChartBar,
  mdiChartLine,
  mdiCogs,
  mdiDeleteOutline,
  mdiDotsHorizontal,
  mdiFileDocumentOutline,
  mdiLockOutline,
  mdiPackageVariantClosed,
  mdiPencilOutline,
  mdiPlusCircleOutline,
  mdiTruckOutline,
} from '@mdi/js'
import type { PermissionRow } from '@/store/session/securities'

/** The service knows a category by its label. */
export const categories = [
  { label: 'Cashier', text: 'Permissions for cashier operations and till management', icon: mdiCashRegister },
  { label: 'Debtor', text: 'Permissions for managing customer accounts and credit', icon: mdiAccountMultipleOutline },
  { label: 'Finance', text: 'Permissions for financial operations and reporting', icon: mdiChartLine },
  { label: 'HR / Staff', text: 'Permissions for employee management and scheduling', icon: mdiAccountCogOutline },
  { label: 'Reports', text: 'Permissions for accessing and generating reports', icon: mdiFileDocumentOutline },
  { label: 'Stock', text: 'Permissions for inventory management and stock control', icon: mdiPackageVariantClosed },
  { label: 'Supervisor', text: 'Permissions for supervisory functions and overrides', icon: mdiAccountStarOutline },
  { label: 'Supplier', text: 'Permissions for supplier management and ordering', icon: mdiTruckOutline },
  { label: 'TillAdmin', text: 'Permissions for till administration and configuration', icon: mdiCogs },
]

/** A permission goes to the first bucket with a keyword in its field or title. */
const bucketKeywords = {
  'Access Control': ['view', 'access', 'login', 'auth'],
  Creation: ['create', 'add', 'new'],
  Modification: ['edit', 'update', 'modify'],
  Deletion: ['delete', 'remove'],
  Financial: ['payment', 'cash', 'float', 'till', 'finance'],
  Reporting: ['report', 'export', 'print'],
  Administration: ['admin', 'manage', 'config', 'settings'],
}
export const otherBucket = 'Other'
/**
 * The keys must match those of bucketKeywords, plus the bucket for the rest. The type allows any
 * text, so a bucket without an icon would go unnoticed until it is shown.
 */
export const bucketIcons: Record<string, string> = {
  'Access Control': mdiLockOutline,
  Creation: mdiPlusCircleOutline,
  Modification: mdiPencilOutline,
  Deletion: mdiDeleteOutline,
  Financial: mdiCash,
  Reporting: mdiChartBar,
  Administration: mdiCogs,
  [otherBucket]: mdiDotsHorizontal,
}

/**
 * The keys are the field names exactly as they are spelled in the rows; a corrected spelling would
 * no longer be found.
 */
const descriptions: Record<string, string> = {
  autoRecieveFloat: 'Automatically receive float up to the specified amount',
  viewCashUp: 'View cash up reports and summaries',
  createCashUp: 'Create new cash up entries',
  editCashUp: 'Edit existing cash up entries',
  deleteCashUp: 'Delete cash up entries',
  BelowCostSale:
    'Allows the cashier to ring items where the cost price exceeds the selling price. Without this, the sale is blocked.',
}

/** A store can't change these groups, so that it never locks itself out. */
export const isAdminGroup = (name: string) => name.toLowerCase().includes('admin')

export function describePermission({ field, title }: PermissionRow): string {
  // GRV with the title "Receive Stock" gives "Manage receive stock permissions"; without a title
  // the field takes its place.
  return descriptions[field] ?? `Manage ${(title ?? field).toLowerCase()} permissions`
}

/** The rows that fit the search, by bucket; the buckets stand in the order of their first rows. */
export function groupPermissions<Row extends PermissionRow>(rows: Row[], search: string): Map<string, Row[]> {
  // A map keeps the place of a key that is set again, which gives the order of the first rows.
  const buckets = new Map<string, Row[]>()
  for (const row of rows) {
    // The line break keeps a search from matching across the end of the field and the start of the
    // title.
    const words = `${row.field}\n${row.title}`.toLowerCase()
    // An empty search is part of any text, so it keeps all rows.
    if (!words.includes(search.toLowerCase())) continue
    // The order of bucketKeywords decides between several fits: createCashUp has "create" and
    // "cash", and goes to Creation. Where nothing fits, the empty array lets the default apply.
    const [bucket = otherBucket] =
      Object.entries(bucketKeywords).find(([, keywords]) => keywords.some((keyword) => words.includes(keyword))) ?? []
    buckets.set(bucket, [...(buckets.get(bucket) ?? []), row])
  }
  return buckets
}
