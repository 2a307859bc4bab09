import { showWarning } from '@/core/messages/messages'
import { settings, type Settings } from '@/core/requests/settings'
import { openOrOffer } from '../documents'
import { openUrl } from './links'

/** Places outside the client that a deployment may leave unset, and what the user calls them. */
const places = {
  analyticsPlatformBaseUrl: 'the reports platform',
  legacyReportsBaseUrl: 'the legacy reports',
  paymentSiteAddress: 'the payment site',
  posWebAddress: 'the web till',
  quoteEditorUrl: 'the quote editor',
  slaDocumentAddress: 'the service level agreement',
  supportEmail: 'support by e-mail',
  supportWhatsApp: 'support by WhatsApp',
  vatCodesGuideAddress: 'the guide to the VAT codes',
  walletWebAddress: 'the petty-cash wallet',
} satisfies Partial<Record<keyof Settings, string>>

type Place = keyof typeof places

/** Opens the page that a setting names, or says that it is not set up: `openConfiguredPage('walletWebAddress')`. */
export function openConfiguredPage(place: Place, { query, target }: { query?: string; target?: '_self' } = {}): void {
  if (!requireConfigured(place)) return
  const address = query ? `${settings[place]}?${query}` : settings[place]
  if (target) openUrl(address, target)
  else openOrOffer(address, { title: `Ready to open ${places[place]}`, confirm: 'Open' })
}

/** False, with a word to the user, when the deployment has left the setting empty. */
export function requireConfigured(place: Place): boolean {
  if (settings[place].trim()) return true
  showWarning(`The address of ${places[place]} is not set up. Please ask whoever runs this site to add it.`)
  return false
}
