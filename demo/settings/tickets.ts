/*
 * Runs the support desk over the tables of tickets, notes and files that all stores share.
 * Handlers that need the ticket itself go through ticketOf, which answers 404 for an unknown id
 * before anything is written. Notes are stored flat, each with the id of the note it answers, and
 * thread nests them when a single ticket is read.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { isWithin, now } from '../world/figures.ts'
import { ticketFilesOf, ticketNotesOf, ticketsOf, type TicketNote } from './tickets.data.ts'

/** The support desk: tickets of all stores, with notes and files. */
export function ticketServices(demo: Demo): void {
  const { tickets, world } = demo

  // Unless closed is "true", the tickets that are not CLOSED come back, OPEN and IN PROGRESS
  // alike. A missing title finds everything, as each text includes the empty one. Sorting works on
  // the filtered copy, so the order of the table stays.
  tickets.get('ticket/searchByStore', ({ store, query }) =>
    ticketsOf(demo)
      .rows.filter((ticket) => isWithin(query, ticket.createdDate))
      .filter((ticket) => (ticket.status === 'CLOSED') === (query.closed === 'true'))
      .filter((ticket) =>
        query.allStores === 'true'
          ? world.stores.get(ticket.storeDB)?.info.Group === store.info.Group
          : ticket.storeDB === store.info.StoreDB,
      )
      .filter((ticket) => !query.type || ticket.type === query.type)
      .filter((ticket) =>
        `${ticket.title} ${ticket.description}`.toLowerCase().includes((query.title ?? '').toLowerCase()),
      )
      .sort((one, other) => other.createdDate.localeCompare(one.createdDate))
      .slice(0, Number(query.limit) || undefined),
  )
  tickets.get('ticket/store/:customer', ({ params }) => {
    const store = world.storeInfos.find(({ CustomerID }) => String(CustomerID) === params.customer)
    return store ? ticketsOf(demo).where({ storeDB: store.StoreDB }) : []
  })
  // The form's own id is taken out so that it cannot replace the id of the row. With a ticketID
  // the form changes that ticket; without one it makes a new ticket.
  tickets.post('ticket/createSimplifiedTicket', ({ store, body: { ticketID, id: _id, ...form } }) => {
    if (ticketID) return ticketsOf(demo).change(ticketOf(ticketID).id, form)
    const { StoreName, StoreDB } = store.info
    // These fields come after the form and win over it: a new ticket starts OPEN, unassigned and
    // in the asking store.
    return ticketsOf(demo).add({
      ...form,
      store: StoreName,
      storeDB: StoreDB,
      status: 'OPEN',
      category: '',
      subCategory: '',
      assignedTo: '',
      createdDate: now(),
      dueDate: '',
    })
  })

  tickets.get('ticket/basicSearch', ({ query }) =>
    ticketsOf(demo)
      .search(query.search ?? '', ['id', 'title', 'store'])
      .map(({ id, store, status, title, assignedTo }) => ({ id, customerName: store, status, title, assignedTo })),
  )
  tickets.get('ticket/getDetails', ({ query }) => ticketOf(query.id))
  tickets.post('ticket/notes', ({ body }) => {
    const { createduser = null, replyTo = 0, ...note } = body
    // Called only for its 404, so that no note is added to a ticket that does not exist.
    ticketOf(note.ticketid)
    return ticketNotesOf(demo).add({ ...note, createduser, replyTo, createdDate: now() })
  })
  tickets.put('ticket/notes/:note', ({ params, body }) => {
    const { Note, createduser } = body
    const changed = ticketNotesOf(demo).change(params.note, { Note, createduser })
    if (!changed) throw refuse(404, `There is no note ${params.note}`)
    return changed
  })

  tickets.post('ticket/:ticket/attachment/uploadFile', ({ params, body }) => {
    // ticketOf turns the id from the path into the row's own number, which the listing below
    // compares with. The content is dropped from the answer.
    const { attachment: _content, ...listed } = ticketFilesOf(demo).add({ ...body, ticket: ticketOf(params.ticket).id })
    return listed
  })
  tickets.get('ticket/:ticket/attachment/getAttachments', ({ params }) =>
    ticketFilesOf(demo)
      .where({ ticket: Number(params.ticket) })
      .map(({ id, name, type, attached_by }) => ({ id, name, type, attached_by })),
  )
  tickets.delete('ticket/:ticket/attachment/removeFile/:file', ({ params }) => {
    if (!ticketFilesOf(demo).remove(params.file)) throw refuse(404, `There is no file ${params.file}`)
    return { success: true }
  })
  tickets.get('ticket/:ticket/attachment/:file', ({ params }) => {
    const file = ticketFilesOf(demo).find(params.file)
    if (!file) throw refuse(404, `There is no file ${params.file}`)
    return new Response(Buffer.from(file.attachment, 'base64'), {
      headers: { 'content-type': file.type || 'application/octet-stream' },
    })
  })
  // This pattern also fits ticket/getDetails and ticket/basicSearch, which are registered before
  // it.
  tickets.get('ticket/:ticket', ({ params }) => {
    const ticket = ticketOf(params.ticket)
    return { ...ticket, notes: thread(ticketNotesOf(demo).where({ ticketid: ticket.id }), 0) }
  })

  function ticketOf(id: unknown) {
    const ticket = ticketsOf(demo).find(id)
    if (!ticket) throw refuse(404, `There is no ticket ${id}`)
    return ticket
  }
}

/** Answers lie inside the note that they answer. */
function thread(notes: TicketNote[], replyTo: number): object[] {
  // Starts at 0 and calls itself with the id of each note found. Under ticket 7090, note 70901
  // holds 70903, which holds 70904 and 70905. A note whose replyTo matches no note in the list is
  // left out.
  return notes
    .filter((note) => note.replyTo === replyTo)
    .sort((one, other) => one.createdDate.localeCompare(other.createdDate))
    .map((note) => ({ ...note, replies: thread(notes, note.id) }))
}
