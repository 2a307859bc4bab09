import type { Demo } from '../demo.ts'
import type { StoreData } from '../world/world.ts'

/** What the frame and the dashboard ask for beyond the other areas. */
export function shellServices({ backOffice, franchise }: Demo): void {
  franchise.get('stores/:db/health', ({ store }) => ({
    status: 'YELLOW',
    greenCount: 14,
    yellowCount: store.info.mainBranch ? 0 : 2,
    redCount: 0,
  }))

  backOffice.get('smartinvoice/disclaimer/signed', ({ store }) => disclaimersOf(store).rows.length > 0)
  backOffice.get('smartinvoice/disclaimer/all', ({ store }) => disclaimersOf(store).rows)
}

const disclaimersOf = (store: StoreData) => store.table<Record<string, unknown>>('disclaimers')
