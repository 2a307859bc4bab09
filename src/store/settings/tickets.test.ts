/*
 * Runs the ticket and note actions against the demo back end and checks what the getters hold and
 * which requests went out. The tests in the block share one ticket and load its notes first where
 * they compare or change them. The last test stands outside the block, since the note editor lives
 * in the store alone and sends no request.
 */
import { describe, expect, it } from 'vitest'
import { openQuestions } from '@/core/dialogs/questions'
import { useDemo } from '@/testing/demo'
import { dispatch, getters } from '@/store/store'

const ticket = 7090

describe('tickets', () => {
  const demo = useDemo()

  it('show the notes of the ticket opened last, however late the others arrive', async () => {
    // This path is the one that `loadNotes` reads through `getTicketByID`, not the one for the
    // details. So the first load gets its details at once and only its notes come late.
    demo.controls.behave({ path: /ticket\/7090$/, delay: 40 })
    const first = dispatch('getTicketDetails', ticket)
    // Gives the first load time to get past its details and wait for its notes before the second
    // one starts.
    await new Promise((done) => setTimeout(done, 15))
    await Promise.all([first, dispatch('getTicketDetails', 7080)])
    // The late notes of 7090 carry an older load number than `loads`, so they are dropped. The set
    // would be empty without any notes, so an empty list fails here too.
    expect(new Set(getters.getCurrentNotes.map(({ ticketid }) => ticketid))).toEqual(new Set([7080]))
  })

  it("never carry an employee's PIN, nor an internal note of the store", async () => {
    await dispatch('getTicketDetails', ticket)
    // The PIN stands under both spellings, and neither may reach the request body.
    const createduser = { id: '102', Username: 'Chanda', password: '1234', Password: '1234' }
    await dispatch('addNoteToTicket', { Note: 'Thank you', ticketid: ticket, internal: true, createduser })
    const [written] = demo.controls.requests('ticket/notes', 'post')
    expect(written?.body).toEqual({
      Note: 'Thank you',
      ticketid: ticket,
      internal: false,
      createduser: { id: '102', Username: 'Chanda' },
    })

    // The list was read again after the write, so the new note stands last and has the id that the
    // change needs.
    const { id = 0 } = getters.getCurrentNotes.at(-1)!
    await dispatch('updateTicketNote', { id, Note: 'Thanks', ticketid: ticket, createduser })
    expect(JSON.stringify(demo.controls.requests('ticket/notes', 'put'))).not.toContain('1234')
    expect(getters.getCurrentNotes.at(-1)?.Note).toBe('Thanks')
  })

  it('keep the notes when a new one fails', async () => {
    await dispatch('getTicketDetails', ticket)
    // `createNote` rejects before `loadNotes` is reached, so the list is not touched.
    const before = getters.getCurrentNotes
    demo.controls.behave({ path: 'ticket/notes', status: 500 })
    await expect(dispatch('addNoteToTicket', { Note: 'x', ticketid: ticket })).rejects.toThrow()
    expect(getters.getCurrentNotes).toEqual(before)
  })

  it('take a note from a dialog, which refuses an empty one', async () => {
    // Not awaited yet: the action stays pending until its dialog is answered below.
    const asked = dispatch('createNoteView', ticket)
    const { question, answer } = openQuestions.at(-1)!
    expect(question.validate?.({ Note: '' })).toBe('Please add a validate comment')
    await question.work?.({ Note: 'N/A' })
    // Saving is done by `work`, not by the answer. An answer without confirmation skips the
    // success dialog, which would wait for an answer of its own.
    answer({ by: 'cancel', confirmed: false, values: {} })
    await asked
    expect(getters.getCurrentNotes.at(-1)?.Note).toBe('N/A')
  })

  it('credit a file to the staff', async () => {
    await dispatch('addDocumentToTicket', { name: 'scan', attachment: btoa('x'), type: 'text/plain', ticketID: ticket })
    const files = await dispatch('getAttachmentsByTicket', ticket)
    expect(files.find(({ name }) => name === 'scan')).toMatchObject({ attached_by: 'Chanda (Staff)' })
  })
})

it('tells an answer in the note editor from a change', async () => {
  const note = { id: 5, Note: 'Which till?', internal: false, ticketid: 1, createduser: { id: 901 } }
  await dispatch('editTicketNote', note)
  expect(getters.getEditNote).toEqual({ id: 5, Note: 'Which till?', internal: false, edit: true, readOnly: false })
  // The mutation of this name sets `edit` to true; the action then commits `disableEditMode`,
  // which is why false is expected.
  await dispatch('replyToNote', note)
  expect(getters.getEditNote).toEqual({
    Note: '',
    internal: false,
    replyTo: 5,
    employee: { id: 901 },
    edit: false,
    readOnly: false,
  })
  await dispatch('clearEditNote')
  expect(getters.getEditNote).toEqual({ Note: '', internal: true, edit: false, readOnly: false })
})
