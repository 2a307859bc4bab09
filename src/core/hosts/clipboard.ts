/**
 * Copies a text and says which way it took: the clipboard, or a selected text field where the clipboard refuses or is
 * missing (as on pages that aren't served securely). Fails with the text when neither worked. Browsers copy only within
 * a press: a text that has to be fetched first is handed over as the promise of it.
 */
export async function copyText(text: string | Promise<string>): Promise<'clipboard' | 'field'> {
  try {
    await (typeof text === 'string' ? navigator.clipboard.writeText(text) : writeLater(text))
    return 'clipboard'
  } catch {
    const known = await text
    if (!copyThroughField(known))
      throw new Error(`The browser didn't allow copying. Select this text and copy it by hand:\n${known}`)
    return 'field'
  }
}

function writeLater(text: Promise<string>): Promise<void> {
  const { clipboard } = navigator
  const content = text.then((known) => new Blob([known], { type: 'text/plain' }))
  // The caller learns of it from the text itself.
  content.catch(() => {})
  return clipboard.write([new ClipboardItem({ 'text/plain': content })])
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
