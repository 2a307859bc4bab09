/*
 * Mounts the announcements host in its `top` mode with records that went through the real
 * `normalizeAnnouncement`, and checks rotation, buttons and ticker speed in the drawn markup.
 * Timers are faked around each test, so the seconds between two announcements pass without
 * waiting.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { mount } from '@vue/test-utils'
import { createWidgets } from '@/core/app/vuetify'
import { normalizeAnnouncement } from './announcementRecord'
import AppAnnouncementsHost from './AppAnnouncementsHost.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * Ids count from 1 in the order given, unless a record brings its own. `shown` reads the one
 * button of the pile that isn't waiting.
 */
function strip(...list: object[]) {
  const announcements = list.map((one, id) => normalizeAnnouncement({ id: id + 1, ...one }))
  const host = mount(AppAnnouncementsHost, {
    props: { announcements, mode: 'top' },
    global: { plugins: [createWidgets()] },
  })
  return { host, shown: () => host.find('.pile button:not(.waiting)').text() }
}

it('takes announcements in turn, the most urgent first, and leaves dialogs out', async () => {
  const { host, shown } = strip(
    { title: 'Later' },
    { title: 'First', priority: 1 },
    { title: 'Dialog', display_type: 'modal' },
    { title: 'Last' },
  )
  const seen = [shown()]
  for (let turn = 0; turn < 3; turn += 1) {
    // The async variant also lets pending promises run, so Vue has redrawn before the text is
    // read.
    await vi.advanceTimersByTimeAsync(5000)
    seen.push(shown())
  }
  expect(seen).toEqual(['First', 'Later', 'Last', 'First'])

  // The dots follow the order of the turns, so the third one is "Last".
  await host.findAll('.dots button')[2]!.trigger('click')
  expect(shown()).toBe('Last')
  // The props keep the order in which they were passed, so the slice leaves "Later". The position
  // reached before, the third, no longer exists then.
  await host.setProps({ announcements: host.props('announcements')!.slice(0, 1) })
  expect(shown()).toBe('Later')
  expect(host.find('.dots').exists()).toBe(false)
})

it('closes what may be closed and says what was pressed', async () => {
  const { host } = strip({ title: 'Terms', link: '/stock' })
  for (const button of host.findAll('.v-btn')) await button.trigger('click')
  expect(host.emitted('click')).toHaveLength(1)
  expect(host.emitted('dismiss')).toHaveLength(1)

  // Without a link there is nothing to follow, and without `dismissible` nothing to close, so no
  // button remains.
  await host.setProps({ announcements: [normalizeAnnouncement({ id: 1, message: 'Stays', dismissible: false })] })
  expect(host.findAll('.v-btn')).toHaveLength(0)
})

it.each([
  [25, '25s'],
  ['fast', '10s'],
  ['25', '18s'],
])('a message with speed %s passes in %s', (scroll_speed, duration) => {
  const { host } = strip({ message: 'Sunday', display_type: 'ticker', scroll_speed })
  expect(host.find('.scrolling').attributes('style')).toContain(duration)
})
