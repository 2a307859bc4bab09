import { currentHost } from '@/core/hosts/host'
import { whenIdle } from '@/core/app/idle'

/**
 * Starts the worker that keeps the client working through gaps in the network: in a browser only, and only where
 * browsers allow one. `onUpdate` runs when a new version is there, which the next load of the page brings.
 */
export function keepOffline(onUpdate: () => void): void {
  const isSecure = location.protocol === 'https:' || location.hostname === 'localhost'
  const { serviceWorker } = navigator
  if (!import.meta.env.PROD || !isSecure || currentHost() !== 'browser' || !serviceWorker) return
  // Another worker takes over with each new version, and also when the first one is there or the page was ahead of it.
  serviceWorker.addEventListener('controllerchange', async () => {
    const page = await (await fetch('/', { cache: 'no-cache' })).text()
    if (!page.includes(ownScript())) onUpdate()
  })
  whenIdle(() =>
    serviceWorker
      .register('/service-worker.js', { updateViaCache: 'none' })
      .catch((failure: unknown) => console.warn('The client will not work offline:', failure)),
  )
}

/** Its name changes with every version. */
const ownScript = () => document.querySelector('script[type=module]')!.getAttribute('src')!
