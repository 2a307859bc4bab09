import type { ObjectDirective } from 'vue'
import { takeFocus } from '@/core/navigation/keyboardPlace'

/**
 * `v-focus` puts the keyboard into a field as soon as it is drawn; `v-focus="condition"` only then. Vuetify's own
 * `autofocus` waits 50 ms, in which a scanner types half a code, and then takes the keyboard from wherever it has gone.
 * The first field of a dialog needs neither.
 */
export const vFocus: ObjectDirective<HTMLElement, boolean | undefined> = {
  mounted(field, { value = true }) {
    if (value) takeFocus(entryIn(field))
  },
}

function entryIn(field: HTMLElement) {
  return field.querySelector<HTMLInputElement | HTMLTextAreaElement>('input:not([type=hidden]), textarea')
}

/** Gives a field back, to be typed over. */
export function retypeIn(field: { $el: HTMLElement } | null | undefined): void {
  if (field) takeFocus(entryIn(field.$el))
}

/**
 * Goes on to the first amount in a place or after it, such as the quantity of the item that was chosen there, or to a
 * choice before it that is still to be made.
 */
export function enterNextAmount(place: HTMLElement): void {
  const fields = place.parentElement!.querySelectorAll<HTMLInputElement>(
    'input[inputmode=decimal]:not([readonly]), input[role=combobox]:required',
  )
  const isAfter = (field: Node) => place.compareDocumentPosition(field) & Node.DOCUMENT_POSITION_FOLLOWING
  takeFocus([...fields].find((field) => isAfter(field) && (field.inputMode === 'decimal' || !field.value)))
}
