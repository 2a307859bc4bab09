/** The dialog or question that lies above all others, and above the screen. */
export function topDialog(): HTMLElement | null {
  const open = [...document.querySelectorAll<HTMLElement>('dialog[open], .v-dialog.v-overlay--active')]
  const levelOf = ({ tagName, style }: HTMLElement) => (tagName === 'DIALOG' ? Infinity : Number(style.zIndex))
  return open.sort((one, other) => levelOf(one) - levelOf(other)).at(-1) ?? null
}

/**
 * What a "back" does first: dialogs, menus and lists of choices close by Escape, each by its own rules; a drawer, or a sheet
 * that is marked so, by a touch beside it. Answers whether there was one.
 */
export function closeTopOverlay(): boolean {
  const choice = document.querySelector('[role=combobox][aria-expanded=true]')
  const top = choice ?? [...document.querySelectorAll('.v-overlay--active:not(.v-tooltip, .v-snackbar)')].at(-1)
  const beside = document.querySelector<HTMLElement>('.v-navigation-drawer__scrim, [data-sheet]')
  if (top) top.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  else beside?.click()
  return Boolean(top ?? beside)
}
