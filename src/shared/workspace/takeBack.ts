import { showInfo } from '@/core/messages/messages'
import { dispatch } from '@/store/store'

/** Reverses a booking for whoever has the right. The question does the work; answers whether it was done. */
export async function takeBack(question: () => Promise<boolean>, success: string): Promise<boolean> {
  const isDone = Boolean(await dispatch('validateSecurityPermission', 'ledgerReturn')) && (await question())
  if (isDone) showInfo(success)
  return isDone
}
