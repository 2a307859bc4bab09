import { quietly } from '@/core/failures/errorHandler'
import { customerNamed } from '@/shared/customers/customerNamed'
import { filled } from '@/shared/workspace/facts'
import { dispatch } from '@/store/store'

/** The email address that the shop has on file, which a document's dialog starts with. None where it can't be had. */
export async function addressOfCustomer(id: string | null | undefined): Promise<string | undefined> {
  if (!id) return undefined
  return filled((await quietly(dispatch('getDebtorByID', id)))?.Email)
}

export async function addressOfCustomerNamed(name: string): Promise<string | undefined> {
  const customer = await customerNamed(name)
  return customer && filled(customer.Email)
}
