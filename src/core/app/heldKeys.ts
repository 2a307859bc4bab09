/**
 * A key that is held down presses and submits once. What its first press has brought up, such as "Archive this item?",
 * would be answered by the next one before anybody could read it.
 */
export function ignoreHeldKeys(): void {
  window.addEventListener(
    'keydown',
    (event) => {
      if (!event.repeat || !isPress(event)) return
      event.preventDefault()
      event.stopImmediatePropagation()
    },
    { capture: true },
  )
}

/** Enter breaks lines in a long text, and the space bar writes blanks and scrolls the page: those may repeat. */
function isPress({ key, target }: KeyboardEvent): boolean {
  const place = target as Element
  if (key === 'Enter') return !place.matches('textarea, [contenteditable]')
  return key === ' ' && place.matches('[data-row], [role=option]')
}
