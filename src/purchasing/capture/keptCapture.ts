import { watch } from 'vue'
import { isOpen, thisPage } from '@/core/storage/openPages'
import { stored } from '@/core/storage/stored'
import { goOnOrStartAnew } from '@/shared/purchasing/vouchers'
import type { HeldCapture } from '@/store/purchasing/stockReceive'
import { commit, getters } from '@/store/store'

/**
 * A phone drops the page of whatever lies in the background. So the device holds the document that is being captured too,
 * until it is saved, sent or given up.
 */
interface KeptCapture extends HeldCapture {
  begun: HeldCapture
  /** It was sent, and this page heard no answer. */
  mayBeSaved: boolean
  /** The page in which it was typed. */
  page: string
}

const placeOf = (key: string) => stored.unfinished(`capture.${key}`, getters.getCurrentStore?.StoreDB)
let place: ReturnType<typeof placeOf> | undefined

let isSending = false
let later = 0

watch(
  () => [getters.getCapturedDocument, getters.getItemsToReceive, ...getters.getOtherExpenses],
  () => {
    // A document of 500 lines takes a moment, for which no scan waits.
    window.clearTimeout(later)
    later = window.setTimeout(keepCapture, 200)
  },
)
window.addEventListener('pagehide', keepCapture)

/** Should the page be dropped while the document is being sent, it may be saved already. */
export function noteSending(isUnderWay: boolean): void {
  isSending = isUnderWay
  keepCapture()
}

function keepCapture(): void {
  place?.remove()
  place = undefined
  if (!getters.isCaptureChanged) return
  const document = getters.getCapturedDocument
  const [itemsToReceive, otherExpenses] = [getters.getItemsToReceive, getters.getOtherExpenses]
  place = placeOf(document.key)
  const mayBeSaved = isSending || getters.mayCaptureBeSaved
  place.write({ document, itemsToReceive, otherExpenses, begun: getters.getBegunCapture, mayBeSaved, page: thisPage })
}

/** Offers what was captured for the document before its page was closed. */
export async function offerKeptCapture(key: string): Promise<void> {
  const kept = placeOf(key).read<KeptCapture>()
  if (!kept || (await isOpen(kept.page))) return
  commit('beginCapture', kept.begun)
  commit('setCapturedDocument', kept.document)
  commit('setItemsToReceive', kept.itemsToReceive)
  commit('SET_OTHER_EXPENSES', kept.otherExpenses)
  if (kept.mayBeSaved) commit('doubtCapture')
  await goOnOrStartAnew()
}
