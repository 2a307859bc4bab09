import type { Demo } from '../demo.ts'
import type { StoreData } from '../world/world.ts'

/** What the frame and the dashboard ask for beyond the other areas. */
export function shellServices({ backOffice, franchise }: Demo): void {
  franchise.get('messages', ({ store }) => messagesOf(store).rows)
  franchise.get('stores/:db/health', ({ store }) => ({
    status: 'YELLOW',
    greenCount: 14,
    yellowCount: store.info.mainBranch ? 0 : 2,
    redCount: 0,
  }))

  backOffice.get('smartinvoice/disclaimer/signed', ({ store }) => disclaimersOf(store).rows.length > 0)
  backOffice.get('smartinvoice/disclaimer/all', ({ store }) => disclaimersOf(store).rows)
}

const messagesOf = (store: StoreData) =>
  store.table('messages', () => [
    {
      id: 42,
      message: 'Bank holiday on Monday: deliveries from the warehouse arrive on Tuesday.',
      createdAt: 'Yesterday, 16:20',
      url: '',
      image: '',
    },
    {
      id: 41,
      message: 'The new price list for soft drinks is out. Please print your shelf labels before Friday.',
      createdAt: '2 days ago, 09:05',
      url: 'tessora.example/prices',
      image: labelPicture,
    },
  ])

/** A PNG picture, as messages carry it: the barcode of a shelf label. */
const labelPicture =
  'iVBORw0KGgoAAAANSUhEUgAAAOYAAABaAQAAAACEGRcYAAAAQklEQVR42mP4jw8wjMqiyn625znPzM/zwZ7nj7Ex8xl+A5sDn/l5Pn+2H5UdlR2VHZUdlR2VHZUdlUWSHW1BESkLAMlZFl25cjW+AAAAAElFTkSuQmCC'

const disclaimersOf = (store: StoreData) => store.table<Record<string, unknown>>('disclaimers')
