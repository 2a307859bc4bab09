/*
 * Records who signed the Smart Invoice disclaimer for a store and tells whether anybody has.
 */
import type { Demo } from '../demo.ts'
import { now } from '../world/figures.ts'
import type { StoreData } from '../world/world.ts'

/** What the frame and the dashboard ask for beyond the other areas. */
export function shellServices({ backOffice, world }: Demo): void {
  // The database name comes in the query or body here, not in the path, so each handler looks up
  // the store itself. One signature is enough for true.
  backOffice.get(
    'smartinvoice/disclaimer/signed',
    ({ query }) => disclaimersOf(world.storeOf(query.DBName)).rows.length > 0,
  )
  backOffice.get('smartinvoice/disclaimer/all', ({ query }) => disclaimersOf(world.storeOf(query.DBName)).rows)
  backOffice.post('smartinvoice/disclaimer', ({ body: { dbname, signature, signedBy } }) =>
    disclaimersOf(world.storeOf(dbname)).add({ signature, signed_by: signedBy, signed_on: now() }),
  )
}

const disclaimersOf = (store: StoreData) => store.table<Record<string, unknown>>('disclaimers')
