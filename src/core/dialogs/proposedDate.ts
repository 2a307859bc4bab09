import { onScopeDispose, watch, type Ref } from 'vue'
import { shownLoads } from '@/core/navigation/holding'
import { onReopened } from './dialogs'

/**
 * For the date that the form of a kept dialog begins with. Opened again the next morning, or left open and empty overnight,
 * it proposes that day; a date that was typed stays. Answers a function that tells whether it is still the proposed one.
 *
 *     const invoice = ref(blank())
 *     renewDate(invoice, 'created', blank)
 */
export function renewDate<Entry extends object, Key extends keyof Entry>(
  entry: Ref<Entry>,
  key: Key,
  blank: () => Entry,
): () => boolean {
  let proposed = entry.value[key]
  // Only a form that begins anew replaces its entry.
  watch(entry, (begun) => (proposed = begun[key]), { flush: 'sync' })
  const isProposed = () => entry.value[key] === proposed
  async function renew() {
    if (isProposed()) entry.value[key] = proposed = blank()[key]
  }
  onReopened(renew)
  shownLoads.add(renew)
  onScopeDispose(() => shownLoads.delete(renew))
  return isProposed
}
