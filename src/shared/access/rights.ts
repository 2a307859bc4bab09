import type { PermissionKey } from '@/store/session/permissionKeys'

declare module 'vue-router' {
  interface RouteMeta {
    /** Any one of them opens the screen. Menu and tiles ask the first. */
    rights?: [PermissionKey, ...PermissionKey[]]
  }
}

/**
 * For a screen to which every way in asks a right: its address asks it too. A screen behind another needs what that one
 * needs. Where a single way asks nothing the address stays open, and the ways that ask name their right themselves. No way
 * in is where finished work ends, nor a tile of a screen that only its address opens.
 *
 *     screen('stock-take', '/stock-take', () => import('./count/StockTakeView.vue'), needs('StockTake'))
 */
export const needs = (...rights: [PermissionKey, ...PermissionKey[]]) => ({ meta: { rights } })
