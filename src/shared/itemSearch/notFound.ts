import { removeToast, ToastService } from '@/core/messages/toasts'
import { router } from '@/core/navigation/router'
import './notFound.css'

const shown = new Map<string, { id: string; codes: string[] }>()

/**
 * Whoever scans looks at the goods in place of the screen. So the codes that the shop doesn't know stay to be read until
 * the message is closed or the screen left, below everything that is pressed.
 *
 *     tellNotFound('6001', { before: 'Missing at Kabwata:', after: '. Add it there first.' })
 */
export function tellNotFound(code: string, { before = 'Item Not Found!', after = '' } = {}): void {
  const last = shown.get(before)
  const codes = [...new Set([...(last?.codes ?? []), code])]
  if (last) removeToast(last.id)
  const id = ToastService.warning(`${before} ${codes.join(', ')}${after}`, '', {
    duration: 0,
    position: 'bottom-end',
    showLogo: false,
    customClass: 'not-found',
    onClose() {
      shown.delete(before)
      stopFollowing()
    },
  })
  const stopFollowing = router.afterEach(() => removeToast(id))
  shown.set(before, { id, codes })
}
