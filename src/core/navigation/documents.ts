import { ask } from '@/core/dialogs/questions'
import { currentHost } from '@/core/hosts/host'
import type { Address } from '@/core/requests/http'
import { isReplaced } from '@/core/storage/tabSession'
import { openable, openUrl } from './links/links'

/**
 * Opens a document of a service in a window of its own.
 *
 *     openDocument(printing`creditor/${await storeDB()}/printGrv/${number}`)
 */
export function openDocument(address: Address): void {
  openOrOffer(address, { title: 'Your document is ready', confirm: 'Open Document' })
}

/**
 * Browsers refuse a window that opens long after the press, as it does after a request; a dialog then offers the page. So
 * it does while another tab has changed the session.
 */
export function openOrOffer(url: string, words: { title: string; confirm: string }): void {
  const address = openable(url)
  if (!address) return
  if (isReplaced()) return void offer(address, words)
  // The phone wrapper and the desktop shell refuse nothing, and answer no window either.
  if (currentHost() !== 'browser') return openUrl(address)
  // With "noopener" a browser doesn't say whether the window opened, so the tie is cut by hand.
  const opened = window.open(address, '_blank')
  if (opened) Reflect.set(opened, 'opener', null)
  else void offer(address, words)
}

async function offer(address: string, words: { title: string; confirm: string }): Promise<void> {
  const { confirmed } = await ask({
    ...words,
    text: 'It could not open by itself.',
    icon: 'info',
    cancel: 'Close',
    closable: false,
    outlivesScreen: true,
  })
  if (confirmed) openUrl(address)
}
