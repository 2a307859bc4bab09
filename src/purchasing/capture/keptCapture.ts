import { watch } from 'vue'
import { keptWork } from '@/core/storage/keptWork'
import { asKept } from '@/shared/capture/lines/lines'
import { goOnOrStartAnew } from '@/shared/purchasing/vouchers/vouchers'
import type { LineInHand, OpenCapture } from '@/store/purchasing/stockReceive'
import { commit, getters } from '@/store/store'

/** The document that is being captured, should its page be dropped. */
interface KeptCapture extends OpenCapture {
  begun: OpenCapture
  lineInHand?: LineInHand | null
  /** The document was sent, and this page heard no answer. */
  mayBeSaved: boolean
}

const workOn = (key: string) => keptWork<KeptCapture>(`capture.${key}`, getters.getCurrentStore?.StoreDB)
let work: ReturnType<typeof workOn> | undefined
/** Of the store that the work belongs to. */
let database: string | undefined

let isSending = false
let later = 0

watch(
  () => [getters.getCapturedDocument, getters.getItemsToReceive, getters.getLineInHand, ...getters.getOtherExpenses],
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
  // The data store forgets the document when its store is left. There it waits for whoever comes back.
  if (database === getters.getCurrentStore?.StoreDB) work?.giveUp()
  else work?.leave()
  work = undefined
  const lineInHand = getters.getLineInHand
  if (!getters.isCaptureChanged && !lineInHand) return
  database = getters.getCurrentStore?.StoreDB
  const document = getters.getCapturedDocument
  const [itemsToReceive, otherExpenses] = [getters.getItemsToReceive, getters.getOtherExpenses]
  work = workOn(document.key)
  const mayBeSaved = isSending || getters.mayCaptureBeSaved
  work.keep({ document, itemsToReceive, otherExpenses, begun: getters.getBegunCapture, lineInHand, mayBeSaved })
}

/** Offers what was captured for the document before its page was closed. */
export async function offerKeptCapture(key: string): Promise<void> {
  const kept = await workOn(key).leftBehind()
  if (!kept) return
  commit('beginCapture', kept.begun)
  commit('setCapturedDocument', kept.document)
  commit('setItemsToReceive', asKept(kept.itemsToReceive, kept.begun.itemsToReceive))
  commit('SET_OTHER_EXPENSES', kept.otherExpenses)
  commit('setLineInHand', kept.lineInHand ?? null)
  if (kept.mayBeSaved) commit('doubtCapture')
  // It is this page's work now, which goes with the document if the user starts anew.
  keepCapture()
  await goOnOrStartAnew()
}
