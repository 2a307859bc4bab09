/*
 * Tests the technician's gate in two halves: the hash that decides on a code, and the admission
 * that ends with the employee's turn.
 */
import { expect, it, vi } from 'vitest'
import { openQuestions } from '@/core/dialogs/questions'
import type { EmployeeRecord } from '@/core/storage/records'
import { dispatch, getters } from '@/store/store'
import { hashOf, matchesHash } from './codeHash'
import { askForTechnicianCode, technicianGuard } from './technician'

it('matches only the code that was hashed, and none without a hash', async () => {
  const hash = await hashOf('24680')
  expect(await Promise.all([matchesHash('24680', hash), matchesHash('24681', hash)])).toEqual([true, false])
  // '24680' has no colon, so all of it is taken as the salt, and the "salt:hash" made from it is
  // longer and can't be equal.
  expect(await Promise.all([matchesHash('', ''), matchesHash('24680', '24680')])).toEqual([false, false])
})

it('admits a technician until the employee signs out, though the same one returns', async () => {
  const employee = { id: 102, Username: 'Chanda' }
  await changeEmployee(employee)
  const asked = askForTechnicianCode()
  openQuestions[0]!.answer({ by: 'confirm', confirmed: true, values: {} })
  await asked
  expect(technicianGuard()).toBe(true)

  // The id goes from 102 to undefined and back. Without this step it would never change, and the
  // watcher would keep the admission.
  await changeEmployee(null)
  await changeEmployee(employee)
  expect(technicianGuard()).toEqual({ name: 'SystemSettings' })
})

async function changeEmployee(employee: EmployeeRecord | null) {
  await dispatch('changeEmployee', employee)
  await vi.waitFor(() => expect(getters.getCurrentUser.id).toBe(employee?.id))
}
