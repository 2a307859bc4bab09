import { showWarning } from '@/core/messages/messages'

/**
 * A press elsewhere drops what was typed into a field of choices, and puts the last choice back. Where the same press sends
 * the form, nobody has seen that: "Bank" typed over "Main Safe" would pay from the safe, and a store that was typed but not
 * chosen would send to all of them. So that press is refused. The next one finds the field as it is sent.
 */
export function refuseTypedChoices(): void {
  document.addEventListener('mousedown', followPress)
}

function followPress({ target }: MouseEvent): void {
  const input = document.activeElement as HTMLInputElement
  const field = input.closest('.v-autocomplete')
  const pressed = target as Element
  if (!field || field.contains(pressed) || pressed.closest('.v-autocomplete__content')) return
  const typed = input.value
  document.addEventListener('click', () => input.value !== typed && refuseOnce(input, typed), {
    capture: true,
    once: true,
  })
}

function refuseOnce(input: HTMLInputElement, typed: string): void {
  const problem = `"${typed}" was not chosen from the list, so nothing was sent. Please check the field.`
  input.setCustomValidity(problem)
  const tell = (invalid: Event) => {
    // The browser would put the keyboard into the field while its list still closes, and the list wouldn't open again.
    invalid.preventDefault()
    showWarning(problem)
  }
  input.addEventListener('invalid', tell, { once: true })
  const forgive = () => {
    input.setCustomValidity('')
    input.removeEventListener('invalid', tell)
  }
  for (const next of ['mousedown', 'keydown']) document.addEventListener(next, forgive, { capture: true, once: true })
}
