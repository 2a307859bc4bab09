/** Copies a text, also on pages that aren't served securely and so have no clipboard. */
export async function copyText(text: string): Promise<void> {
  if (navigator.clipboard) return navigator.clipboard.writeText(text)
  const field = Object.assign(document.createElement('textarea'), { value: text, className: 'visually-hidden' })
  document.body.append(field)
  field.select()
  document.execCommand('copy')
  field.remove()
}
