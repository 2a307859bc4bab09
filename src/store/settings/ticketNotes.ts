import { defineModule } from '@/store/registry'
import type { Context } from '@/store/store'
import type { TicketNoteRecord } from './tickets'

export interface NoteEditorState {
  Note: string
  internal?: boolean
  /** A note that exists is being changed. */
  edit?: boolean
  readOnly?: boolean
  id?: number
  /** The note being answered. */
  replyTo?: number
  /** The addressee: who wrote that note, or the id of someone of the support desk. */
  employee?: TicketNoteRecord['createduser'] | number | string
}

interface State {
  editNote: NoteEditorState
}

/** The note that is being written, changed or answered. */
export const ticketNotesModule = defineModule({
  state: (): State => ({ editNote: { Note: '', internal: true } }),
  getters: { getEditNote: (state: State) => state.editNote },

  mutations: {
    enableEditMode(state: State) {
      state.editNote.edit = true
    },
    disableEditMode(state: State) {
      state.editNote.edit = false
    },
    writeNote(state: State, entry: Partial<NoteEditorState>) {
      Object.assign(state.editNote, entry)
    },
    setInternalStatus(state: State, internal: boolean) {
      state.editNote.internal = internal
    },
    clearEditNote(state: State) {
      state.editNote = { Note: '', internal: true, edit: false, readOnly: false }
    },
    editTicketNote(state: State, { id, Note, internal }: TicketNoteRecord) {
      state.editNote = { id, Note, internal, edit: true, readOnly: false }
    },
    replyToNote(state: State, { id, internal, createduser }: TicketNoteRecord) {
      state.editNote = { Note: '', internal, replyTo: id, employee: createduser, edit: true, readOnly: false }
    },
  },

  actions: {
    async enableEditMode({ commit }: Context<State>): Promise<void> {
      commit('enableEditMode')
    },
    async disableEditMode({ commit }: Context<State>): Promise<void> {
      commit('disableEditMode')
    },
    async editTicketNote({ commit }: Context<State>, note: TicketNoteRecord): Promise<void> {
      commit('editTicketNote', note)
    },
    /** An answer is a new note, not a change. */
    async replyToNote({ commit }: Context<State>, note: TicketNoteRecord): Promise<void> {
      commit('replyToNote', note)
      commit('disableEditMode')
    },
    async clearEditNote({ commit }: Context<State>): Promise<void> {
      commit('clearEditNote')
    },
  },
})
