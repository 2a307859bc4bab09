import { computed, reactive, readonly } from 'vue'
import { hold } from '@/core/navigation/waiting/holding'

const defaultMessage = 'Loading...'
const overlay = reactive({ count: 0, message: defaultMessage })
/** Counts resets of the overlay, so that work begun before a reset doesn't release a hold taken after it. */
let resets = 0

/** The loading overlay: overlapping pieces of work share it, and it shows while one of them holds it. */
export const loadingOverlay = readonly(overlay)
export const isLoading = computed(() => overlay.count > 0)

export function showLoading(message?: string): void {
  overlay.count += 1
  setLoadingMessage(message)
}

export function hideLoading(): void {
  overlay.count = Math.max(0, overlay.count - 1)
  if (overlay.count === 0) overlay.message = defaultMessage
}

export function resetLoading(): void {
  resets += 1
  overlay.count = 0
  overlay.message = defaultMessage
}

export function setLoadingMessage(message?: string): void {
  if (message?.trim()) overlay.message = message.trim()
}

/** As `hold`, with something to look at: for work that has a message or a progress to show. */
export async function whileLoading<Result>(work: () => Promise<Result>, message?: string): Promise<Result> {
  showLoading(message)
  const held = resets
  try {
    return await hold(work)
  } finally {
    if (held === resets) hideLoading()
  }
}
