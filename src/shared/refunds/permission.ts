import { tellFailure } from '@/core/failures/errorHandler'
import { showWarning } from '@/core/messages/messages'
import { dispatch } from '@/store/store'

/** By the employee's own right or a supervisor's password. A check that fails is a refusal. */
export async function mayRefund(): Promise<boolean> {
  const isAllowed = Boolean(await dispatch('validateSecurityPermission', 'Refund').catch(tellFailure))
  if (!isAllowed) showWarning('You do not have permission to perform a refund')
  return isAllowed
}
