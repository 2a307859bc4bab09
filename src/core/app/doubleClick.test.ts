import { beforeAll, expect, it, vi } from 'vitest'
import { followDoubleClicks } from './doubleClick'

const writes = vi.hoisted(() => ({ sent: 0 }))
vi.mock('@/core/requests/http', () => ({ writeCount: () => writes.sent }))

beforeAll(followDoubleClicks)

interface Case {
  what: string
  /** What the first press does. */
  first?: () => void
  /** The button under the second press. */
  second?: 'plus' | 'other'
  clicks?: Partial<PointerEvent>[]
  heard: string[]
}

it.each<Case>([
  { what: 'a stepper counts both', heard: ['plus', 'plus'] },
  { what: 'after a write the second does nothing', first: write, heard: ['plus'] },
  { what: 'nor does a third', first: write, clicks: mouse(1, 2, 3), heard: ['plus'] },
  { what: 'what came under the pointer is spared', first: cover, second: 'other', heard: ['plus'] },
  { what: 'the button beside it is another press', first: write, second: 'other', heard: ['plus', 'other'] },
  { what: 'two presses are two writes', first: write, clicks: mouse(1, 1), heard: ['plus', 'plus'] },
  { what: 'the keyboard presses as often as it likes', first: write, clicks: [{}, {}], heard: ['plus', 'plus'] },
  { what: 'two taps at one place are a double click', first: write, clicks: taps(1000, 1200), heard: ['plus'] },
  { what: 'two slow taps are two presses', first: write, clicks: taps(5000, 5900), heard: ['plus', 'plus'] },
])('$what', ({ first, second = 'plus', clicks = mouse(1, 2), heard }) => {
  document.body.innerHTML = '<button id="plus"><i></i></button><button id="other"></button>'
  document.elementFromPoint = () => document.querySelector('#plus i')
  const pressed: string[] = []
  for (const button of document.querySelectorAll('button'))
    button.onclick = () => {
      pressed.push(button.id)
      if (pressed.length === 1) first?.()
    }

  clicks.forEach((click, index) => press(index ? second : 'plus', click))
  expect(pressed).toEqual(heard)
})

it.each([
  ['opens what lay there before', () => {}, 1],
  ['opens nothing that came under the pointer', cover, 0],
])('a double click %s', (_, meanwhile, times) => {
  document.body.innerHTML = '<button id="plus"></button><button id="other"></button>'
  document.elementFromPoint = () => document.getElementById('plus')
  const row = document.getElementById('other')!
  const open = vi.fn()
  row.addEventListener('dblclick', open)
  const [first, second] = mouse(1, 2)
  press('plus', first!)
  meanwhile()
  press('other', second!)
  row.dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))
  expect(open).toHaveBeenCalledTimes(times)
})

function write() {
  writes.sent += 1
}

function cover() {
  document.elementFromPoint = () => document.getElementById('other')
}

function mouse(...counts: number[]): Partial<PointerEvent>[] {
  return counts.map((detail) => ({ detail, pointerType: 'mouse' }))
}

function taps(...times: number[]): Partial<PointerEvent>[] {
  return times.map((timeStamp) => ({ detail: 1, pointerType: 'touch', timeStamp }))
}

function press(id: string, { timeStamp = 0, ...click }: Partial<PointerEvent>) {
  const event = new PointerEvent('click', { bubbles: true, cancelable: true, ...click })
  Object.defineProperty(event, 'timeStamp', { value: timeStamp })
  document.getElementById(id)!.dispatchEvent(event)
}
