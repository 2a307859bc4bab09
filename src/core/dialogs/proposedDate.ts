import { onScopeDispose, shallowRef, watch, type Ref } from 'vue'
import { proposedDates } from '@/core/app/newDay'
import { onReopened } from './dialogs'

/**
 * For the date that the form of a kept dialog begins with. Opened again the next morning, or left open overnight,
 * it proposes that day; a date that was typed stays. `isProposed` tells which it is, and `settle` counts it as typed.
 *
 *     const invoice = ref(blank())
 *     renewDate(invoice, 'created', blank)
 */
export function renewDate<Entry extends object, Key extends keyof Entry>(
  entry: Ref<Entry>,
  key: Key,
  blank: () => Entry,
): { isProposed: () => boolean; settle: () => void } {
  const proposed = shallowRef<Entry[Key] | undefined>(entry.value[key])
  // Only a form that begins anew replaces its entry.
  watch(entry, (begun) => (proposed.value = begun[key]), { flush: 'sync' })
  const isProposed = () => entry.value[key] === proposed.value
  function renew() {
    if (isProposed()) entry.value[key] = proposed.value = blank()[key]
  }
  onReopened(renew)
  proposedDates.add(renew)
  onScopeDispose(() => proposedDates.delete(renew))
  return { isProposed, settle: () => (proposed.value = undefined) }
}
