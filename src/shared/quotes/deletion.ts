/*
 * Puts a permission check and a confirmation in front of deleting a quote or a delivery note,
 * while the caller supplies the deletion itself as `work`.
 */
import { confirmed } from '@/core/dialogs/questions'
import { showInfo } from '@/core/messages/messages'
import { dispatch } from '@/store/store'

/**
 * The keys are also the words the question shows, so renaming one changes its text.
 */
const rights = { Quote: 'VoidAll', 'Delivery Note': 'viewPurchaseOrder' } as const

/** Checks the right, asks, and deletes. True when the document is gone. */
export async function deleteSalesDocument(
  kind: keyof typeof rights,
  number: string,
  work: () => Promise<unknown>,
): Promise<boolean> {
  if (!(await dispatch('validateSecurityPermission', rights[kind]))) return false
  const isDeleted = await confirmed({
    title: 'Are you sure?',
    text: `${kind} ${number}\nOnce deleted, you will not be able to recover this ${kind}!`,
    icon: 'warning',
    confirm: 'Yes, delete it!',
    cancel: 'No, cancel!',
    danger: true,
    closeButton: true,
    work,
  })
  if (isDeleted) showInfo('Done')
  return isDeleted
}
