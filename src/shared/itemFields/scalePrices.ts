import { tellInPlace } from '@/core/failures/errorHandler'
import { showInfo, showWarning } from '@/core/messages/messages'
import { removeToast, ToastService } from '@/core/messages/toasts'
import { franchise, getList } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { phrase } from '@/core/values/format'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { dispatch } from '@/store/store'

/**
 * The tills have a new price at once, and the scale must sell at the same one. Nobody waits for it. But whoever looks at the
 * shelf meanwhile must still read what the scale didn't get, so those notices stay.
 */
const missed = new Map<string, string>()

const hasScale = () => Boolean(window.hardwareIPC?.scaleSaveProduct)

function warnOf(items: string, message: string): void {
  removeToast(missed.get(items) ?? '')
  missed.set(items, ToastService.warning(message, undefined, { duration: 0 }))
}

/** An item from its own page, which says so where there is no scale. */
export async function sendToScale(item: StockItemRecord): Promise<void> {
  const code = String(item.PLU)
  showInfo('sending to scale')
  try {
    await dispatch('sendPriceToScale', [item])
    removeToast(missed.get(code) ?? '')
  } catch (error) {
    if (hasScale()) warnOf(code, phrase`Cannot Send to Scale: ${item.Description}. ${tellInPlace(error)}`)
    else showWarning('Cannot Send to Scale')
  }
}

/** Items that got prices on another way, of which the scale weighs some. A workstation without one has nobody to tell. */
export async function sendNewPrices(isChanged: (code: string) => boolean, query?: Record<string, string>) {
  if (!hasScale()) return
  try {
    const items = (await readScaleItems(query)).filter(({ PLU }) => isChanged(String(PLU)))
    if (!items.length) return
    showInfo(`sending ${items.length} item(s) to scale`)
    await dispatch('sendPriceToScale', items)
  } catch (error) {
    warnOf('', `The scale may still sell at old prices: ${tellInPlace(error)}`)
  }
}

/** The items that the scale weighs. A query narrows them to a category. */
export async function readScaleItems(query?: Record<string, string>): Promise<StockItemRecord[]> {
  return getList(franchise`scale-items/${await storeDB()}`, { query, orEmpty: true })
}
