import { showWarning } from '@/core/messages/messages'
import { takeFocus } from '@/core/navigation/keyboardPlace'

/**
 * Whoever scans looks at the goods, and types the count of an item that the shop doesn't know. In a field that takes codes it
 * would be looked up as one, and "2028" finds the T-bone steak. So the keyboard goes to the `place` around it, which takes no
 * text, and the count is named. A press or Tab leads on into the field.
 */
export function refuseCountOf(code: string, place: HTMLElement | null): void {
  let typed = ''
  const listening = new AbortController()
  const tell = () => {
    if (typed.trim()) showWarning(`"${typed.trim()}" was typed for ${code}, and is not taken.`)
    typed = ''
  }
  const note = ({ key, target, ctrlKey, altKey, metaKey }: KeyboardEvent) => {
    if (target !== place || ctrlKey || altKey || metaKey) return
    if (key === 'Enter') tell()
    else if (key === 'Backspace') typed = typed.slice(0, -1)
    else if (key.length === 1) typed += key
  }
  place?.addEventListener('keydown', note, listening)
  place?.addEventListener('blur', () => (tell(), listening.abort()), listening)
  takeFocus(place)
}
