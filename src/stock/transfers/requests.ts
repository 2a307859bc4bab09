import { franchise } from '@/core/requests/http'

/** Frees a sent transfer without waiting for an answer; the host delivers it even while the page goes away. */
export function releaseLockByBeacon(database: string, stockSentId: string | number): void {
  try {
    const address = franchise`franchise_stocksent/${database}/setEditing/${stockSentId}/false`
    if (!navigator.sendBeacon(address, new Blob([], { type: 'application/json' })))
      console.warn('The host refused to send the release of the edit lock.')
  } catch (error) {
    console.warn('The release of the edit lock could not be sent:', error)
  }
}
