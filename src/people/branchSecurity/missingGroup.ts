import type { Doubt } from '@/core/dialogs/doubts'
import { phrase } from '@/core/values/format'
import { isSameName } from '@/shared/accounts/createdBefore'
import type { BranchSecurityGroupsRecord } from './requests'

/** Employees keep their group's name, and nobody signs in to a store that has no group of that name. */
export function missingGroup(
  who: string,
  group: string | null | undefined,
  stores: BranchSecurityGroupsRecord[],
  act: 'Transfer' | 'Create',
): Doubt | undefined {
  const lacking = stores.filter(
    ({ securities }) => securities.length > 0 && !securities.some((name) => isSameName(name, group ?? '')),
  )
  if (!group || !lacking.length) return undefined
  const names = lacking.map(({ StoreName }) => StoreName).join(', ')
  const have = lacking.length > 1 ? 'have' : 'has'
  return {
    title: 'Without a security group?',
    text: phrase`${names} ${have} no security group "${group}". ${who} can't sign in there without one.`,
    confirm: `${act} All the Same`,
    cancel: `Don't ${act}`,
  }
}
