import { openDocument } from '@/core/navigation/documents'
import { actingUser } from '@/core/storage/currentSession'
import { afterWrite } from '@/core/failures/errorHandler'
import { del, getList, getRecord, post, put, tickets } from '@/core/requests/http'
import { ask } from '@/core/dialogs/questions'
import { defineModule } from '@/store/registry'
import { Storage, withoutPin } from '@/core/storage/storage'
import type { Context } from '@/store/store'

export interface TicketRecord {
  id: number | string
  title?: string
  /** May hold simple markup from the support desk. */
  description?: string
  type?: string
  /** How older tickets spell it. */
  Type?: string
  allStores?: boolean
  store?: string
  storeDB?: string
  /** "CLOSED" marks a closed ticket. */
  status?: string
  category?: string
  subCategory?: string
  assignedTo?: string
  createdDate?: string
  dueDate?: string
  notes?: TicketNoteRecord[]
}

export interface TicketNoteRecord {
  id?: number
  Note: string
  /** For the support desk only. */
  internal?: boolean
  /** The note that this one answers; 0 at the top of the thread. */
  replyTo?: number
  replies?: TicketNoteRecord[]
  ticketid: number
  /** The author; missing for notes that a store wrote. */
  createduser?: NoteAuthor | null
  employee?: number | null
  createdDate?: string
}

/** Someone of the support desk, with a first and a last name, or an employee of the store. */
export interface NoteAuthor {
  id?: number | string
  firstName?: string
  lastName?: string
  Username?: string
  Name?: string
  Surname?: string
}

export interface TicketAttachmentUpload {
  name: string
  /** Base64 text without a data prefix. */
  attachment: string
  type: string
  ticketID: number | string
}

export interface TicketAttachmentRecord {
  id: number
  name: string
  type: string
  attached_by: string
}

interface TicketAttachment {
  ticket: number | string
  attachmentID: number | string
}

interface State {
  currentNotes: TicketNoteRecord[]
}

/** Counts the loads of notes: those of the newest stay, however late the others arrive. */
let loads = 0

/** Support tickets: their notes and their files. */
export const ticketModule = defineModule({
  state: (): State => ({ currentNotes: [] }),
  getters: { getCurrentNotes: (state: State) => state.currentNotes },
  mutations: {
    setCurrentNotes: (state: State, notes: TicketNoteRecord[]) => {
      state.currentNotes = notes
    },
  },

  actions: {
    async getTicketDetails(context: Context<State>, id: number | string): Promise<TicketRecord> {
      const load = (loads += 1)
      context.commit('setCurrentNotes', [])
      const details = await getRecord<TicketRecord>(tickets`ticket/getDetails`, { query: { id } })
      await loadNotes(context, id, load)
      return details
    },
    async getTicketByID(_: Context<State>, id: number | string): Promise<TicketRecord> {
      return getRecord(tickets`ticket/${id}`)
    },

    /** What a store writes is never internal. */
    async createNote(_: Context<State>, note: TicketNoteRecord): Promise<void> {
      await post(tickets`ticket/notes`, { ...withAuthor(note), internal: false })
    },
    async addNoteToTicket(context: Context<State>, note: TicketNoteRecord): Promise<void> {
      await context.dispatch('createNote', note)
      await afterWrite(loadNotes(context, note.ticketid))
    },
    async updateTicketNote(context: Context<State>, note: TicketNoteRecord): Promise<void> {
      await put(tickets`ticket/notes/${note.id}`, withAuthor(note))
      await afterWrite(loadNotes(context, note.ticketid))
    },
    async createNoteView({ dispatch }: Context<State>, id: number | string): Promise<void> {
      const { confirmed } = await ask({
        title: 'Add note',
        text: `Ticket#${id}`,
        fields: [{ name: 'Note', label: 'Note', kind: 'longText', placeholder: 'Add Comment...', initial: 'N/A' }],
        confirm: 'Save',
        validate: ({ Note }) => (Note ? null : 'Please add a validate comment'),
        work: async ({ Note }) =>
          dispatch('addNoteToTicket', {
            Note,
            createduser: await Storage.getCurrentUser(),
            internal: false,
            ticketid: Number(id),
          }),
      })
      if (confirmed) await ask({ title: 'Success', text: 'Done', icon: 'success', cancel: false })
    },

    async addDocumentToTicket(_: Context<State>, document: TicketAttachmentUpload): Promise<void> {
      await post(tickets`ticket/${document.ticketID}/attachment/uploadFile`, {
        ...document,
        attached_by: `${await actingUser()} (Staff)`,
      })
    },
    async getAttachmentsByTicket(_: Context<State>, id: number | string): Promise<TicketAttachmentRecord[]> {
      return getList(tickets`ticket/${id}/attachment/getAttachments`)
    },
    async openAttachment(_: Context<State>, { ticket, attachmentID }: TicketAttachment): Promise<void> {
      openDocument(tickets`ticket/${ticket}/attachment/${attachmentID}`)
    },
    async deleteDocumentFromTicket(_: Context<State>, { ticket, attachmentID }: TicketAttachment): Promise<void> {
      await del(tickets`ticket/${ticket}/attachment/removeFile/${attachmentID}`)
    },
  },
})

async function loadNotes(
  { commit, dispatch }: Context<State>,
  ticket: number | string,
  load = (loads += 1),
): Promise<void> {
  const { notes } = await dispatch('getTicketByID', ticket)
  if (load === loads) commit('setCurrentNotes', notes ?? [])
}

/** An employee's PIN stays in the shop. */
function withAuthor(note: TicketNoteRecord): TicketNoteRecord {
  return note.createduser ? { ...note, createduser: withoutPin(note.createduser) } : note
}
