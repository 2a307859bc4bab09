/**
 * Another window takes the keyboard from the page, and the page gives it back to the same field. Nobody has left that field:
 * whoever looks up a count on the delivery note goes on behind "12." or "Rice ", and with the line that was scanned. So the page
 * hears nothing of it, unless the keyboard has moved on by the time that its window is back.
 */
export function ignoreOtherWindows(): void {
  for (const type of ['blur', 'focusout']) window.addEventListener(type, end, { capture: true })
  for (const type of ['focus', 'focusin']) window.addEventListener(type, begin, { capture: true })
}

/** The field that another window has left the keyboard to. */
let kept: Element | undefined

function end(event: Event): void {
  const { target } = event
  // The window tells of itself, too.
  if (!(target instanceof Element)) return
  kept = target === document.activeElement ? target : undefined
  if (kept) event.stopPropagation()
}

function begin(event: Event): void {
  const left = kept
  if (!left) return
  if (event.target === left) {
    event.stopPropagation()
    // It is the second of two events.
    if (event.type === 'focusin') kept = undefined
  } else if (left !== document.activeElement) {
    left.dispatchEvent(new FocusEvent('blur'))
    left.dispatchEvent(new FocusEvent('focusout', { bubbles: true }))
  }
}
