/** To the browser their parts are stops of their own, and so is the sign that opens their calendar. */
const inParts = '[type=date], [type=time], [type=datetime-local]'

/**
 * Tab leads from a date or a time to the next field, and Shift+Tab back, past the browser's own sign: what is typed there
 * vanishes, and no script can see that the sign has the keyboard. The arrows lead from part to part.
 */
export function followTab(): void {
  // Whatever else listens to the key comes first, such as a dialog, which keeps the keyboard inside.
  window.addEventListener('keydown', (event) => {
    if (event.key !== 'Tab' || event.defaultPrevented) return
    const place = event.target as HTMLElement
    const next = nextStop(place, event.shiftKey)
    if (![place, next].some((stop) => stop?.matches(inParts))) return
    event.preventDefault()
    next?.focus()
  })
}

/** After the last one comes the first, on the page or in the dialog that the place belongs to. */
export function nextStop(place: HTMLElement, isBack: boolean): HTMLElement | undefined {
  const within = place.closest('.v-overlay__content') ?? document
  const stops = [
    ...within.querySelectorAll<HTMLElement>('a[href], button, input, select, textarea, [tabindex]'),
  ].filter(
    (stop) => stop === place || (stop.tabIndex >= 0 && !stop.matches(':disabled') && stop.getClientRects().length > 0),
  )
  const next = stops.indexOf(place) + (isBack ? -1 : 1)
  return stops.at(next % stops.length)
}
