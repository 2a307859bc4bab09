/** Runs when the browser has nothing better to do; not every browser tells. */
export function whenIdle(work: () => unknown): void {
  if ('requestIdleCallback' in window) window.requestIdleCallback(() => void work(), { timeout: 2000 })
  else setTimeout(() => void work(), 200)
}
