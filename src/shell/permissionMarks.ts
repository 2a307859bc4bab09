import { soon } from '@/store/soon'

/**
 * Whether an entry carries a lock. The first answer for a key holds as long as the menu, so that marks don't change
 * under the hand; before the groups have arrived nothing is locked. A mark only hints: the press asks the gate.
 */
export function usePermissionMarks(): (key: string) => boolean {
  const known = new Map<string, boolean>()
  return (key) => {
    const groups = soon.getters.getSecurities ?? []
    const type = soon.getters.getCurrentUser?.Type
    if (groups.length === 0 || !type) return true
    const group = groups.find(({ GroupName }: { GroupName?: string }) => GroupName?.toLowerCase() === type.toLowerCase())
    if (!group) return false
    if (!known.has(key)) known.set(key, Boolean(group[key]))
    return known.get(key)!
  }
}
