import { quietly } from '@/core/failures/errorHandler'
import type { DebtorRecord } from '@/store/sales/debtors'
import { dispatch } from '@/store/store'

/**
 * For documents that name their customer and no more. Of two customers with that name, neither is meant; one who was archived
 * may still owe and pay.
 */
export async function customerNamed(name: string): Promise<DebtorRecord | undefined> {
  const wanted = name.trim()
  if (!wanted) return undefined
  for (const archived of [false, true]) {
    const found = await quietly(dispatch('getAllDebtors', { Name: wanted, archived }))
    if (!found) return undefined
    const named = found.filter(({ Name, Surname }) =>
      [Name, [Name, Surname].filter(Boolean).join(' ')].includes(wanted),
    )
    if (named.length) return named.length === 1 ? named[0] : undefined
  }
  return undefined
}
