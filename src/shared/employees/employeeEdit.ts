import { useRecord, type Current } from '@/core/kit/record/record'
import { ToastService } from '@/core/messages/toasts'
import type { EmployeeRecord } from '@/core/storage/records'
import { isSet } from '@/core/values/flags'
import { dispatch, getters } from '@/store/store'
import { refuseTakenPin } from './pin'

export type Employee = EmployeeRecord & { Archived?: boolean }

/** An employee's record, for the page and the dialog that edit one. A save answers it as the roster has it afterwards. */
export function useEmployeeEdit(employeeId: string | number) {
  return useRecord({
    read: async () => completed(await findInRoster(employeeId)),
    async save(edited: Current<Employee>, stored) {
      const { Password = '' } = edited
      if (Password !== stored.Password) refuseTakenPin(Password, getters.getAllUsers, { ownId: employeeId })
      await dispatch('editEmployee', withCodeNumber(edited, stored))
      ToastService.success('employee Edit Success')
      return inRoster(employeeId) ?? edited
    },
    labels: { Name: 'Employee Name', Type: 'Security Group', use2FA: 'Back office two factor Authentication' },
  })
}

/** Codes by WhatsApp go to a number of their own, which no form shows: it follows the cell number unless set apart. */
export function withCodeNumber<Edited extends Partial<Employee>>(edited: Edited, before: Partial<Employee>): Edited {
  const follows = before.whatsapp
    ? before.whatsapp === before.Cell
    : edited.use2FA && edited.two_factor_method === 'WHATSAPP'
  return { ...edited, ...(follows && { whatsapp: edited.Cell }) }
}

export const isBlank = (value: unknown) => !String(value ?? '').trim()

const inRoster = (employeeId: string | number) =>
  getters.getAllUsers.find(({ id }) => String(id) === String(employeeId))

async function findInRoster(employeeId: string | number): Promise<EmployeeRecord> {
  await dispatch('getAllUsers')
  const found = inRoster(employeeId)
  if (!found) throw new Error('This employee is not in the list of the store.')
  return found
}

/** The service reads the PIN and the archive mark under names of their own. */
function completed(record: EmployeeRecord): Employee {
  const { password, archived, use2FA, two_factor_method = 'NONE' } = record
  return { ...record, Password: password ?? '', Archived: isSet(archived), use2FA: isSet(use2FA), two_factor_method }
}

/** What keeps the record from being saved. */
export function problemWith({ Type, use2FA, Email, Cell, two_factor_method }: Partial<Employee>): string | undefined {
  if (!Type) return 'Please choose a security group'
  if (!use2FA) return undefined
  if (isBlank(Email)) return 'Email is required when 2FA is enabled'
  if (isBlank(Cell)) return 'Cell number is required when 2FA is enabled'
  if (two_factor_method !== 'EMAIL' && two_factor_method !== 'WHATSAPP')
    return 'Please choose a 2FA method (EMAIL or WHATSAPP)'
  return undefined
}
