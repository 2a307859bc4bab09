import { showWarning } from '@/core/messages/messages'
import { takeFocus } from '@/core/navigation/keyboardPlace'

let listening = new AbortController()

/**
 * Whoever scans looks at the goods, and types the count of an item that the shop doesn't know. In a field that takes codes it
 * would be looked up as one, and "2028" finds the T-bone steak. So the keyboard goes to the `place` around it, which takes no
 * text, and the count is named. Whoever presses something first, such as the message's "×", goes on in the field.
 */
export function refuseCountOf(code: string, place: HTMLElement | null): void {
  // The user has left meanwhile.
  if (!place) return
  let typed = ''
  function note({ key, target, ctrlKey, altKey, metaKey }: KeyboardEvent) {
    if (target !== place || ctrlKey || altKey || metaKey) return
    if (key === 'Enter') tell()
    else if (key === 'Backspace') typed = typed.slice(0, -1)
    else if (key.length === 1) typed += key
  }
  function tell() {
    if (typed.trim()) showWarning(`"${typed.trim()}" was typed for ${code}, and is not taken.`)
    typed = ''
  }
  function goOn() {
    if (document.activeElement === place) takeFocus(place!.querySelector('input'))
  }

  listening.abort()
  listening = new AbortController()
  takeFocus(place)
  place.addEventListener('keydown', note, listening)
  place.addEventListener('blur', tell, listening)
  window.addEventListener('click', goOn, listening)
}
