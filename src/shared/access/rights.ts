import type { PermissionKey } from '@/store/session/permissionKeys'

declare module 'vue-router' {
  interface RouteMeta {
    /** Any one of them opens the screen. Menu and tiles ask the first. */
    rights?: [PermissionKey, ...PermissionKey[]]
  }
}

/**
 * A screen's address asks for the right that every way to the screen asks for:
 *
 *     screen('stock-take', '/stock-take', () => import('./count/StockTakeView.vue'), needs('StockTake'))
 *
 * A customer's page opens from the customers (`EditDeb`) and from the main debtors (`Debtor`), so it needs one of the two. A
 * screen to which finished work returns, or a tile of a screen that has no way in but its address, doesn't count as a way.
 */
export const needs = (...rights: [PermissionKey, ...PermissionKey[]]) => ({ meta: { rights } })
