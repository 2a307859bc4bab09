import { watch } from 'vue'
import { ask } from '@/core/dialogs/questions'
import { showWarning } from '@/core/messages/messages'
import { settings } from '@/core/requests/settings'
import { getters } from '@/store/store'
import { matchesHash } from './codeHash'

/** Only in memory, so that a reload ends it, as the end of the employee's turn does. */
let isAdmitted = false
watch([() => getters.getCurrentUser.id, () => getters.getCurrentStore?.StoreDB], () => (isAdmitted = false), {
  flush: 'sync',
})

export async function askForTechnicianCode(): Promise<boolean> {
  const { confirmed } = await ask({
    title: 'System Password',
    text: 'Only QorvSoft Technicians have access',
    icon: 'question',
    closeButton: true,
    fields: [{ name: 'code', label: 'Password', kind: 'password', placeholder: 'Enter password', asTyped: true }],
    validate: async ({ code }) =>
      (await matchesHash(code, settings.technicianCodeHash)) ? null : 'Incorrect system password!!',
  })
  if (confirmed) isAdmitted = true
  return confirmed
}

/** Guards the advanced settings: without the code, the way leads to where it is asked for. */
export function technicianGuard() {
  if (isAdmitted) return true
  showWarning('Only QorvSoft Technicians have access')
  return { name: 'SystemSettings' }
}
