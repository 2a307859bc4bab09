import { openDialog } from '@/core/dialogs/dialogs'
import type { DocumentMail } from './documentMail'

/**
 * Asks for addresses and a note, and sends the document. Answers whether it went out; until it has, or another document is
 * sent, the addresses outlive a closed dialog.
 *
 *     await emailDocument({ title: 'Send Creditor Statement', documentType: 'supplierStatement', id, address: Email })
 */
export async function emailDocument(mail: DocumentMail): Promise<boolean> {
  return Boolean(await openDialog(() => import('./EmailDialog.vue'), mail, { keep: true }))
}
