import { writeCount } from '@/core/requests/http'

/**
 * Whoever clicks twice means one thing, once. The second click does nothing when the first has sent something, or has
 * brought another row, screen or dialog under the pointer. Steppers and pagers count each click.
 */
export function followDoubleClicks(): void {
  window.addEventListener('click', judge, { capture: true })
  window.addEventListener('dblclick', (event) => last?.isRepeated && event.stopImmediatePropagation(), {
    capture: true,
  })
}

const controls = 'a, button, input, select, textarea, label, .v-input, [data-row]'
let last: { click: MouseEvent; control: Element; writes: number; isRepeated?: true } | undefined

function judge(click: MouseEvent): void {
  // Clicks by keyboard or script have no place.
  if (!click.detail) return
  if (last && isRepeated(click, last.click) && isInVain(click.target as Element, last)) {
    Object.assign(last, { click, isRepeated: true })
    click.preventDefault()
    click.stopImmediatePropagation()
  } else {
    const pressed = elementAt(click)
    last = { click, control: pressed.closest(controls) ?? pressed, writes: writeCount() }
  }
}

/** Browsers count the clicks of a mouse, but not every one those of a finger. */
function isRepeated(click: MouseEvent, before: MouseEvent): boolean {
  if (click.detail > 1) return true
  const pause = click.timeStamp - before.timeStamp
  const distance = Math.hypot(click.clientX - before.clientX, click.clientY - before.clientY)
  return (click as PointerEvent).pointerType !== 'mouse' && pause < 400 && distance < 24
}

/** A quick press of the button beside it is no second click: then the first one still lies where it was pressed. */
function isInVain(target: Element, { click, control, writes }: NonNullable<typeof last>): boolean {
  return !control.contains(elementAt(click)) || (control.contains(target) && writeCount() !== writes)
}

/** Not the event's target: a label passes its click on to its field, wherever that lies. */
const elementAt = ({ clientX, clientY }: MouseEvent) => document.elementFromPoint(clientX, clientY) ?? document.body
