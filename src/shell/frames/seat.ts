import { watch } from 'vue'
import { getters } from '@/store/store'

/**
 * Calls back when another store or another employee has taken over. The gaps don't count: while a session is being
 * restored or left there is nobody to read anything for.
 */
export function whenSeatChanges(changed: () => void): void {
  let last = currentSeat()
  watch(currentSeat, (seat) => {
    if (!seat) return
    if (last && seat !== last) changed()
    last = seat
  })
}

function currentSeat(): string | undefined {
  const database = getters.getCurrentStore?.StoreDB
  const employee = getters.getCurrentUser.id
  return database && employee !== undefined ? `${database} ${employee}` : undefined
}
