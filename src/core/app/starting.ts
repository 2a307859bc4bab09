import type { Router } from 'vue-router'
import { missingPart, readable } from '@/core/failures/classify'
import { tellFailure } from '@/core/failures/errorHandler'

/**
 * The notice of index.html stands until the first screen does. Whatever loads later can fail too: the connection broke, or a
 * new version has taken the place of the files that this one would load. The failure then offers to load the page anew.
 */
export function followStart(router: Router): void {
  // The build holds the client's styles back, so that the notice needn't wait for them.
  document.querySelectorAll('link[media=print]').forEach((styles) => styles.removeAttribute('media'))
  const notice = document.getElementById('starting')
  router.afterEach((_to, _from, failure) => failure || notice?.remove())
  window.addEventListener('vite:preloadError', ({ payload }) => {
    const message = 'There may be a new version, or the connection broke. Please reload once you are connected.'
    readable(Object.assign(payload, { code: missingPart, message }), 'This screen could not be loaded')
  })
  router.onError((failure) => {
    document.documentElement.classList.add('start-failed')
    if (failure.code === missingPart && !notice?.isConnected) tellFailure(failure)
  })
}
