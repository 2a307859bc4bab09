import { readonly, ref } from 'vue'

const count = ref(0)

/** Part of the open screen's key: when it rises, the screen is built anew. */
export const reloadCount = readonly(count)

/**
 * Starts the screen afresh after a success, or for another record in the address: it is built anew and reads its data
 * again. Unlike a reload of the page, this leaves the message of success and a document that is being opened in place.
 */
export function reloadScreen(): void {
  count.value += 1
}
