import { mdiFileOutline, mdiImageOutline, mdiPrinterOutline, mdiTable } from '@mdi/js'
import { isSet } from '@/core/values/flags'
import type { NoteAuthor, TicketNoteRecord } from '@/store/settings/tickets'

export const ticketTypes = ['error', 'featureRequest', 'billing', 'consultation', 'calloutRequest']

const raisedTypes = [
  { value: 'error', title: 'Error Report' },
  { value: 'calloutRequest', title: 'Call Out Request' },
]

/** A store raises two of the types. One that only the support desk knows is offered too, so that it shows. */
export function typeChoices(stored: string): typeof raisedTypes {
  return stored && !ticketTypes.includes(stored) ? [{ value: stored, title: stored }, ...raisedTypes] : raisedTypes
}

/**
 * The thread as a store may read it: without what the support desk wrote for itself, however deep it lies. Answers needn't
 * say that they are public, as the notes that begin a thread do.
 */
export function publicThread(notes: readonly TicketNoteRecord[]): TicketNoteRecord[] {
  return notes.filter(({ replyTo, internal }) => replyTo === 0 && internal === false).map(withPublicAnswers)
}

function withPublicAnswers(note: TicketNoteRecord): TicketNoteRecord {
  const answers = (note.replies ?? []).filter(({ internal }) => !isSet(internal))
  return { ...note, replies: answers.map(withPublicAnswers) }
}

/** The desk and the store number their people apart, so the same id alone proves nothing. */
export function isWrittenBy({ createduser }: TicketNoteRecord, employee: NoteAuthor): boolean {
  if (!createduser?.Username) return false
  return String(createduser.id) === String(employee.id) && createduser.Username === employee.Username
}

/** What a store writes comes without an author. */
export function authorOf({ createduser }: TicketNoteRecord): string {
  return (createduser && nameOf(createduser)) || 'Customer'
}

function nameOf({ firstName, lastName, Name, Surname, Username }: NoteAuthor): string {
  return [firstName ?? Name, lastName ?? Surname].filter(Boolean).join(' ') || Username || ''
}

export function addresseeOf({ employee, internal }: TicketNoteRecord, employees: readonly NoteAuthor[]): string {
  const known = employees.find(({ id }) => String(id) === String(employee))
  if (known) return nameOf(known)
  return internal ? 'N/A' : 'Customer'
}

/** "report.final.pdf" is filed as "report.final". */
export function withoutExtension(fileName: string): string {
  const dot = fileName.lastIndexOf('.')
  return dot > 0 ? fileName.slice(0, dot) : fileName
}

const fileIcons = [
  { icon: mdiPrinterOutline, types: ['application/pdf'] },
  {
    icon: mdiTable,
    types: [
      'text/csv',
      'application/vnd.ms-excel',
      'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    ],
  },
  {
    icon: mdiImageOutline,
    types: ['image/jpeg', 'image/png', 'image/svg+xml', 'image/bmp', 'image/webp', 'image/x-windows-bmp'],
  },
]

export const fileIcon = (type: string) => fileIcons.find(({ types }) => types.includes(type))?.icon ?? mdiFileOutline
