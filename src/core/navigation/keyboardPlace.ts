import { watch } from 'vue'
import { offerToTypeOver } from '@/core/app/typeOver'
import { ToastService } from '@/core/messages/toasts'
import { isTextField, typeCharacters, type TextField } from '@/core/scanner/typedKeys'
import { isHeld, takeTyped } from './waiting/holding'

/** Where the keyboard was when the client was last held, and where it shall go once nothing is held any more. */
let focused: Element | null = null
let textThen: string | undefined
let wanted: HTMLElement | null = null
let wantedWith: FocusOptions | undefined

/** Puts the keyboard into a place, to be typed over: at once, or as soon as the work that asks for it has ended. */
export function takeFocus(place: HTMLElement | null | undefined, options?: FocusOptions): void {
  place?.focus(options)
  offerToTypeOver(place)
  if (isHeld.value && place) [wanted, wantedWith] = [place, options]
}

/** Where the keyboard is, or will be again. */
export function focusedPlace(): Element | null {
  const active = document.activeElement === document.body ? focused : document.activeElement
  const place = wanted ?? active
  return place?.isConnected ? place : null
}

/** A dialog has the keyboard now, not what opened it. */
export function forgetPlace(): void {
  focused = wanted = null
}

// A held page takes no key and no press, and loses the keyboard by that.
watch(
  isHeld,
  (isHeldNow) => {
    if (isHeldNow) {
      focused = focusedPlace()
      textThen = (focused as TextField | null)?.value
    }
    for (const part of document.querySelectorAll('#app, .v-overlay-container')) part.toggleAttribute('inert', isHeldNow)
  },
  { flush: 'sync' },
)
watch(isHeld, (isHeldNow) => isHeldNow || goOn(), { flush: 'post' })

/** All at once: a key that is pressed in between would land before those that were typed earlier. */
function goOn(): void {
  giveFocusBack()
  // What was sent is typed over too, such as a refused password.
  offerToTypeOver(document.activeElement)
  const { keys, isOneText } = takeTyped()
  const place = document.activeElement!
  if (isOneText && isTextField(place) && !isSameEntry(place)) typeCharacters(keys)
  // The notice doesn't repeat the text, since it may be a password.
  else if (keys.some(({ key }) => key.trim().length === 1))
    ToastService.warning('What you typed meanwhile was not taken.')
}

// Vuetify gives the keyboard back from a menu that closes, but not to its button in a dialog.
document.addEventListener('focusout', ({ target, relatedTarget }) => {
  const menu = (target as Element).closest('[inert]')?.closest('.v-menu')
  const button = menu && document.querySelector<HTMLElement>(`.v-overlay__content button[aria-controls="${menu.id}"]`)
  if (!relatedTarget) button?.focus({ preventScroll: true })
})

function giveFocusBack(): void {
  const isAdrift = document.activeElement === document.body
  const place = focusedPlace() as HTMLElement | null
  // While a stylesheet is on its way, WebKit takes the page for inert until somebody reads its layout.
  place?.getClientRects()
  if (wanted || isAdrift) place?.focus(wanted ? wantedWith : { preventScroll: true })
  wanted = null
}

/** The entry that was sent, or refused, still stands in the field: what was typed after it isn't meant for it. */
const isSameEntry = (field: TextField) => field === focused && field.value && field.value === textThen
