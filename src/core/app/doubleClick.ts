import { writeCount } from '@/core/requests/http'

/**
 * Whoever clicks twice within 300 ms means one thing, once. The second click does nothing when the first has sent
 * something, or has brought another row, screen or dialog under the pointer. Steppers and pagers count each click.
 */
export function followDoubleClicks(): void {
  window.addEventListener('click', judge, { capture: true })
  // A choice opens as the button goes down, and a field takes the keyboard.
  window.addEventListener('mousedown', (press) => isRepeated(press) && drop(press), { capture: true })
  window.addEventListener('dblclick', (event) => last?.isRepeated && event.stopImmediatePropagation(), {
    capture: true,
  })
}

const controls = 'a, button, input, select, textarea, label, [data-row]'
let last: { click: MouseEvent; control: Element; writes: number; isRepeated?: true } | undefined

function judge(click: MouseEvent): void {
  // Clicks by keyboard or script have no place.
  if (!click.detail) return
  if (last && isRepeated(click)) {
    last.isRepeated = true
    drop(click)
  } else {
    last = { click, control: controlAt(click), writes: writeCount() }
  }
}

const isRepeated = (press: MouseEvent) =>
  Boolean(last && isSecond(press, last.click) && isInVain(press.target as Element, last))

function drop(press: MouseEvent): void {
  press.preventDefault()
  press.stopImmediatePropagation()
}

/**
 * Browsers count the clicks of a mouse at one place, but up to 500 ms apart, which is how fast some people take one line
 * after the other. Not every browser counts those of a finger.
 */
function isSecond(click: MouseEvent, first: MouseEvent): boolean {
  if (click.timeStamp - first.timeStamp >= 300) return false
  const distance = Math.hypot(click.clientX - first.clientX, click.clientY - first.clientY)
  return click.detail > 1 || ((first as PointerEvent).pointerType !== 'mouse' && distance < 24)
}

/** A quick press of the button beside it is no second click: then the first one still lies where it was pressed. */
function isInVain(target: Element, { click, control, writes }: NonNullable<typeof last>): boolean {
  return !control.contains(elementAt(click)) || (control.contains(target) && writeCount() !== writes)
}

/** All of a switch: its knob moves away from under the pointer. */
function controlAt(click: MouseEvent): Element {
  const pressed = elementAt(click)
  return pressed.closest('.v-input') ?? pressed.closest(controls) ?? pressed
}

/** Not the event's target: a label passes its click on to its field, wherever that lies. */
const elementAt = ({ clientX, clientY }: MouseEvent) => document.elementFromPoint(clientX, clientY) ?? document.body
