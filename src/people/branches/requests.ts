import { franchise, post } from '@/core/requests/http'

export interface EmployeeTransferRequest {
  sourceDB: string
  targetDB: string
  mode: 'move' | 'copy'
  id: number | string
}

export async function transferEmployee(transfer: EmployeeTransferRequest): Promise<void> {
  await post(franchise`franchise/users/transfer`, transfer)
}
