import { ask } from '@/core/dialogs/questions'
import { showInfo } from '@/core/messages/messages'
import { dispatch } from '@/store/store'

const rights = { Quote: 'VoidAll', 'Delivery Note': 'viewPurchaseOrder' } as const

interface Words {
  text: string
  confirm: string
  cancel: string
  success: string
}

/** Checks the right, asks, and deletes. True when the document is gone. */
export async function deleteSalesDocument(
  kind: keyof typeof rights,
  number: string,
  work: () => Promise<unknown>,
  words: Partial<Words> = {},
): Promise<boolean> {
  if (!(await dispatch('validateSecurityPermission', rights[kind]))) return false
  const { success, ...question } = {
    text: `${kind} ${number}\nOnce deleted, you will not be able to recover this ${kind}!`,
    confirm: 'Yes, delete it!',
    cancel: 'No, cancel!',
    success: 'Done',
    ...words,
  }
  const { confirmed } = await ask({
    ...question,
    title: 'Are you sure?',
    icon: 'warning',
    danger: true,
    closeButton: true,
    work,
  })
  if (confirmed) showInfo(success)
  return confirmed
}
