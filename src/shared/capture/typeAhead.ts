/**
 * What is typed while an item is still being looked up or checked belongs to the field that opens next: after its code
 * comes the quantity, after that the next code. So a quick hand needn't wait for the service. Enter is a line break.
 */

/** Adds a key, and takes it away from the field that has done its part. */
export function withKey(typed: string, event: KeyboardEvent): string {
  const key = event.key === 'Enter' ? '\n' : event.key
  if (key.length > 1 || event.ctrlKey || event.altKey || event.metaKey) return typed
  event.preventDefault()
  event.stopPropagation()
  return typed + key
}

/** Types the first line into its field. Where Enter followed, `enter` goes on with the others. */
export function typeInto(field: HTMLInputElement, typed: string, enter: (others: string) => unknown): void {
  const [text, ...others] = typed.split('\n')
  if (text) {
    field.value = text
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }
  if (others.length > 0) enter(others.join('\n'))
}
