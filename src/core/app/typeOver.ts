/**
 * What a field holds is selected when it gets the keyboard, so that people type over it: by Tab, by a press, by a dialog
 * that opens. A press selects it too, also after something was typed, and only a further one places the cursor. This goes for
 * amounts, choices, searches, passwords, telephone numbers, email addresses, and fields that take codes, which say
 * `data-code`. So does the name in a kept dialog for something new, where the last one's may still stand. Any other name or
 * note keeps the browser's way, since people add to it.
 */
export function followTypingOver(): void {
  document.addEventListener('focusin', enter, { capture: true })
  document.addEventListener('focusout', leave, { capture: true })
  document.addEventListener('mousedown', press, { capture: true })
  document.addEventListener('keydown', catchUp, { capture: true })
  document.addEventListener('input', note, { capture: true })
  // Enter ends an entry, also one that is refused.
  document.addEventListener('keydown', ({ key }) => key === 'Enter' && offerToTypeOver(document.activeElement))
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
  // On an iPhone `select` only places the cursor at the end. Fields of these types know nothing else.
  if (input?.type === 'number' || input?.type === 'email') input.select()
  else input?.setSelectionRange(0, input.value.length)
  if (input && input === entered?.input) entered = { input, selected: input.value }
}

/** Whether the field has the keyboard, and nobody has typed there yet. */
export const isTypedOver = (field: Element) => field === entered?.input && entered.selected !== undefined

const typedOver = [
  'input:is([inputmode=decimal], [type=number])',
  'input[type=search]',
  '[role=search] input:is([type=text], :not([type]))',
  'input[type=password]',
  'input:is([type=tel], [type=email], [inputmode=email])',
  // A password that is shown is a text.
  'input[autocomplete$=password]',
  'input[autocomplete=one-time-code]',
  'input[role=combobox]:not([inputmode=none])',
  '[data-code] input:is([type=text], :not([type]))',
].join()

/** The field that has the keyboard, what was selected there until somebody types, and whether a press has selected it. */
let entered: { input: HTMLInputElement; selected?: string; isPressed?: true } | undefined

function enter({ target }: FocusEvent): void {
  entered = undefined
  offerToTypeOver(target)
}

function leave(): void {
  entered = undefined
}

function press(event: MouseEvent): void {
  const input = typedOverAt(event.target)
  const placesCursor = input && input === entered?.input && entered.isPressed && input.value === entered.selected
  if (!input || event.button !== 0 || placesCursor) return
  event.preventDefault()
  // Where the pointer hasn't moved since it placed a cursor, letting go would place it there again.
  document.addEventListener('mouseup', (end) => end.preventDefault(), { capture: true, once: true })
  input.focus()
  selectText(input)
  entered = { input, selected: input.value, isPressed: true }
}

/** A figure may arrive after the keyboard did. */
function catchUp(): void {
  if (entered?.selected !== undefined && entered.input.value !== entered.selected) selectText(entered.input)
}

function note({ target }: Event): void {
  if (entered && target === entered.input) entered.selected = undefined
}

function typedOverAt(target: EventTarget | null | undefined): HTMLInputElement | undefined {
  const isField = target instanceof HTMLInputElement && target.matches(typedOver) && !target.readOnly
  return isField ? target : undefined
}
