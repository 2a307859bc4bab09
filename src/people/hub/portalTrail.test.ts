/*
 * Checks the labels of the trail for screens that are listed, for others named by their path, and
 * for a path outside the portal.
 */
import { expect, it } from 'vitest'
import { portalTrail } from './portalTrail'

it.each([
  ['FranchiseHomeNew', '/franchise', []],
  ['FranchiseStoreDetail', '/franchise/stores/12', ['Store Management', 'Store #12']],
  ['other', '/franchise/quick-link', ['Quick Link']],
  ['other', '/franchise/stores/12/edit', ['Stores / 12 / Edit']],
  ['other', '/Edit-Employee', []],
])('leads to %s at %s', (name, path, labels) => {
  expect(portalTrail(name, path, '12').map(({ label }) => label)).toEqual(labels)
})
