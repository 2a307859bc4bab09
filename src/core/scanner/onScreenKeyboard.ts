import { offerToTypeOver } from '@/core/app/typeOver'
import { isTypingQueued, queueKey } from './turns'
import { isTextField, isWriting, type TextField } from './typedKeys'

/**
 * A keyboard on the screen tells no keys, only the text that it writes into the field that has the focus. While a code is looked
 * up, that is still the search, and the text is the count of what was scanned. So it is kept from there, and waits for its turn
 * like the keys of any other keyboard.
 */
export function followOnScreenKeyboard(): void {
  const first = { capture: true }
  window.addEventListener('beforeinput', keepText, first)
  window.addEventListener('compositionstart', beginWord, first)
  window.addEventListener('compositionupdate', ({ data }) => word && (word.text = data), first)
  window.addEventListener('input', hideWord, first)
  // As the focus goes to the item's field, the browser ends the word without telling. A press counts what was typed before it.
  for (const end of ['compositionend', 'focusout', 'pointerdown']) window.addEventListener(end, endWord, first)
}

/** What the keyboard may still complete. No event keeps that from the field, so it is taken back from there as it ends. */
let word: { field: TextField; before: string; after: string; text: string } | undefined

function keepText(event: InputEvent): void {
  if (!isTypingQueued() || isWriting() || !event.cancelable) return
  const { inputType, data } = event
  if (inputType === 'insertText') queueText(data ?? '')
  else if (inputType === 'deleteContentBackward') queueText(['Backspace'])
  else return
  event.preventDefault()
  event.stopImmediatePropagation()
}

function beginWord({ target }: Event): void {
  // So does a field that is drawn anew.
  endWord()
  if (!isTypingQueued() || !(target instanceof Element) || !isTextField(target)) return
  word = { field: target, before: target.value, after: target.value, text: '' }
}

/** The screen doesn't hear of it, or it would search for the count. */
function hideWord(event: Event): void {
  if (!word || event.target !== word.field) return
  // What was typed before it lands in its place.
  if (isWriting()) return endWord()
  word.after = word.field.value
  event.stopImmediatePropagation()
}

function endWord(): void {
  if (!word) return
  const { field, before, after, text } = word
  word = undefined
  if (field.value === after) {
    field.value = before
    offerToTypeOver(field)
  }
  queueText(text)
}

function queueText(text: Iterable<string>): void {
  for (const key of text) queueKey(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }))
}
