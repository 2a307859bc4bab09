/*
 * Serves a fixed list of announcements, leaving out those already closed, and acknowledges usage
 * reports without keeping them. Closing one writes its id to a table that the next request for
 * visible announcements reads.
 */
import type { Demo } from '../demo.ts'

/** What the client itself asks for: announcements, and where it reports which screens are used. */
export function appServices({ merivane, world }: Demo): void {
  // The table belongs to the store that storeOf gives without a name, so closing isn't recorded
  // per branch.
  const closed = () => world.storeOf(undefined).table<{ id: string }>('closedAnnouncements')
  merivane.post('announcements/visible', () => announcements.filter(({ id }) => !closed().find(id)))
  merivane.post('announcements/:id/click', () => ({ success: true }))
  // Both actions have the same effect: the announcement is no longer shown.
  for (const action of ['dismiss', 'acknowledge']) {
    merivane.post(`announcements/:id/${action}`, ({ params }) => {
      // Closing an announcement twice leaves a single row.
      if (!closed().find(params.id)) closed().add({ id: params.id })
      return { success: true }
    })
  }

  merivane.post('usage/record', () => ({ success: true }))
  merivane.post('usage/record/batch', ({ body }) => ({ success: true, recorded: body.length }))
}

const announcements = [
  {
    id: 1,
    title: 'Year-end stock take',
    message: 'Count before 31 December, so that the new year starts with the right quantities.',
    type: 'feature',
    priority: 1,
    display_type: 'banner',
    link: '/stock-take',
    link_type: 'route',
    cta_label: 'Open Stock Take',
    created_at: '2026-12-20 08:00:00',
  },
  {
    id: 2,
    title: 'Tax returns',
    message:
      'The revenue authority’s system is closed for maintenance on Sunday from 02:00 to 05:00; invoices are sent afterwards.',
    type: 'warning',
    priority: 2,
    display_type: 'ticker',
    dismissible: true,
    created_at: '2026-12-22 08:00:00',
  },
]
