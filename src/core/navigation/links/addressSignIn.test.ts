/*
 * Checks that the sign-in leaves the address from before or behind the "#", percent-encoded or
 * not, while the other query values and the route stay.
 */
import { expect, it } from 'vitest'
import { hideAddressSignIn, takeAddressSignIn } from './addressSignIn'

it.each([
  ['/stock?auth=ZGVtbw==&tab=2', '/stock?tab=2'],
  ['/#/stock?auth=ZGVtbw==', '/#/stock'],
  ['/?auth=ZGVtbw%3D%3D#/stock?tab=2', '/#/stock?tab=2'],
])('takes the sign-in out of %s and hands it over once', (opened, left) => {
  history.replaceState(null, '', opened)
  hideAddressSignIn()
  expect(location.href).toBe(location.origin + left)
  expect([takeAddressSignIn(), takeAddressSignIn()]).toEqual(['ZGVtbw==', null])
})
