import { ask } from '@/core/dialogs/questions'
import { showInfo } from '@/core/messages/messages'
import type { PermissionKey } from '@/store/session/permissionKeys'
import { dispatch } from '@/store/store'

/** Checks the right, asks, and deletes. True when the document is gone. */
export async function deleteSalesDocument(
  kind: 'Quote' | 'Delivery Note',
  number: string,
  right: PermissionKey,
  work: () => Promise<unknown>,
): Promise<boolean> {
  if (!(await dispatch('validateSecurityPermission', right))) return false
  const { confirmed } = await ask({
    title: 'Are you sure?',
    text: `${kind} ${number}\nOnce deleted, you will not be able to recover this ${kind}!`,
    icon: 'warning',
    confirm: 'Yes, delete it!',
    cancel: 'No, cancel!',
    danger: true,
    closeButton: true,
    work,
  })
  if (confirmed) showInfo('Done')
  return confirmed
}
