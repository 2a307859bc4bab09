/*
 * Reads and changes the key assignments of a store's tills, one table per store, with the store
 * named in the query. Ndola starts with an empty table, so the first save there has to create the
 * map.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import type { StoreData } from '../world/world.ts'

/** The keys of a store's tills. */
export function keyMapServices({ backOffice, world }: Demo): void {
  backOffice.get('keys', ({ query }) => keyMapsOf(world.storeOf(query.DB)).rows)
  // The id is taken out of the body so that the remaining fields are just key assignments.
  backOffice.post('keys/update', ({ query, body: { id, ...keys } }) => {
    const maps = keyMapsOf(world.storeOf(query.DB))
    // Without an id the store's first map is changed in place, and keys that weren't sent stay.
    // With no map yet, the left side is undefined and the keys are added as a new one.
    if (!id) return (maps.rows[0] && Object.assign(maps.rows[0], keys)) ?? maps.add(keys)
    return maps.change(id, keys) ?? refuse(404, `There is no key map ${id}`)
  })
}

/** Nobody has set keys in Ndola yet. */
const keyMapsOf = (store: StoreData) =>
  store.table<Record<string, string | number>>('keyMaps', () =>
    store.info.StoreDB === 'mulonga_ndola'
      ? []
      : [
          {
            id: store.info.id,
            Cash: 'F2',
            Card: 'F3',
            Account: 'F4',
            cgratePay: 'F5',
            splitPay: 'F6',
            LoadTable: '',
            SaveTable: '',
            Void: 'BACKSPACE',
            Refund: 'END',
            Reprint: 'F10',
            Payment: 'SPACE',
            CashUp: 'F12',
            MoneyToSafe: 'PAGE_DOWN',
            OpenDrwer: 'F11',
            PaySupplier: '',
            ExitPos: 'ESCAPE',
            LogOff: 'HOME',
          },
        ],
  )
