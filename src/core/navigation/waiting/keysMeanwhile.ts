import { computed } from 'vue'
import { isLoading } from '@/core/messages/loading'
import { isFree, isHeld, isWayOutAsked, keepTyped } from './holding'

/** A host or a support script can cover the page too, and forget to uncover it. */
export const isOnlyCovered = computed(() => isLoading.value && isFree.value)
export const isWaiting = computed(() => isHeld.value || isOnlyCovered.value)

/**
 * No key reaches a page that waits. Shortcuts listen to the whole window, where `inert` keeps none from them. What may be
 * text is kept for the field that has the keyboard next.
 */
export function keepWhileWaiting(event: KeyboardEvent): void {
  event.stopImmediatePropagation()
  if (event.key === 'Escape') isWayOutAsked.value = true
  const isShortcut = event.ctrlKey || event.altKey || event.metaKey
  const isTyped = event.key.length === 1 || /^(Enter|Tab|Backspace)$/.test(event.key)
  if (isTyped && !isShortcut && isHeld.value) keepTyped(event)
}
