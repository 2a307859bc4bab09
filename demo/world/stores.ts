/*
 * Supplies the fixed records from which `World` builds its stores, as new objects at each call.
 */
import type { StoreInfo } from './world.ts'

/** A family grocer: its head office and three shops. */
export function buildStores(): StoreInfo[] {
  // Spread first, so that a store's own field wins, as `isSmartInvoicing` does for the head
  // office. `mainCustomerID` is the head office's own `CustomerID`, so `branchesOf(4100)` finds
  // all four.
  const common = {
    mainCustomerID: 4100,
    Group: 'MULONGA',
    hasSetupOfflineSetting: true,
    isSmartInvoicing: true,
    tpin: '1002345678',
  }
  // The order counts: `World` falls back to the first store and adds the position to the seed, so
  // a moved store gets other figures.
  return [
    {
      ...common,
      id: 1,
      StoreDB: 'mulonga_cairo',
      StoreName: 'Mulonga Fresh Cairo Road',
      CustomerID: 4101,
      mainBranch: false,
      town: 'Lusaka',
      address: 'Plot 1184, Cairo Road',
      cell: '0977 410 101',
    },
    {
      ...common,
      id: 2,
      StoreDB: 'mulonga_kabwata',
      StoreName: 'Mulonga Fresh Kabwata',
      CustomerID: 4102,
      mainBranch: false,
      town: 'Lusaka',
      address: '27 Burma Road, Kabwata',
      cell: '0977 410 102',
    },
    {
      ...common,
      id: 3,
      StoreDB: 'mulonga_ndola',
      StoreName: 'Mulonga Fresh Ndola',
      CustomerID: 4103,
      mainBranch: false,
      town: 'Ndola',
      address: '9 President Avenue',
      cell: '0977 410 103',
    },
    {
      ...common,
      id: 4,
      StoreDB: 'mulonga_head',
      StoreName: 'Mulonga Head Office',
      CustomerID: 4100,
      mainBranch: true,
      // It has no till, and is the one store that has yet to sign up.
      isSmartInvoicing: false,
      town: 'Lusaka',
      address: 'Plot 1184, Cairo Road',
      cell: '0977 410 100',
    },
  ]
}
