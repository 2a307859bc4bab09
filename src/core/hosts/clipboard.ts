/**
 * Copies a text and says which way it took: the clipboard, or a selected text field where the clipboard refuses or is
 * missing (as on pages that aren't served securely). Fails when neither worked.
 */
export async function copyText(text: string): Promise<'clipboard' | 'field'> {
  try {
    await navigator.clipboard.writeText(text)
    return 'clipboard'
  } catch {
    if (!copyThroughField(text))
      throw new Error("The browser didn't allow copying. Select the text and copy it by hand.")
    return 'field'
  }
}

function copyThroughField(text: string): boolean {
  const focused = document.activeElement
  const field = Object.assign(document.createElement('textarea'), { value: text, className: 'visually-hidden' })
  // An open dialog takes the focus back from a field that lies outside it.
  const parent = focused?.closest('.v-overlay__content') ?? document.body
  parent.append(field)
  try {
    field.select()
    return document.execCommand('copy')
  } finally {
    field.remove()
    if (focused instanceof HTMLElement) focused.focus()
  }
}
