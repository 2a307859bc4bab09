import { watch } from 'vue'
import { isHeld } from '@/core/navigation/holding'

/**
 * What a field holds is selected when it gets the keyboard, so that people type over it: by Tab, by a press, by a dialog
 * that opens. The first press after that selects it again, and only a further one places the cursor. This goes for
 * amounts, choices, searches, passwords, and fields that take codes, which say `data-code`. A name or a note keeps the
 * browser's way, since people add to it.
 */
export function followTypingOver(): void {
  document.addEventListener('focusin', enter, { capture: true })
  document.addEventListener('focusout', leave, { capture: true })
  document.addEventListener('mousedown', press, { capture: true })
  document.addEventListener('keydown', catchUp, { capture: true })
  document.addEventListener('input', note, { capture: true })
  // Where the client comes back after work, what was sent is typed over too, such as a refused password.
  watch(isHeld, (isHeldNow) => isHeldNow || offerToTypeOver(document.activeElement), { flush: 'post' })
}

/** For a field that has the keyboard already, and now shall get another text. */
export function offerToTypeOver(place: EventTarget | null | undefined): void {
  const input = typedOverAt(place)
  if (!input || input !== document.activeElement) return
  entered = { input }
  selectText(input)
}

/** Selects a text without taking the keyboard. */
export function selectText(input: HTMLInputElement | null | undefined): void {
  // On an iPhone `select` only places the cursor at the end. A field of type "number" knows nothing else.
  if (input?.type === 'number') input.select()
  else input?.setSelectionRange(0, input.value.length)
  if (input && input === entered?.input) entered = { input, selected: input.value }
}

const typedOver = [
  'input:is([inputmode=decimal], [type=number])',
  'input[type=search]',
  'input[type=password]',
  // A password that is shown is a text.
  'input[autocomplete$=password]',
  'input[autocomplete=one-time-code]',
  ':is(.v-autocomplete, .v-combobox, [data-code]) input:is([type=text], [type=tel], :not([type]))',
].join()

/**
 * The field that has the keyboard. What was `selected` there unasked is selected again by the first press; what was
 * `handled`, by a press or by typing, has the cursor placed in it.
 */
let entered: { input: HTMLInputElement; selected?: string; handled?: string } | undefined

function enter({ target }: FocusEvent): void {
  // Back from another window, or from the list of its own choices.
  if (entered && target === entered.input) return
  entered = undefined
  offerToTypeOver(target)
}

function leave({ target, relatedTarget }: FocusEvent): void {
  const staysHere = document.activeElement === target || (relatedTarget as Element | null)?.closest('.v-menu')
  if (!staysHere) entered = undefined
}

function press(event: MouseEvent): void {
  const input = typedOverAt(event.target)
  const placesCursor = input === entered?.input && input?.value === entered?.handled
  if (!input || event.button !== 0 || placesCursor) return
  event.preventDefault()
  input.focus()
  selectText(input)
  entered = { input, handled: input.value }
}

/** A figure may arrive after the keyboard did. */
function catchUp(): void {
  if (entered && entered.handled === undefined && entered.input.value !== entered.selected) selectText(entered.input)
}

function note({ target }: Event): void {
  if (entered && target === entered.input) entered = { input: entered.input, handled: entered.input.value }
}

function typedOverAt(target: EventTarget | null | undefined): HTMLInputElement | undefined {
  const isField = target instanceof HTMLInputElement && target.matches(typedOver) && !target.readOnly
  return isField ? target : undefined
}
