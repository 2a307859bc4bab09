/*
 * Works out the trail of places that leads to a portal screen, first by the screen's route name
 * and else from its path.
 */
import type { PlainRouteName } from '@/core/navigation/destination'
import { toPascalCase } from '@/core/values/format'

interface Place {
  label: string
  /**
   * Left out where the place is only a label, as for the screen itself.
   */
  to?: PlainRouteName
}

const stores: Place = { label: 'Store Management', to: 'FranchiseStores' }
const people: Place = { label: 'HR', to: 'FranchiseHRNew' }

/** The places between the portal's home and a screen, the screen last. One that isn't listed is named by its path. */
export function portalTrail(name: string, path: string, id = ''): Place[] {
  const trails: Record<string, Place[]> = {
    FranchiseStores: [stores],
    FranchiseStoreDetail: [stores, { label: `Store #${id}` }],
    FranchiseHRNew: [people],
    FranchiseEmployees: [people, { label: 'Employee Management' }],
    FranchiseSecurities: [people, { label: 'Securities' }],
    FranchiseStockNew: [{ label: 'Franchise Stock' }],
    FranchiseFundsNew: [{ label: 'Franchise Funds' }],
    FranchiseCustomersNew: [{ label: 'Franchise Customers' }],
  }
  return trails[name] ?? trailOfPath(path)
}

function trailOfPath(path: string): Place[] {
  // The check heeds letter case: "/Edit-Employee" gives no steps and so an empty trail.
  const steps = path.startsWith('/franchise') ? path.replace('/franchise', '').split('/').filter(Boolean) : []
  // "/franchise/stores/12/edit" becomes "stores / 12 / edit" and then the single label "Stores /
  // 12 / Edit".
  return steps.length ? [{ label: toPascalCase(steps.join(' / ').replace(/[-_]/g, ' ')) }] : []
}
