import { ask } from '@/core/dialogs/questions'
import { currentHost } from '@/core/hosts/host'
import type { Address } from '@/core/requests/http'
import { isReplaced } from '@/core/storage/tabSession'
import { openUrl } from './links'

/**
 * Opens a document of a service in a window of its own. Browsers refuse a window that opens long after the press, as it
 * does after a request; a dialog then offers the document. So it does while another tab has changed the session.
 *
 *     openDocument(printing`creditor/${await storeDB()}/printGrv/${number}`)
 */
export function openDocument(address: Address): void {
  if (isReplaced()) return void offer(address)
  // The phone wrapper and the desktop shell refuse nothing, and answer no window either.
  if (currentHost() !== 'browser') return openUrl(address)
  // With "noopener" a browser doesn't say whether the window opened, so the tie is cut by hand.
  const opened = window.open(address, '_blank')
  if (opened) Reflect.set(opened, 'opener', null)
  else void offer(address)
}

async function offer(address: Address): Promise<void> {
  const { confirmed } = await ask({
    title: 'Your document is ready',
    text: 'It could not open by itself.',
    icon: 'info',
    confirm: 'Open Document',
    cancel: 'Close',
    closable: false,
    outlivesScreen: true,
  })
  if (confirmed) openUrl(address)
}
