import { computed, watch } from 'vue'
import { useLoad } from '@/core/kit/load'
import type { EmployeeRecord } from '@/core/storage/records'
import { isSet } from '@/core/values/flags'
import { phrase } from '@/core/values/format'
import { getters } from '@/store/store'
import { isSameName } from '../accounts/createdBefore'
import { readBranchUsers, type BranchUsersRecord } from '../branches/branchUsers'

/** Says who goes by that user name already: cash-ups, floats and messages know people by it alone. */
export function namesakeHint(
  name: string | undefined,
  roster: EmployeeRecord[],
  { ownId, store }: { ownId?: number | string; store?: string } = {},
) {
  const namesake = roster.find(
    ({ id, Username, archived }) => isSameName(Username, name) && !isSet(archived) && String(id) !== String(ownId),
  )
  const place = store ? ` at ${store}` : ''
  return (
    namesake &&
    phrase`${namesake.Name} ${namesake.Surname}${place} goes by the name ${namesake.Username} too. Cash-ups tell them apart if you add an initial.`
  )
}

type Newcomer = Pick<EmployeeRecord, 'Username' | 'Name' | 'Surname'>

/** The same for a store that gets the employee from another. Whether it has them already is a question of its own. */
export function namesakeAt({ StoreName, users }: BranchUsersRecord, { Username, Name, Surname }: Newcomer) {
  const others = users.filter((one) => !isSameName(one.Name, Name) || !isSameName(one.Surname, Surname))
  return namesakeHint(Username, others, { store: StoreName })
}

/**
 * The same for all other stores of the franchise, which are read once somebody is ticked for them. The employee's own store
 * is that of the database, else the current one.
 */
export function useNamesakeElsewhere(newcomer: () => Newcomer, isForAll: () => boolean, ownStore?: string) {
  const branches = useLoad(readBranchUsers, [], { immediate: false })
  watch(isForAll, (isTicked) => isTicked && branches.run())
  return computed(() => {
    const here = ownStore ?? getters.getCurrentStore?.StoreDB
    const others = isForAll() ? branches.value.filter(({ StoreDB }) => StoreDB !== here) : []
    return others.map((branch) => namesakeAt(branch, newcomer())).find(Boolean)
  })
}
