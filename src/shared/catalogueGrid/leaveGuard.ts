import { onScopeDispose } from 'vue'
import { onBeforeRouteLeave } from 'vue-router'
import { confirmed, type QuestionLook } from '@/core/dialogs/questions'

/** What is typed into the grid lives only on its screen: a slip onto the back key must not cost a night's work. */
export function askBeforeLeaving(hasEntries: () => boolean, words: QuestionLook): void {
  onBeforeRouteLeave(
    (to) =>
      !hasEntries() || to.meta.isSignIn || confirmed({ icon: 'warning', confirm: 'Leave', danger: true, ...words }),
  )

  const holdPage = (event: Event) => hasEntries() && event.preventDefault()
  window.addEventListener('beforeunload', holdPage)
  onScopeDispose(() => window.removeEventListener('beforeunload', holdPage))
}
