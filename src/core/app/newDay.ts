import { isFree, isHeld, shownLoads } from '@/core/navigation/waiting/holding'
import { isAnythingUnsaved } from '@/core/navigation/unsaved'
import { toDateText } from '@/core/values/dates'
import { renewPeriod } from '@/core/values/period'

/** Each proposes today's date in a form, unless another one was typed there. */
export const proposedDates = new Set<() => void>()

/**
 * Many a client stays open overnight. On the next day the screen reads again what it shows, so that nobody takes
 * yesterday's "Today at 07:40" for this morning. An entry that is under way is finished first, with that day's date, and a
 * laptop that was just opened finds its network first.
 */
export function followDays(): void {
  let shownDay = dayNow()

  function look() {
    const today = dayNow()
    if (today === shownDay || document.hidden || isHeld.value) return
    for (const propose of proposedDates) propose()
    if (!navigator.onLine || !isFree.value || isAnythingUnsaved()) return
    shownDay = today
    renewPeriod()
    for (const read of shownLoads) void read()
  }

  window.setInterval(look, 60_000)
  document.addEventListener('visibilitychange', look)
  window.addEventListener('online', look)
}

/** The local day and that of UTC, by which some services date their payments: it begins a few hours earlier or later. */
const dayNow = () => [toDateText(new Date()), new Date().toISOString().slice(0, 10)].join()
