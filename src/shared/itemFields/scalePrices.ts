import { tellInPlace } from '@/core/failures/errorHandler'
import { showInfo } from '@/core/messages/messages'
import { removeToast, ToastService } from '@/core/messages/toasts'
import { franchise, getList } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { dispatch } from '@/store/store'

/** The items that the scale weighs. A query narrows them to a category. */
export async function readScaleItems(query?: Record<string, string>): Promise<StockItemRecord[]> {
  return getList(franchise`scale-items/${await storeDB()}`, { query, orEmpty: true })
}

/** The notice of what the scale didn't get. */
let missed = ''

/**
 * Items got prices on another way than their own page. The scale must sell those that it weighs at the same prices as the
 * tills. Nobody waits for it, and a workstation without a scale has nobody to tell.
 */
export async function sendNewPrices(isChanged: (code: string) => boolean, query?: Record<string, string>) {
  if (!window.hardwareIPC?.scaleSaveProduct) return
  try {
    const items = (await readScaleItems(query)).filter(({ PLU }) => isChanged(String(PLU)))
    if (!items.length) return
    showInfo(`sending ${items.length} item(s) to scale`)
    await dispatch('sendPriceToScale', items)
  } catch (error) {
    removeToast(missed)
    const message = `The scale may still sell at old prices: ${tellInPlace(error)}`
    missed = ToastService.warning(message, undefined, { duration: 0 })
  }
}
