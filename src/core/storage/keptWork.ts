import { isOpen, thisPage } from './openPages'
import { stored } from './stored'

/**
 * A phone drops the page of whatever lies in the background. So the device keeps what is typed there too, until it is sent,
 * saved or given up, and the next page offers it.
 */
export function keptWork<Work extends object>(name: string, database: string | undefined) {
  const place = stored.unfinished(name, database)
  return {
    keep: (work: Work) => place.write({ ...work, page: thisPage }),
    giveUp: () => place.remove(),
    /** Null also while the work goes on in another tab. */
    async leftBehind(): Promise<Work | null> {
      const work = place.read<Work & { page: string }>()
      return work && !(await isOpen(work.page)) ? work : null
    },
  }
}
