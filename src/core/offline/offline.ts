import { currentHost } from '@/core/hosts/host'
import { whenIdle } from '@/core/app/idle'

/**
 * Starts the worker that keeps the client working through gaps in the network: in a browser only, and only where
 * browsers allow one. `onUpdate` runs when a new version is ready, which the next load of the page brings.
 */
export function keepOffline(onUpdate: () => void): void {
  const isSecure = location.protocol === 'https:' || location.hostname === 'localhost'
  const { serviceWorker } = navigator
  if (!import.meta.env.PROD || !isSecure || currentHost() !== 'browser' || !serviceWorker) return
  // The first installation of the worker also fires this event, but is not an update.
  if (serviceWorker.controller) serviceWorker.addEventListener('controllerchange', onUpdate)
  whenIdle(() =>
    serviceWorker
      .register('/service-worker.js', { updateViaCache: 'none' })
      .catch((failure: unknown) => console.warn('The client will not work offline:', failure)),
  )
}
