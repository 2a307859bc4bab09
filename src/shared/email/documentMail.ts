import type { EmailDocumentRequest } from '@/store/settings/emails'

export interface DocumentMail extends Pick<EmailDocumentRequest, 'id' | 'documentType'> {
  title: string
  /** The address on record, which the first row starts with. */
  address?: string | null
  /** What the note begins with. What is typed for this document stays until it is sent, or until this changes. */
  note?: string
  notePlaceholder?: string
  /** Label of the button that sends. */
  confirm?: string
  successText?: string
  /** For whoever sends the same document to several people, one after the other. */
  staysOpen?: boolean
}
