const controls = 'a, button, input, select, textarea, label, .v-input'
const typedFields = 'input:not([type=checkbox], [type=radio], [type=hidden], [role=combobox], :disabled, [readonly])'

/**
 * A press on a field or a button in a cell is meant for that, not for its row. So is one that just misses it, or falls
 * through it because it is disabled: "-" pressed once too often takes no line away.
 */
export function isOnControl({ target }: Event): boolean {
  const place = target as Element
  return Boolean(
    place.closest(controls) ?? place.closest('[data-column]')?.querySelector('button, input, select, textarea'),
  )
}

export const isInField = ({ target }: Event) => (target as Element).matches(typedFields)

interface RowActions {
  press: () => void
  tick: () => void
  /** Shows the page after or before this one. False where there is none. */
  turnPage: (step: 1 | -1) => Promise<boolean>
}

/**
 * On a row, Up and Down walk through the rows, Enter presses it and Space ticks it. A figure goes into its field, unless it
 * has several: a price would become a cost.
 * In a cell's field, Enter goes on to the same field of the next row, and with Shift back. So do Down and Up from a figure:
 * "12", Down, "7" is no 127. The last row leads to the next page, or the next count would take the place of this one.
 */
export async function followKey(event: KeyboardEvent, { press, tick, turnPage }: RowActions) {
  const row = event.currentTarget as HTMLElement
  const list = row.closest('[data-rows]')!
  const rowsFrom = (step: 1 | -1) => {
    const rows = rowsOf(list)
    return step === 1 ? rows.slice(rows.indexOf(row) + 1) : rows.slice(0, rows.indexOf(row)).reverse()
  }
  const onRow: Partial<Record<string, () => void>> = {
    Enter: press,
    ' ': tick,
    ArrowDown: () => rowsFrom(1)[0]?.focus(),
    ArrowUp: () => rowsFrom(-1)[0]?.focus(),
  }

  if (event.target === row && onRow[event.key]) {
    event.preventDefault()
    onRow[event.key]!()
  } else if (event.target === row && isFigure(event)) {
    const [field, ...others] = row.querySelectorAll<HTMLInputElement>(typedFields)
    if (field && !others.length) enter(field)
  } else if (isInField(event) && !event.defaultPrevented) {
    const field = event.target as Element
    const step = stepFrom(field, event)
    if (!step) return
    event.preventDefault()
    const before = rowsOf(list)
    if (focusSameField(field, rowsFrom(step)) || !(await turnPage(step))) return
    // This row stays in view while it has the keyboard, and so does one with an entry that was refused.
    const others = rowsOf(list).filter((other) => !before.includes(other))
    focusSameField(field, step === 1 ? others : others.reverse())
  }
}

const rowsOf = (list: Element) => [...list.querySelectorAll<HTMLElement>('[data-row]')]

function stepFrom(field: Element, { key, shiftKey }: KeyboardEvent): 1 | -1 | undefined {
  if (key === 'Enter') return shiftKey ? -1 : 1
  // In a date they change it.
  if (field.matches('[inputmode=decimal]')) return arrows[key]
}

const arrows: Partial<Record<string, 1 | -1>> = { ArrowDown: 1, ArrowUp: -1 }

function focusSameField(field: Element, rows: HTMLElement[]): boolean {
  const column = field.closest<HTMLElement>('[data-column]')?.dataset.column
  const next = rows
    .flatMap((row) => [...row.querySelectorAll<HTMLElement>('[data-column]')])
    .find((cell) => cell.dataset.column === column && cell.querySelector(typedFields))
    ?.querySelector<HTMLInputElement>(typedFields)
  if (next) enter(next)
  return Boolean(next)
}

const isFigure = ({ key, ctrlKey, altKey, metaKey }: KeyboardEvent) =>
  /^[\d.,-]$/.test(key) && !ctrlKey && !altKey && !metaKey

function enter(field: HTMLInputElement) {
  field.focus()
  field.select()
}
