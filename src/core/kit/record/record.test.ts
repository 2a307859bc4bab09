/*
 * Runs an edited record through loading, typing and saving while the stored one changes
 * underneath. A variable plays the store: reading returns it, and both the save and the colleague
 * replace it. Some tests then answer or leave the question about a clash, others let the second
 * read fail.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { confirmDialog, dialog, leaveDialog } from '@/testing/dialogs'
import { useRecord } from './record'

/** A customer in a form, and how a colleague changes the same one. */
async function openForm() {
  let stored = { phone: '0966', limit: 500, isBlocked: false }
  const send = vi.fn(async (record: typeof stored) => void (stored = { ...record }))
  const form = useRecord({ read: async () => stored, save: send, labels: { phone: 'Phone' } })
  // Outside a component nothing is mounted, so the first load has to be started by hand.
  await form.run()
  // A new object each time: the form watches the loaded value by identity and would miss a change
  // made inside the old one.
  return { form, send, colleague: (changes: Partial<typeof stored>) => (stored = { ...stored, ...changes }) }
}

it('sends what was typed on top of what is stored by then', async () => {
  const { form, send, colleague } = await openForm()
  form.draft.phone = '0977'
  colleague({ limit: 100, isBlocked: true })
  await form.save()
  expect(send.mock.lastCall![0]).toEqual({ phone: '0977', limit: 100, isBlocked: true })
  // After sending, the saved record becomes the loaded value, and the watcher makes it the new
  // starting point of the draft.
  expect(form).toMatchObject({ draft: { limit: 100 }, isChanged: false })
})

it.each([
  ['mine', '0977'],
  ['theirs', '0955'],
])('asks about what both have changed, and sends %s', async (choice, phone) => {
  const { form, send, colleague } = await openForm()
  form.draft.phone = '0977'
  colleague({ phone: '0955' })
  // Not awaited yet, since the save ends only after the question is answered.
  const saved = form.save()
  const { question } = await dialog('Changed by two people')
  expect(question.fields).toMatchObject([
    { label: 'Phone', options: [{ title: 'Yours: 0977' }, { title: 'Theirs: 0955' }] },
  ])
  expect(await confirmDialog('Changed by two people')).toBe('Please choose what shall be saved.')
  // Fields of the question are named by the clash's index, so 0 is the phone.
  await confirmDialog('Changed by two people', { 0: choice })
  await saved
  expect(send.mock.lastCall![0]).toMatchObject({ phone })
})

it('sends nothing while the user would rather go on typing, and asks anew then', async () => {
  const { form, send, colleague } = await openForm()
  form.draft.phone = '0977'
  colleague({ phone: '0955' })
  const saveAndGoBack = async () => {
    // The expectation is attached before the dialog is left, so the rejection finds a handler as
    // soon as it comes.
    const answer = expect(form.save()).rejects.toThrow('Nothing was saved yet.')
    await leaveDialog('Changed by two people')
    await answer
  }
  await saveAndGoBack()
  // Leaving throws before the draft or its starting point is replaced, so the same clash comes up
  // again.
  await saveAndGoBack()
  expect(send).not.toHaveBeenCalled()
  expect(form.draft.phone).toBe('0977')
})

it('read again, it is brought up to date around what was typed', async () => {
  const { form, colleague } = await openForm()
  form.draft.phone = '0977'
  colleague({ limit: 100 })
  await form.run()
  expect(form).toMatchObject({ draft: { phone: '0977', limit: 100 }, isChanged: true })
  form.reset()
  expect(form.draft.phone).toBe('0966')
})

it('goes on with what was typed into an older record, on top of what it is now', async () => {
  const { form } = await openForm()
  // The limit of 300 is the same in both arguments, so it is no typed change and gives way to the
  // stored 500. Only the phone differs and is kept.
  form.resume({ phone: '0977', limit: 300, isBlocked: false }, { phone: '0966', limit: 300, isBlocked: false })
  expect(form).toMatchObject({ draft: { phone: '0977', limit: 500 }, isChanged: true })
  form.reset()
  expect(form.draft.phone).toBe('0966')
})

it('keeps what was typed when it can’t be read again on the next day', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 28, 22) })
  onTestFinished(() => void vi.useRealTimers())
  const stored: { name: string; note?: string } = { name: 'Rice' }
  const read = vi.fn().mockResolvedValueOnce(stored).mockRejectedValue(new Error('No connection'))
  const form = useRecord({ read, save: vi.fn() })
  await form.run()
  form.draft.note = 'Call first'
  vi.setSystemTime(new Date(2026, 11, 29, 7))
  // The record doesn't go by the shared period, so a failed load on another day leaves the value
  // and `isLoaded` alone.
  await form.run()
  expect(form).toMatchObject({ isLoaded: true, draft: { name: 'Rice', note: 'Call first' } })
})

it('is not saved when it can’t be read again', async () => {
  const read = vi.fn().mockResolvedValueOnce({ name: 'Rice' }).mockRejectedValue(new Error('It was deleted.'))
  const send = vi.fn()
  const form = useRecord({ read, save: send })
  await form.run()
  // The load has used up the one good answer, so the read that opens the save fails before
  // anything is sent.
  await expect(form.save()).rejects.toThrow('It was deleted.')
  expect(send).not.toHaveBeenCalled()
})
