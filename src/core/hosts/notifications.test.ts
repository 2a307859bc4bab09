/*
 * Checks notificationService as a browser page and inside the desktop shell. openBrowser installs
 * a fake Notification with a chosen permission and returns the mock that records whether the user
 * was asked, while the shared mock collects the titles displayed.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { notificationService } from './notifications'

const shown = vi.fn()

function openBrowser(permission: NotificationPermission) {
  const requestPermission = vi.fn().mockResolvedValue('granted')
  // The service calls this with new, which an arrow function would not allow.
  vi.stubGlobal(
    'Notification',
    Object.assign(
      function (title: string) {
        shown(title)
      },
      { permission, requestPermission },
    ),
  )
  return requestPermission
}

afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
  shown.mockClear()
  delete window.shellBridge
})

it('asks only who has not decided, and shows nothing against their will', async () => {
  const asked = openBrowser('denied')
  await notificationService.init()
  expect(asked).not.toHaveBeenCalled()
  expect(await notificationService.show('Delivery')).toEqual({ ok: false, reason: 'denied' })
  expect(shown).not.toHaveBeenCalled()
  const askedAgain = openBrowser('default')
  await notificationService.init()
  expect(askedAgain).toHaveBeenCalledOnce()
})

it('a moment that has passed is now, one in the future waits', async () => {
  vi.useFakeTimers()
  openBrowser('granted')
  // The negative delay becomes 0 but still goes through a timer, so the title appears only once
  // the clock advances.
  expect(await notificationService.schedule({ title: 'Late', scheduleAt: '2020-01-01' })).toEqual({
    ok: true,
    emulated: true,
  })
  // A year is 31,536,000,000 ms, above the 2,147,483,647 that setTimeout accepts. Without the
  // service's cap it would fire immediately and appear beside "Late".
  await notificationService.schedule({ title: 'Next year', scheduleAt: new Date(Date.now() + 365 * 86_400_000) })
  await vi.advanceTimersByTimeAsync(1000)
  expect(shown.mock.calls).toEqual([['Late']])
})

it('the desktop shell notifies by itself', async () => {
  const notify = vi.fn()
  window.shellBridge = { notify }
  expect(await notificationService.show('Delivery', { body: 'GRV 12' })).toEqual({ ok: true, via: 'ipc' })
  expect(notify).toHaveBeenCalledWith(expect.objectContaining({ title: 'Delivery', body: 'GRV 12' }))
  expect(await notificationService.cancel(1)).toEqual({ ok: false, reason: 'unsupported' })
})
