import { onScopeDispose } from 'vue'
import { onBeforeRouteLeave, type RouteLocationNormalized } from 'vue-router'
import { confirmed, type QuestionLook } from '@/core/dialogs/questions'
import { isSending } from '@/core/requests/underWay'
import { mayLeaveWrites } from './sendingGuard'

/**
 * For a screen whose entries aren't saved yet: a slip onto the back key must not cost a night's work. `hasEntries` is told
 * where the user is going, unless the page itself is being closed.
 */
export function askBeforeLeaving(hasEntries: (to?: RouteLocationNormalized) => boolean, words: QuestionLook): void {
  onBeforeRouteLeave((to) => {
    // Entries that are being sent aren't lost.
    if (isSending()) return mayLeaveWrites()
    return (
      !hasEntries(to) || to.meta.isSignIn || confirmed({ icon: 'warning', confirm: 'Leave', danger: true, ...words })
    )
  })

  const holdPage = (event: Event) => hasEntries() && event.preventDefault()
  window.addEventListener('beforeunload', holdPage)
  onScopeDispose(() => window.removeEventListener('beforeunload', holdPage))
}
