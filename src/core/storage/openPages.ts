import { generateUUID } from '@/core/values/ids'

/** Names this page in what it keeps on the device. The browser holds the lock as long as the page lives. */
export const thisPage = generateUUID()
void navigator.locks?.request(thisPage, () => new Promise(() => {}))

/** Work that a page holds is still going on there, and isn't offered in another. */
export async function isOpen(page: string): Promise<boolean> {
  if (page === thisPage) return true
  const locks = await navigator.locks?.query()
  return Boolean(locks?.held?.some(({ name }) => name === page))
}
