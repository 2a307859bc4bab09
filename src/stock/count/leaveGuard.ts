import { onScopeDispose } from 'vue'
import { onBeforeRouteLeave } from 'vue-router'
import { confirmed } from '@/core/dialogs/questions'

/** Counts live only on their screen: a slip onto the back key must not cost a night's work. */
export function askBeforeLeaving(hasCounts: () => boolean): void {
  onBeforeRouteLeave(
    (to) =>
      !hasCounts() ||
      to.meta.isSignIn ||
      confirmed({
        title: 'Leave the stock take?',
        text: 'It is not finalized, and the counts on this screen will be lost.',
        icon: 'warning',
        confirm: 'Leave',
        cancel: 'Keep Counting',
        danger: true,
      }),
  )

  const holdPage = (event: Event) => hasCounts() && event.preventDefault()
  window.addEventListener('beforeunload', holdPage)
  onScopeDispose(() => window.removeEventListener('beforeunload', holdPage))
}
