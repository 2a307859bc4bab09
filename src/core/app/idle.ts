/** Runs the work when the browser is idle, or after a short delay where the browser can't report that. */
export function whenIdle(work: () => unknown): void {
  if ('requestIdleCallback' in window) window.requestIdleCallback(() => void work(), { timeout: 2000 })
  else setTimeout(() => void work(), 200)
}
