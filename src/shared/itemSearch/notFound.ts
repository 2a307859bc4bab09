import { removeToast, ToastService } from '@/core/messages/toasts'
import { router } from '@/core/navigation/router'
import './notFound.css'

let shown: { id: string; codes: string[] } | undefined

/**
 * Whoever scans looks at the goods in place of the screen. So the codes that the shop doesn't know stay to be read until
 * the message is closed or the screen left, at its foot, where they hold up no scan.
 */
export function tellNotFound(code: string): void {
  const codes = [...new Set([...(shown?.codes ?? []), code])]
  if (shown) removeToast(shown.id)
  const id = ToastService.warning(`Item Not Found! ${codes.join(', ')}`, undefined, {
    duration: 0,
    position: 'bottom-end',
    customClass: 'not-found',
    onClose() {
      shown = undefined
      stopFollowing()
    },
  })
  const stopFollowing = router.afterEach(() => removeToast(id))
  shown = { id, codes }
}
