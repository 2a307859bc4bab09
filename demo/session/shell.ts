import type { Demo } from '../demo.ts'
import type { StoreData } from '../world/world.ts'

/** What the frame and the dashboard ask for beyond the other areas. */
export function shellServices({ backOffice }: Demo): void {
  backOffice.get('smartinvoice/disclaimer/signed', ({ store }) => disclaimersOf(store).rows.length > 0)
  backOffice.get('smartinvoice/disclaimer/all', ({ store }) => disclaimersOf(store).rows)
}

const disclaimersOf = (store: StoreData) => store.table<Record<string, unknown>>('disclaimers')
