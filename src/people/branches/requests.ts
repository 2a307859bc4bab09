import { franchise, post } from '@/core/requests/http'
import { mayBeBooked } from '@/core/requests/repeats'

export interface EmployeeTransferRequest {
  sourceDB: string
  targetDB: string
  mode: 'move' | 'copy'
  id: number | string
}

/** Sent on to another branch after a lost answer, the employee could end up in both. */
const nameOf = ({ id, sourceDB }: EmployeeTransferRequest) => `Employee ${id} leaves ${sourceDB}`

export const mayBeTransferred = (transfer: EmployeeTransferRequest) => mayBeBooked(nameOf(transfer))

export async function transferEmployee(transfer: EmployeeTransferRequest): Promise<void> {
  await post(franchise`franchise/users/transfer`, transfer, { books: nameOf(transfer) })
}
