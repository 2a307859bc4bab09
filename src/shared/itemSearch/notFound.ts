import { removeToast, ToastService } from '@/core/messages/toasts'
import { router } from '@/core/navigation/router'
import './notFound.css'

const usualWords = { before: 'Item Not Found!', after: '' }

const shown = new Map<string, { id: string; codes: string[] }>()

/**
 * Whoever scans looks at the goods in place of the screen. So the codes that the shop doesn't know stay to be read until
 * the message is closed or the screen left, below everything that is pressed.
 *
 *     tellNotFound('6001', { before: 'Missing at Kabwata:', after: '. Add it there first.' })
 */
export function tellNotFound(code: string, words: Partial<typeof usualWords> = {}): void {
  tell((codes) => [...new Set([...codes, code])], { ...usualWords, ...words })
}

/** Takes a code out of the notice, since its item may have been created. The `words` are those of the notice. */
export function takeBackNotFound(code: string, words: Partial<typeof usualWords> = {}): void {
  const all = { ...usualWords, ...words }
  if (shown.get(all.before)?.codes.includes(code)) tell((codes) => codes.filter((one) => one !== code), all)
}

/** Where the connection comes and goes, the next scan takes the failure off the screen, but not the code. */
const unanswered = { before: 'Scan again:' }
export const tellUnanswered = (code: string) => tellNotFound(code, unanswered)
export const takeBackUnanswered = (code: string) => takeBackNotFound(code, unanswered)

/** Looks up a scanned code. One whose answer is lost stays to be read until it is scanned again. */
export async function answered<Found>(code: string, lookup: Promise<Found>): Promise<Found> {
  const found = await lookup.catch((failure) => {
    tellUnanswered(code)
    throw failure
  })
  takeBackUnanswered(code)
  return found
}

function tell(change: (codes: string[]) => string[], { before, after }: typeof usualWords) {
  const last = shown.get(before)
  const codes = change(last?.codes ?? [])
  if (last) removeToast(last.id)
  if (codes.length === 0) return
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
