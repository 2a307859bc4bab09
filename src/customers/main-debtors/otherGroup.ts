/*
 * Searches the members of the other franchise groups for an account and, if one has it, answers
 * the question to ask before it is selected. The groups are read first, then their members all at
 * once.
 */
import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { phrase } from '@/core/values/format'
import { dispatch } from '@/store/store'
import { customerName } from '@/shared/customers/debtorRecord'

/** An account that belongs to another franchise customer already: what it owes would count with both. */
export async function inAnotherGroup(account: string, chosen: number | string): Promise<Doubt | undefined> {
  const groups = (await quietly(dispatch('getAllMainDebtors'))) ?? []
  // Only a count of exactly 0 skips a group; one without a count is still searched.
  const others = groups.filter(({ id, storeCount }) => String(id) !== String(chosen) && storeCount !== 0)
  const members = await Promise.all(others.map(({ id }) => quietly(dispatch('getDebtorsByMainDebtor', id))))
  const found = members.map((rows) => rows?.find(({ Id }) => String(Id) === account))
  // Both lists keep the order of the groups, so one position finds the account and its group.
  const position = found.findIndex(Boolean)
  if (position < 0) return undefined
  return {
    title: 'In another group?',
    text: phrase`${customerName(found[position]!)} belongs to ${others[position]!.name} already.\nWhat it owes would count with both.`,
    confirm: 'Select All the Same',
    cancel: "Don't Select",
  }
}
