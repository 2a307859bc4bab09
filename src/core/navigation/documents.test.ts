/*
 * Replaces the browser's window opening to play both outcomes, a window that opens and one that is
 * refused. After a refusal the page must be offered in a dialog, whose confirmation opens it
 * again.
 */
import { expect, it, vi } from 'vitest'
import { confirmDialog } from '@/testing/dialogs'
import { isAsking } from '@/core/dialogs/questions'
import { printing } from '@/core/requests/http'
import { settings } from '@/core/requests/settings'
import { openConfiguredPage } from './links/configuredPages'
import { openDocument } from './documents'

const voucher = printing`voucher/7`

it('opens a document without a tie to the page', () => {
  const opened = { opener: window } as Window
  vi.spyOn(window, 'open').mockReturnValue(opened)
  openDocument(voucher)
  expect([opened.opener, isAsking.value]).toEqual([null, false])
})

it('offers a document whose window was refused', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  openDocument(voucher)
  await confirmDialog('Your document is ready')
  // The first attempt passes no "noopener", so matching the last call proves the one made after
  // confirming.
  await vi.waitFor(() => expect(open).toHaveBeenLastCalledWith(voucher, '_blank', 'noopener'))
})

it('offers a page outside the client too, when the browser refused its window', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  // The setting has no scheme; the expected address shows https added before it and the query
  // after a question mark.
  settings.quoteEditorUrl = 'quotes.shop.example'
  openConfiguredPage('quoteEditorUrl', { query: 'quoteData=e30' })
  await confirmDialog('Ready to open the quote editor')
  const address = 'https://quotes.shop.example?quoteData=e30'
  await vi.waitFor(() => expect(open).toHaveBeenLastCalledWith(address, '_blank', 'noopener'))
})
