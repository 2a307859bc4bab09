import { showWarning } from '@/core/messages/messages'
import { takeFocus } from '@/core/navigation/keyboardPlace'
import { queueScan } from '@/core/scanner/turns'

let listening = new AbortController()

/**
 * Whoever scans looks at the goods, and types the count of an item that the shop doesn't know. In a field that takes codes it
 * would be looked up as one, and "2028" finds the T-bone steak. So the keyboard goes to the `place` around it, which takes no
 * text, and the count is named. The field has the keyboard again after Enter, and after any press, such as on the message's
 * "×". Eight digits or more are no count but the code, typed from a label that the scanner misreads: they go the way of a scan.
 */
export function refuseCountOf(code: string, place: HTMLElement | null): void {
  // The user has left meanwhile.
  if (!place) return
  const typed: KeyboardEvent[] = []
  function note(event: KeyboardEvent) {
    const { key, target, ctrlKey, altKey, metaKey } = event
    if (target !== place || ctrlKey || altKey || metaKey) return
    if (key === 'Enter') end(event)
    else if (key === 'Backspace') typed.pop()
    else if (key.length === 1) typed.push(event)
  }
  function end(enter: KeyboardEvent) {
    // The field would hear it too.
    enter.preventDefault()
    if (/^\d{8,}$/.test(textOf(typed))) return queueScan(typed.splice(0))
    tell()
    goOn()
  }
  function tell() {
    const text = textOf(typed.splice(0)).trim()
    if (text) showWarning(`"${text}" was typed for ${code}, and is not taken.`)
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

const textOf = (keys: KeyboardEvent[]) => keys.map(({ key }) => key).join('')
