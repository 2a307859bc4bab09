import { tellInPlace } from '@/core/failures/errorHandler'
import { showInfo, showWarning } from '@/core/messages/messages'
import { removeToast, ToastService } from '@/core/messages/toasts'
import { phrase } from '@/core/values/format'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { dispatch } from '@/store/store'

/** Notices of what the scale didn't get, by item. */
const missed = new Map<string, string>()

/**
 * The tills have the new price already. So whoever looks at the shelf meanwhile must still read that the scale sells at the
 * old one. A browser has no scale at all, which is no reason for a notice that stays.
 */
export async function sendToScale(item: StockItemRecord): Promise<void> {
  const code = String(item.PLU)
  showInfo('sending to scale')
  try {
    await dispatch('sendPriceToScale', [item])
    removeToast(missed.get(code) ?? '')
  } catch (error) {
    if (!window.hardwareIPC?.scaleSaveProduct) return void showWarning('Cannot Send to Scale')
    removeToast(missed.get(code) ?? '')
    const message = phrase`Cannot Send to Scale: ${item.Description}. ${tellInPlace(error)}`
    missed.set(code, ToastService.warning(message, undefined, { duration: 0 }))
  }
}
