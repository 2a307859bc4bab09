import { markStale } from '@/core/navigation/waiting/holding'
import { refusedCode } from './replies'

/**
 * Several people work in one shop: what a screen lists may have been approved, paid or received since. Whatever books,
 * deletes or posts on an existing document first asks how it stands now, inside its own request, so that no screen can leave
 * the question out:
 *
 *     await stillOpen(readOrder(number), ({ approved }) => isSet(approved) && `Order ${number} was approved meanwhile.`)
 *     await put(backOffice`purchaseOrder/${await storeDB()}/approve/${number}`)
 *
 * `closedBy` answers what stands against it, with the name of who was first where the service tells it. Then this fails with
 * these words, nothing goes out, and the screen reads again what it shows.
 */
export async function stillOpen<State>(
  reading: Promise<State>,
  closedBy: (state: State) => string | false | null | undefined,
): Promise<State> {
  const state = await reading
  const reason = closedBy(state)
  if (reason) {
    markStale()
    throw Object.assign(new Error(reason), { code: refusedCode })
  }
  return state
}

/** For what only stands in a list while it is open. Its record comes back as it is now. */
export async function stillListed<Row>(
  reading: Promise<Row[]>,
  isThis: (row: Row) => boolean,
  name: string,
): Promise<Row> {
  const words = `${name} isn't in this list any more: somebody else may have dealt with it.`
  const rows = await stillOpen(reading, (all) => !all.some(isThis) && words)
  return rows.find(isThis)!
}
