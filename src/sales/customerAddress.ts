import { quietly } from '@/core/failures/errorHandler'
import { filled } from '@/shared/workspace/facts'
import { dispatch } from '@/store/store'

/** The email address that the shop has on file, which a document's dialog starts with. None where it can't be had. */
export async function addressOfCustomer(id: string | null | undefined): Promise<string | undefined> {
  if (!id) return undefined
  return filled((await quietly(dispatch('getDebtorByID', id)))?.Email)
}

/** For documents that name their customer and no more. Of two customers with that name, neither is meant. */
export async function addressOfCustomerNamed(name: string): Promise<string | undefined> {
  const wanted = name.trim()
  if (!wanted) return undefined
  const found = (await quietly(dispatch('getAllDebtors', { Name: wanted }))) ?? []
  const named = found.filter(({ Name, Surname }) => [Name, [Name, Surname].filter(Boolean).join(' ')].includes(wanted))
  return named.length === 1 ? filled(named[0]!.Email) : undefined
}
