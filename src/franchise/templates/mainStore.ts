import { hold } from '@/core/navigation/waiting/holding'
import { dispatch, getters } from '@/store/store'

/**
 * For a load that can't do without the main store. The check itself says what is wrong, and offers to choose one. It may end
 * at the list of branches, so unlike the rest of the load it holds the client.
 */
export async function requireMainStore(): Promise<void> {
  if (!(await hold(() => dispatch('templatesModule/ensureSingleMainStore'))))
    throw new Error('Nothing was loaded, because the main store is not known.')
}

/** A screen's subtitle, followed by the main store once that is known. */
export function withMainStore(subtitle: string): string {
  const name = getters['templatesModule/mainStoreName']
  return name ? `${subtitle} · Main Store: ${name}` : subtitle
}
