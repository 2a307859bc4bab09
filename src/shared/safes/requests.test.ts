/*
 * Checks that a new account whose answer was lost isn't sent again without a question, even when
 * the second request differs.
 */
import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { confirmDialog } from '@/testing/dialogs'
import { createSafe, emptySafe } from './requests'

const { controls } = useDemo()

it('asks before an account that may have been opened already is opened with another type', async () => {
  const open = (type: 'Bank' | 'Cash Safe') => createSafe({ ...emptySafe(), safeName: 'Kiosk', type })
  controls.behave({ path: 'chartOfAccounts', reply: {} })
  // This breaks the first request only; the reply set above answers the next one.
  controls.behave({ path: 'chartOfAccounts', breaks: true, times: 1 })
  await expect(open('Bank')).rejects.toThrow('may have been saved')
  // Awaited only after the dialog is confirmed, since it can't finish before.
  const corrected = open('Cash Safe')
  await confirmDialog('Send it again?')
  await corrected
})
