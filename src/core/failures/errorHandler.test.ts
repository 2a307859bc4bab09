/*
 * Drives tomcatError as a user would: notices are collected from window events, and `press`
 * answers one with an event that carries its id. A call that shows a notice ends only after that
 * answer, so the tests keep its promise, press, and then await it. The lists of notices and
 * toasts, the loading state and the host flag are shared, and are put back before each test;
 * `count` runs on, so that failures stay distinct.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { useDemo } from '@/testing/demo'
import { loadingOverlay, resetLoading, showLoading } from '@/core/messages/loading'
import { toasts } from '@/core/messages/toasts'
import { tomcatError, type AnsweredError } from './errorHandler'
import { noticeActionEvent, noticeEvent, type ErrorUxNotice } from './present'

// Replaces the screenshot library, so that a ticket has a picture to upload without the page being
// drawn.
vi.mock('modern-screenshot', () => ({ domToPng: async () => 'data:image/png;base64,cGljdHVyZQ==' }))

const { controls } = useDemo()
let notices: ErrorUxNotice[] = []
let count = 0

/** Every test has failures of its own: the same one twice within seconds is shown once. */
const failure = (status: number, message = `Failure ${(count += 1)}`) => ({
  response: { status, data: { message } },
  config: { method: 'get', url: '/stock' },
})
/**
 * The message is the same each time, so the number in the path is what keeps these apart.
 */
const offline = () => ({
  code: 'ERR_NETWORK',
  message: 'Network Error',
  config: { method: 'get', url: `/stock/${(count += 1)}` },
})
/**
 * Without a notice given, the latest one is answered, looked up at the moment of the press.
 */
const press = (action: string, notice = notices.at(-1)!) =>
  window.dispatchEvent(new CustomEvent(noticeActionEvent, { detail: { id: notice.id, action } }))
/**
 * Turns a rejection into a value, so a call can be left waiting and its error examined later. Null
 * means that the call didn't fail.
 */
const outcome = (call: Promise<unknown>) =>
  call.then(
    () => null,
    (error: AnsweredError) => error,
  )

window.addEventListener(noticeEvent, (event) => notices.push((event as CustomEvent<ErrorUxNotice>).detail))

beforeEach(() => {
  window.__errorUxHostReady = true
  // Answers what an earlier test left open. This has to come before the list is emptied, since the
  // ids are taken from it.
  notices.forEach((notice) => press('dismiss', notice))
  notices = []
  toasts.length = 0
  resetLoading()
})

describe('a failed request', () => {
  it('is shown once, waits for the answer and ends in a sentence for people', async () => {
    showLoading()
    const error = failure(500)
    const first = outcome(tomcatError(error))
    // Holds without an await: the overlay is reset before tomcatError begins to wait for the user.
    expect(loadingOverlay.count).toBe(0)
    // The same error object comes a second time while the first notice is still open, so this call
    // ends without a press.
    expect((await outcome(tomcatError(error)))?.userAction).toBe('deduped')
    expect(notices).toHaveLength(1)
    press('dismiss')
    expect(await first).toMatchObject({
      message: error.response.data.message,
      userAction: 'dismiss',
      originalError: error,
    })
  })

  it('can be tried again where the caller knows how', async () => {
    const onRetry = vi.fn()
    const call = outcome(tomcatError(offline(), false, '', { onRetry }))
    expect(notices[0]).toMatchObject({
      surface: 'banner',
      title: 'Service Unavailable',
      actions: [{ id: 'retry' }, { id: 'dismiss' }],
    })
    press('retry')
    await call
    expect(onRetry).toHaveBeenCalledOnce()

    // Nobody presses here; the `beforeEach` of the next test dismisses this notice.
    void outcome(tomcatError(offline()))
    expect(notices[1]?.actions).toMatchObject([{ id: 'dismiss' }])
  })

  it('that was called off shows nothing and still fails', async () => {
    expect(await outcome(tomcatError({ code: 'ERR_CANCELED' }))).toMatchObject({ message: 'The request was canceled.' })
    expect([notices, toasts]).toEqual([[], []])
  })

  it('is a message before the page can show more', async () => {
    // With the host not ready there is nothing to press: the call ends by itself and the failure
    // becomes a toast.
    window.__errorUxHostReady = false
    await outcome(tomcatError(failure(500, 'Too early')))
    expect(toasts).toMatchObject([{ type: 'error', message: 'Too early' }])
  })
})

describe('a support ticket', () => {
  // Must be called before the press, as it waits for the event that asks for contact details. The
  // timeout sends the answer after that event's dispatch has returned.
  const submit = (contact: object) =>
    window.addEventListener(
      'open-support-contact-modal',
      () => setTimeout(() => window.dispatchEvent(new CustomEvent('support-contact-submitted', { detail: contact }))),
      { once: true },
    )

  it('carries what support needs, and no sign-in record of an address', async () => {
    submit({ title: '', phone: '0977', description: 'I pressed save' })
    const call = outcome(
      tomcatError({ ...failure(500), config: { method: 'get', url: '/open?auth=c2VjcmV0' } }, false, 'Not saved'),
    )
    press('create_ticket')
    await call
    // The default lets a missing request fail at the expectations below instead of at the
    // destructuring.
    const [{ body, headers } = { body: null, headers: {} }] = controls.requests('createSimplifiedTicket')
    expect(body).toMatchObject({
      type: 'error',
      customerContact: '0977',
      title: expect.stringContaining('Not saved: Failure'),
      description: expect.stringMatching(/^I pressed save\n\n---\nTechnical/),
    })
    expect(controls.requests('/attachment/uploadFile')).toHaveLength(1)
    expect(JSON.stringify(body)).not.toContain('c2VjcmV0')
    expect(atob(new Headers(headers).get('DB')!)).toBe('mulonga_cairo')
  })

  it('whose answer was lost is not called failed', async () => {
    submit({ phone: '0977' })
    controls.behave({ path: 'createSimplifiedTicket', breaks: true })
    const call = outcome(tomcatError(failure(500)))
    press('create_ticket')
    await call
    expect(toasts.at(-1)?.message).toContain('may have been saved')
  })

  it('without a telephone number is none', async () => {
    submit({ phone: '' })
    const call = outcome(tomcatError(failure(500)))
    press('create_ticket')
    await call
    expect(controls.requests('ticket')).toHaveLength(0)
  })
})
