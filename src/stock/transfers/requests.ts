import { franchise } from '@/core/requests/http'

/** Frees a sent transfer without waiting for an answer; the browser delivers it even while the page goes away. */
export function releaseLockByBeacon(database: string, stockSentId: string | number): void {
  const warn = (error: unknown) => console.warn('The release of the edit lock could not be sent:', error)
  try {
    const address = franchise`franchise_stocksent/${database}/setEditing/${stockSentId}/false`
    // Not `sendBeacon`: it sends the user's cookies along, which browsers refuse to services that answer any origin.
    fetch(address, { method: 'POST', keepalive: true }).catch(warn)
  } catch (error) {
    warn(error)
  }
}
