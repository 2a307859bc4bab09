/*
 * Holds the list of announcements for the whole client and decides which of them are visible. A
 * fetch fills the list, `visibleAnnouncements` leaves out what this device remembers as closed or
 * acknowledged, and the handlers add to that memory before they tell the service. Because the
 * remembered ids are reactive, an announcement disappears as soon as its id is added, without
 * another fetch. Failing requests end in a console warning and don't reach the caller.
 */
import { computed, reactive, ref } from 'vue'
import { stored, type StoredValue } from '@/core/storage/stored'
import { messageLink, openUrl } from '@/core/navigation/links/links'
import { showInfo } from '@/core/messages/messages'
import { followLink } from '@/core/navigation/router'
import type { AnnouncementRecord } from './announcementRecord'
import { announcementsService, type AnnouncementContext } from './announcementsService'

/**
 * The announcements of this visit: loaded once, shown by `App` and by the frames, one list for all.
 *
 *     <AppAnnouncementsHost v-bind="sharedAnnouncements" mode="top" />
 */
const announcements = ref<AnnouncementRecord[]>([])
const dismissed = idsOnDevice(stored.announcementDismissals)
const acknowledged = idsOnDevice(stored.announcementAcknowledged)
/**
 * Who asked last. Every fetch renews it, and the reports to the service reuse it.
 */
let context: AnnouncementContext | null = null

/**
 * A record without an id is left out, as nothing could be remembered about it. An acknowledgement
 * hides only a record that requires one.
 */
export const visibleAnnouncements = computed(() =>
  announcements.value.filter(
    ({ id, requiresAcknowledgement }) => id && !dismissed.has(id) && !(requiresAcknowledgement && acknowledged.has(id)),
  ),
)

/**
 * `reactive` unwraps the computed list, so `v-bind` passes a plain array, and the `on...` names
 * become listeners for the host's events.
 */
export const sharedAnnouncements = reactive({
  announcements: visibleAnnouncements,
  onClick: handleAnnouncementClick,
  onDismiss: handleAnnouncementDismiss,
  onAcknowledge: handleAnnouncementAcknowledge,
})

export async function fetchAnnouncements(): Promise<void> {
  // Both sets are read again before the list arrives, so it is filtered by what storage holds now.
  dismissed.recall()
  acknowledged.recall()
  try {
    context = await announcementsService.resolveContext()
    announcements.value = await announcementsService.fetchVisibleAnnouncements(context)
  } catch (error) {
    // An older list isn't kept after a failure: nothing is shown rather than something outdated.
    announcements.value = []
    console.warn('Announcements did not load:', String(error))
  }
}

/** Follows the link. Reading an announcement doesn't close it. */
export function handleAnnouncementClick({ id, link, linkType, message, title }: AnnouncementRecord): void {
  // Not awaited, so the link opens without waiting for the service. `tell` catches its own
  // failures.
  void tell('trackAnnouncementClick', id)
  if (!link) return
  // A "modal" link shows the message instead of leading anywhere, but still needs a `link` that
  // isn't empty to get this far.
  if (linkType === 'internal' || linkType === 'route') void followLink(link).catch(() => undefined)
  else if (linkType === 'modal') showInfo(message || title || 'Announcement')
  else openUrl(messageLink(link))
}

export async function handleAnnouncementDismiss({ id }: AnnouncementRecord): Promise<void> {
  if (!id) return
  // Comes before the request, so the announcement is gone at once and stays gone if the request
  // fails.
  dismissed.add(id)
  await tell('dismissAnnouncement', id)
}

export async function handleAnnouncementAcknowledge({ id, dismissible }: AnnouncementRecord): Promise<void> {
  if (!id) return
  acknowledged.add(id)
  if (dismissible) dismissed.add(id)
  await tell('acknowledgeAnnouncement', id)
}

/** A dismissal or acknowledgement is kept on this device even if telling the service fails. */
async function tell(
  action: 'trackAnnouncementClick' | 'dismissAnnouncement' | 'acknowledgeAnnouncement',
  id: AnnouncementRecord['id'],
): Promise<void> {
  try {
    // Resolved here only if no fetch has set it yet.
    context ??= await announcementsService.resolveContext()
    await announcementsService[action](id, context)
  } catch (error) {
    console.warn(`${action} failed:`, String(error))
  }
}

/** A set of announcement ids that the device remembers. */
function idsOnDevice(kept: StoredValue) {
  const ids = ref<Record<string, boolean>>({})
  return {
    has: (id: string | number) => ids.value[id] === true,
    recall() {
      ids.value = kept.read() ?? {}
    },
    add(id: string | number) {
      // Object keys are text, so the id 7 and the id "7" are the same entry.
      ids.value = { ...ids.value, [id]: true }
      kept.write(ids.value)
    },
  }
}
