import type { Router } from 'vue-router'
import { confirmed } from '@/core/dialogs/questions'
import { messageOf } from '@/core/failures/messageOf'
import { markTold } from '@/core/failures/told'
import { leaveUnasked, withLosses } from '@/core/navigation/unsaved'

/** How the browsers and the bundler say that a script or its styles didn't arrive. */
const missingCode = /dynamically imported module|Importing a module script|Unable to preload/i

/**
 * The notice of index.html stands until the first screen does. A browser doesn't ask twice for a script that failed, so
 * a screen whose code didn't arrive offers to load the page anew.
 */
export function followStart(router: Router): void {
  // The build holds the client's styles back, so that the notice needn't wait for them.
  document.querySelectorAll('link[media=print]').forEach((styles) => styles.removeAttribute('media'))
  const notice = document.getElementById('starting')
  router.afterEach((_to, _from, failure) => failure || notice?.remove())
  router.onError(async (failure) => {
    document.documentElement.classList.add('start-failed')
    if (!missingCode.test(messageOf(failure))) return
    markTold(failure)
    if (notice?.isConnected) return
    const text = withLosses('Please check your connection, then reload.')
    if (!(await confirmed({ title: 'This screen could not be loaded', text, confirm: 'Reload' }))) return
    leaveUnasked()
    location.reload()
  })
}
