/**
 * Names and notes are trimmed while they are typed, and a field that is drawn anew shows what is kept of them. Whoever has
 * typed "New " by then and goes on with "year" finds the blank in its place again.
 */
export function followBlanks(): void {
  document.addEventListener('input', note, { capture: true })
  document.addEventListener('keydown', giveBack, { capture: true })
  document.addEventListener('focusout', forget, { capture: true })
}

/** What was typed last, if a blank ends it and its field has the keyboard still. */
let typed: { field: HTMLInputElement; text: string } | undefined

function note({ target }: Event): void {
  const field = target as HTMLInputElement
  typed = /\S\s+$/.test(field.value) ? { field, text: field.value } : undefined
}

function giveBack(): void {
  if (!typed) return
  const { field, text } = typed
  const isBehindIt = field.selectionStart === field.value.length
  if (isBehindIt && field.value !== text && field.value === text.trim()) field.value = text
}

function forget(): void {
  typed = undefined
}
