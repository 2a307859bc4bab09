import { generateUUID } from '@/core/values/ids'
import { isOpen, thisPage } from './openPages'
import { stored } from './stored'

/**
 * A phone drops the page of whatever lies in the background. So the device keeps what is typed there too, until it is sent,
 * saved or given up, and the next page offers it. Two tabs that work on the same keep what is theirs.
 */
export function keptWork<Work extends object>(name: string, database: string | undefined) {
  type Kept = Work & { page: string }
  const place = stored.unfinished(name, database)

  /** The newest comes last. */
  function works(): Kept[] {
    const kept = place.read<Kept[]>()
    return Array.isArray(kept) ? kept : []
  }

  function write(works: Kept[]) {
    if (works.length) place.write(works)
    else place.remove()
  }

  /** What this page keeps no more belongs to whoever opens it next, as if its page were gone. */
  const leave = () => write(works().map((work) => (work.page === thisPage ? { ...work, page: generateUUID() } : work)))
  const ofOthers = () => works().filter(({ page }) => page !== thisPage)
  const keep = (work: Work) => write([...ofOthers(), { ...work, page: thisPage }])

  return {
    keep,
    leave,
    giveUp: () => write(ofOthers()),
    /**
     * From now on it is this page's, to go on with, to give up or to leave. Null also while the work goes on in another
     * tab.
     */
    async leftBehind(): Promise<Work | null> {
      for (const { page: owner, ...rest } of works().reverse()) {
        if (await isOpen(owner)) continue
        // Forms send what they are given, so it comes back as it was kept.
        const work = rest as unknown as Work
        write(works().filter(({ page }) => page !== owner))
        keep(work)
        return work
      }
      return null
    },
  }
}
