/*
 * Lets the user choose a channel and opens a prepared message there. The address of a channel is
 * required only once that channel is chosen, so a missing one doesn't disturb the other.
 */
import { requireConfigured } from '@/core/navigation/links/configuredPages'
import { openUrl } from '@/core/navigation/links/links'
import { openInOtherApp } from '@/core/navigation/unsaved'
import { ask } from '@/core/dialogs/questions'
import { settings } from '@/core/requests/settings'

interface SupportTexts {
  subject?: string
  /** What the WhatsApp message begins with. */
  greeting?: string
}

/** "How would you like to contact support?": by mail or by WhatsApp. */
export async function contactSupport({
  subject = 'Support Request - Zoduzo DevaVureze',
  greeting = 'Hello, I need support with the Zoduzo DevaVureze system.',
}: SupportTexts = {}): Promise<void> {
  // WhatsApp sits on the cancel button, so "cancel" is a choice here and not a refusal. Any other
  // answer opens nothing.
  const { by } = await ask({
    title: 'Contact Support',
    text: 'How would you like to contact support?',
    icon: 'question',
    confirm: 'Email',
    cancel: 'WhatsApp',
    closeButton: true,
  })
  // Encoding turns the line breaks into `%0A`, which keeps the whole text inside one parameter of
  // the address.
  const body = 'Hello Support Team,\n\nI need assistance with:\n\nPlease describe your issue here.\n\nThank you!'
  if (by === 'confirm' && requireConfigured('supportEmail')) {
    openInOtherApp(
      `mailto:${settings.supportEmail}?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body)}`,
    )
  }
  if (by === 'cancel' && requireConfigured('supportWhatsApp'))
    openUrl(`https://wa.me/${settings.supportWhatsApp}?text=${encodeURIComponent(greeting)}`)
}
