/*
 * Loads the locale module afresh for each case and checks which language wins: a stored choice,
 * else the shell's or the browser's, with English for one that isn't offered.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'

beforeEach(() => vi.resetModules())
afterEach(() => {
  delete window.shellBridge
})

/** A page load in a browser of this language. */
async function start(browser: string) {
  // The module reads the browser's language while it loads, so this must come before the import.
  vi.spyOn(navigator, 'language', 'get').mockReturnValue(browser)
  return import('./locale')
}

// In the last row the stored `pt` beats the browser's `es`, but isn't offered, so English results.
it.each([
  ['fr-CA', null, 'fr', 'Langue'],
  ['fr-CA', 'es', 'es', 'Idioma'],
  ['de-DE', null, 'en', 'Language'],
  ['es', 'pt', 'en', 'Language'],
])('a browser in %s where %s was chosen speaks %s', async (browser, chosen, code, text) => {
  if (chosen) localStorage.setItem('user-locale', chosen)
  const { locale, translate } = await start(browser)
  await vi.waitFor(() => expect([locale.value, translate('common.language')]).toEqual([code, text]))
})

it('the desktop shell says what its system speaks, and hears of a choice', async () => {
  const send = vi.fn()
  window.shellBridge = { sendSync: () => 'fr-FR', send }
  const { locale, chooseLocale } = await start('es')
  await vi.waitFor(() => expect(locale.value).toBe('fr'))
  await chooseLocale('es')
  expect(send).toHaveBeenCalledWith('change-locale', 'es')
  expect(localStorage.getItem('user-locale')).toBe('es')
})
