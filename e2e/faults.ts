import type { BrowserContext } from '@playwright/test'
import { faultHeader } from '../demo/hosts.ts'

/**
 * Reports what must never happen while the client is driven, whatever the screen shows: an error that no code caught,
 * and a request that the demo services have no handler for or whose handler crashed.
 */
export function watchForFaults(context: BrowserContext, report: (fault: string) => void): void {
  context.on('weberror', (uncaught) => report(`Uncaught error: ${uncaught.error().stack ?? uncaught.error().message}`))
  // The client takes most of them over from the browser to show "Unexpected Error", and logs them itself.
  context.on('console', (message) => message.text().startsWith('Uncaught error:') && report(message.text()))
  context.on('response', (response) => {
    const fault = response.headers()[faultHeader]
    if (fault) report(`${fault}: ${response.request().method()} ${response.url()}`)
  })
}
