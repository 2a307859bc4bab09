/*
 * Checks which presses of a quick series reach a button, using made-up click events with a chosen
 * time, click count and pointer. The write counter and the element under the pointer are replaced,
 * so a test decides whether the first press sent something or moved the page. The listeners are
 * installed once on the window and remember the last press across tests.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { followDoubleClicks } from './doubleClick'

/**
 * `vi.mock` is moved above the imports, so its factory can only use a value that is hoisted as
 * well.
 */
const writes = vi.hoisted(() => ({ sent: 0 }))
vi.mock('@/core/requests/http', () => ({ writeCount: () => writes.sent }))

let start = 0
beforeAll(followDoubleClicks)
beforeEach(() => {
  // Moves each test 10 seconds on, so its first press is never taken for the second of the test
  // before.
  start += 10_000
  document.body.innerHTML = '<button id="plus"><i></i></button><button id="other"></button>'
  // Every point answers with the icon inside "plus", whatever the coordinates. `cover` puts
  // "other" there instead.
  document.elementFromPoint = () => document.querySelector('#plus i')
})

interface Case {
  what: string
  /** What the first press does. */
  first?: () => void
  /** The button under the later presses. */
  second?: 'plus' | 'other'
  /** Milliseconds from the first press. */
  times?: number[]
  /**
   * Left out, the presses come from a mouse.
   */
  by?: 'finger' | 'key'
  heard: string[]
}

// A third press at 240 ms is still measured from the first, because a dropped press doesn't
// replace it. At 350 ms the limit of 300 is passed and a new press begins.
it.each<Case>([
  { what: 'a stepper counts both', heard: ['plus', 'plus'] },
  { what: 'after a write the second does nothing', first: write, heard: ['plus'] },
  { what: 'nor does a third', first: write, times: [0, 120, 240], heard: ['plus'] },
  { what: 'what came under the pointer is spared', first: cover, second: 'other', heard: ['plus'] },
  { what: 'the button beside it is another press', first: write, second: 'other', heard: ['plus', 'other'] },
  { what: 'two slow presses are two writes', first: write, times: [0, 350], heard: ['plus', 'plus'] },
  { what: 'two taps at one place are a double click', first: write, by: 'finger', heard: ['plus'] },
  { what: 'the keyboard presses as often as it likes', first: write, by: 'key', heard: ['plus', 'plus'] },
])('$what', ({ first, second = 'plus', times = [0, 200], by, heard }) => {
  const pressed: string[] = []
  for (const button of document.querySelectorAll('button'))
    button.onclick = () => {
      pressed.push(button.id)
      if (pressed.length === 1) first?.()
    }

  times.forEach((time, index) => {
    // A mouse counts its clicks as 1, 2, 3. The touch clicks all say 1, so their equal place must
    // give them away, and a key's click says 0.
    const click = { detail: index + 1, pointerType: 'mouse' }
    const clicks = { finger: { detail: 1, pointerType: 'touch' }, key: { detail: 0 } }
    press(index ? second : 'plus', time, by ? clicks[by] : click)
  })
  expect(pressed).toEqual(heard)
})

it.each([
  ['opens what lay there before', () => {}, 1],
  ['opens nothing that came under the pointer', cover, 0],
])('a double click %s', (_, meanwhile, times) => {
  const open = vi.fn()
  document.getElementById('other')!.addEventListener('dblclick', open)
  // Nothing is written here, so only what lies under the pointer decides. If "other" has come
  // there, the second press is marked as repeated and the `dblclick` after it is stopped.
  press('plus', 0)
  meanwhile()
  press('other', 200, { detail: 2 })
  document.getElementById('other')!.dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))
  expect(open).toHaveBeenCalledTimes(times)
})

function write() {
  writes.sent += 1
}

function cover() {
  document.elementFromPoint = () => document.getElementById('other')
}

function press(id: string, time: number, click: PointerEventInit = { detail: 1 }) {
  const event = new PointerEvent('click', { bubbles: true, cancelable: true, ...click })
  // An event's `timeStamp` is read-only and can't be set through the constructor, so the instance
  // gets a property of its own.
  Object.defineProperty(event, 'timeStamp', { value: start + time })
  document.getElementById(id)!.dispatchEvent(event)
}
