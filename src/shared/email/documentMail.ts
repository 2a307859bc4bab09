import type { EmailDocumentRequest } from '@/store/settings/emails'

export interface DocumentMail extends Pick<EmailDocumentRequest, 'id' | 'documentType'> {
  title: string
  /** The address on record, which the first row starts with. */
  address?: string | null
  /** Written into the note at every opening. Without one, the note stays as it was typed for this document until it is sent. */
  note?: string
  notePlaceholder?: string
  /** Label of the button that sends. */
  confirm?: string
  successText?: string
}
