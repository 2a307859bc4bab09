import { readonly, ref } from 'vue'
import { leftWork } from '@/core/requests/underWay'

const count = ref(0)

/** Part of the open screen's key: when it rises, the screen is built anew. */
export const reloadCount = readonly(count)

/**
 * Starts the screen afresh after a success: it is built anew and reads its data again. Unlike a reload of the page, this
 * leaves the message of success and a document that is being opened in place.
 */
export function reloadScreen(): void {
  if (!leftWork()) buildScreenAnew()
}

/** For another record in the address. */
export function buildScreenAnew(): void {
  count.value += 1
}
