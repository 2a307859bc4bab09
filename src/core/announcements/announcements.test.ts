/*
 * Checks how raw records are read and sorted, and then how the shared list behaves against a
 * simulated service. The second group goes through the real handlers, storage and requests;
 * `controls` only decides what the service answers. The list and the remembered ids belong to the
 * imported module and outlive a single test, so these tests fetch before they look at what is
 * visible.
 */
import { describe, expect, it, vi } from 'vitest'
import { useDemo } from '@/testing/demo'
import { byPriority, normalizeAnnouncement } from './announcementRecord'
import {
  fetchAnnouncements,
  handleAnnouncementAcknowledge,
  handleAnnouncementClick,
  handleAnnouncementDismiss,
  visibleAnnouncements,
} from './announcements'
import { announcementsService } from './announcementsService'

describe('a record of the service', () => {
  // " Modal-Center " is trimmed and lowercased first, and since it contains "modal" it also
  // decides the display type. A priority of 0 counts as none and becomes 999, and an empty `link`
  // gives way to `cta_url`.
  it.each([
    [{ placement: ' Modal-Center ' }, { displayType: 'modal', placement: 'modal-center' }],
    [
      {},
      {
        displayType: 'banner',
        placement: 'top',
        type: 'info',
        linkType: 'external',
        priority: 999,
        dismissible: true,
        autoScroll: false,
      },
    ],
    [{ style: 'Modal' }, { displayType: 'modal', placement: 'center' }],
    [{ display_type: 'ticker' }, { autoScroll: true }],
    [
      { priority: 0, dismissible: 'no', cta_url: '/stock', link: '' },
      { priority: 999, dismissible: false, link: '/stock' },
    ],
    [
      { dismissible: 'perhaps', requiresAcknowledgement: 'Yes' },
      { dismissible: true, requiresAcknowledgement: true },
    ],
  ])('%o is read as %o', (sent, expected) => {
    // Only the fields named in the expectation are compared.
    expect(normalizeAnnouncement(sent)).toMatchObject(expected)
  })

  it('comes by priority, the newer first', () => {
    // "late" has no priority and gets 999. The other two tie at 1, so their dates decide and
    // February comes before January.
    const sent = [
      { id: 'late' },
      { id: 'old', priority: 1, created_at: '2026-01-01' },
      { id: 'new', priority: 1, created_at: '2026-02-01' },
    ]
    expect(
      sent
        .map(normalizeAnnouncement)
        .toSorted(byPriority)
        .map(({ id }) => id),
    ).toEqual(['new', 'old', 'late'])
  })
})

describe('the announcements of a visit', () => {
  const { controls, world } = useDemo()
  const answer = (...list: object[]) => controls.behave({ path: 'announcements/visible', reply: list })
  const shown = () => visibleAnnouncements.value.map(({ id }) => id)

  it('tells the service who asks', async () => {
    // The business type is expected from the registration details, which are requested only if the
    // store's record names none.
    controls.behave({ path: 'getRegistrationDetails', reply: { businessType: 'grocery' } })
    const { mainCustomerID, id } = world.storeInfos[0]!
    expect(await announcementsService.resolveContext()).toEqual({
      app_name: 'tessora-core',
      business_type: 'grocery',
      customer_id: mainCustomerID,
      store_id: id,
      user_id: '102',
    })
  })

  it('what was closed stays closed on this device, also when the service never heard of it', async () => {
    // The third record gets the id null and is never shown, since it couldn't be remembered as
    // closed.
    answer({ id: 7 }, { id: 8 }, { title: 'without an id' })
    await fetchAnnouncements()
    expect(shown()).toEqual([7, 8])

    // The 500 is caught while the service is told, so the dismissal below still resolves.
    controls.behave({ path: '/7/dismiss', status: 500 })
    await handleAnnouncementDismiss(visibleAnnouncements.value[0]!)
    // Fetching reads the remembered ids from storage again, so this shows that 7 was written there
    // and not just held in memory.
    await fetchAnnouncements()
    expect(shown()).toEqual([8])
  })

  it.each([
    ['tessora.example/prices', ['https://tessora.example/prices']],
    ['tel:+260977123456', ['tel:+260977123456']],
    ['tessoracore://open?session=1', []],
    ['javascript:alert(1)', []],
  ])('the link %s leads to %j', (link, followed) => {
    const open = vi.spyOn(window, 'open').mockReturnValue(null)
    handleAnnouncementClick(normalizeAnnouncement({ id: 1, link }))
    // Only the address is compared, not the other arguments of `window.open`. An empty list means
    // that nothing was opened.
    expect(open.mock.calls.map(([address]) => address)).toEqual(followed)
  })

  it('an acknowledged one that must stay is not counted as dismissed', async () => {
    answer({ id: 9, requires_acknowledgement: true, dismissible: false })
    // This also replaces the ids that an earlier test left in memory with those in storage.
    await fetchAnnouncements()
    await handleAnnouncementAcknowledge(visibleAnnouncements.value[0]!)
    expect(shown()).toEqual([])
    // With `dismissible` false only the acknowledgement is written, and that alone hides the
    // record because it requires one.
    expect(localStorage.getItem('qorvAnnouncementsDismissals')).toBeNull()
    expect(controls.requests('9/acknowledge')).toHaveLength(1)
  })

  it('a failing service leaves none', async () => {
    controls.behave({ path: 'announcements/visible', status: 500 })
    await fetchAnnouncements()
    expect(shown()).toEqual([])
  })
})
