import { isOpen, thisPage } from './openPages'
import { stored } from './stored'

/** The page whose work was offered here last, by its place. This one goes on with it or gives it up. */
const offered = new Map<string, string>()

/**
 * A phone drops the page of whatever lies in the background. So the device keeps what is typed there too, until it is sent,
 * saved or given up, and the next page offers it. Two tabs that work on the same keep what is theirs.
 */
export function keptWork<Work extends object>(name: string, database: string | undefined) {
  type Kept = Work & { page: string }
  const place = stored.unfinished(name, database)
  const key = `${name} ${database}`

  const ofOthers = () => works().filter(({ page }) => page !== thisPage && page !== offered.get(key))

  /** The newest comes last. */
  function works(): Kept[] {
    const kept = place.read<Kept[]>()
    return Array.isArray(kept) ? kept : []
  }

  function write(works: Kept[]) {
    if (works.length) place.write(works)
    else place.remove()
    offered.delete(key)
  }

  return {
    keep: (work: Work) => write([...ofOthers(), { ...work, page: thisPage }]),
    giveUp: () => write(ofOthers()),
    /** Null also while the work goes on in another tab. */
    async leftBehind(): Promise<Work | null> {
      for (const work of works().reverse()) {
        if (await isOpen(work.page)) continue
        offered.set(key, work.page)
        return work
      }
      return null
    },
  }
}
