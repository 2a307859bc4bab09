import { attempt } from '@/core/failures/attempt'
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
  serviceWorker.addEventListener('controllerchange', () =>
    attempt('[START] new version', async () => (await isOutdated()) && onUpdate()),
  )
  whenIdle(() =>
    serviceWorker
      .register('/service-worker.js', { updateViaCache: 'none' })
      .catch((failure: unknown) => console.warn('The client will not work offline:', failure)),
  )
}

/** The first script has another name in every version. */
async function isOutdated(): Promise<boolean> {
  const own = document.querySelector('script[type=module]')!.getAttribute('src')!
  const page = await fetch('/', { cache: 'no-cache' })
  return page.ok && !(await page.text()).includes(own)
}
