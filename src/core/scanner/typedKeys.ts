import { nextStop } from '@/core/app/tabStops'

/**
 * Types a key that was held back: its listeners hear it, and unless one of them takes it, the browser's own part follows,
 * which no script can call up as a whole.
 */
export function typeKey(event: KeyboardEvent, place = document.activeElement as HTMLElement | null): void {
  if (!place?.dispatchEvent(new KeyboardEvent(event.type, event))) return
  // The row of a list hands the keyboard to its field, which the figure is for.
  if (!isTextField(place)) place = document.activeElement as HTMLElement
  if (event.key === 'Tab') nextStop(place, event.shiftKey)?.focus()
  else if (event.key === 'Enter') enter(place)
  else if (isTextField(place)) writeKey(place, event.key)
  else if (event.key === ' ' && place.matches('button, summary, input')) place.click()
}

/**
 * Types characters that were held back together. They land as one change: a field that took them one by one, without being
 * drawn in between, would drop the last of "12" over "12", since that is what it still believes to hold.
 */
export function typeCharacters(keys: KeyboardEvent[], left?: HTMLElement): void {
  let field: TextField | undefined
  let text = ''
  const land = () => {
    if (field && text) write(field, text)
    text = ''
  }
  for (const key of keys) {
    const place = left ?? (document.activeElement as HTMLElement | null)
    if (place !== field) land()
    if (!place || !isTextField(place)) {
      typeKey(key, place)
      continue
    }
    field = place
    if (place.dispatchEvent(new KeyboardEvent(key.type, key))) text += key.key
  }
  land()
}

/**
 * Puts a code in place of what a field holds, and presses Enter there. That starts a search, or ends a form that asks for
 * nothing else. Any other form has more to fill in before somebody sends it. False where the field can't be written in.
 */
export function enterCode(field: HTMLInputElement, code: string): boolean {
  if (field.readOnly || field.disabled) return false
  field.focus()
  field.select()
  write(field, code)
  const enterKey = { key: 'Enter', code: 'Enter', keyCode: 13, bubbles: true, cancelable: true }
  const isTaken = !field.dispatchEvent(new KeyboardEvent('keydown', enterKey))
  const others = [...(field.form?.elements ?? [])].filter((element) => element !== field && isEntry(element))
  if (!isTaken && (others.length === 0 || field.closest('[role=search]'))) enter(field)
  return true
}

export type TextField = HTMLInputElement | HTMLTextAreaElement
const isEntry = (element: Element) => element.matches('textarea, input:not([type=button], [type=submit])')
export const isTextField = (place: Element): place is TextField =>
  place.matches('textarea, input:not([type=checkbox], [type=radio], [type=file], [type=button], [type=submit])')

function writeKey(place: TextField, key: string): void {
  if (key === 'Backspace') write(place, '')
  else if (key.length === 1) write(place, key)
}

/** Some browsers tell of what is written here as if somebody typed it. */
export const isWriting = () => isInsideWrite
let isInsideWrite = false

/** In place of what is selected. Without a text it takes the last character away. */
function write(place: HTMLElement, text: string): void {
  // The one way that keeps "undo", the cursor and the field's own limits. It needs the focus.
  if (place === document.activeElement) {
    isInsideWrite = true
    document.execCommand(text ? 'insertText' : 'delete', false, text)
    isInsideWrite = false
  }
  // A date has no text to write in.
  else if (isTextField(place) && !place.readOnly && !place.disabled && place.selectionStart !== null) {
    place.setRangeText(text, place.selectionStart, place.selectionEnd ?? 0, 'end')
    place.dispatchEvent(new InputEvent('input', { bubbles: true, data: text }))
  }
}

function enter(place: HTMLElement): void {
  if (place.matches('a[href], button, summary')) return place.click()
  if (place.matches('textarea')) return write(place, '\n')
  const form = place instanceof HTMLInputElement ? place.form : null
  const submit = [...(form?.elements ?? [])].find((element) => element.matches('[type=submit]')) as HTMLButtonElement
  if (submit) submit.click()
  else form?.requestSubmit()
}
