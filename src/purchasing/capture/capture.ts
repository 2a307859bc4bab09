import { onScopeDispose, watch } from 'vue'
import { useLoad } from '@/core/kit/load'
import { showWarning } from '@/core/messages/messages'
import { goTo } from '@/core/navigation/router'
import { joinedRows } from '@/shared/capture/lines'
import { captureSavedVoucher, savedVoucherKey } from '@/shared/purchasing/vouchers'
import { requireRates } from '@/shared/tax/rates'
import type { GrvCaptureRequest, SupplierReceivingInfo } from '@/store/purchasing/stockReceive'
import { commit, dispatch, getters } from '@/store/store'
import { namesSource, readSource, type CaptureAddress, type Source, type SourceOptions } from './sources'

export type Capture = ReturnType<typeof useCapture>

/**
 * The document that a capture screen works on. Its lines, extra costs and head live in the data store, so that they are
 * still there after a look at another screen.
 */
export function useCapture(address: CaptureAddress, options: SourceOptions) {
  const code = address.supplier || getters.getSelectedSupplierCode
  const keyOfNew = `new ${code}`
  let isGone = false
  onScopeDispose(() => (isGone = true), true)

  /** The supplier, once everything has arrived that a line is priced with. */
  const supplier = useLoad(open, null, { immediate: Boolean(code) })
  if (!code) {
    showWarning('Please Select A Supplier')
    void goTo({ name: 'stock-received-supplier' }, { replace: true })
  }

  async function open(): Promise<SupplierReceivingInfo | null> {
    const details = dispatch('getSupplierInfo', code!)
    const [info, source] = await Promise.all([
      details,
      namesSource(address) ? readSource(address, details, options) : null,
      requireRates(),
    ])
    if (isGone) return null
    await (address.savedGrv ? resume() : begin(source))
    commit('setSelectedSupplierCode', code)
    return { ...info, SuppCode: code! }
  }

  /** A sheet that stays open once its document was taken goes on with the supplier's next one. */
  watch(
    () => getters.getCapturedDocument,
    (held) => {
      if (held || !supplier.isLoaded) return
      commit('setSelectedSupplierCode', code)
      commit('setCapturedDocument', { key: keyOfNew, invoiceNumber: '', deliveryDate: '', isSmartInvoice: false })
    },
  )

  /** After a reload the voucher is no longer held, and is read again. */
  async function resume() {
    if (getters.getCapturedDocument?.key !== savedVoucherKey(address.savedGrv))
      await captureSavedVoucher(address.savedGrv)
  }

  /** A new document goes on with the lines that were left for this supplier. */
  async function begin(source: Source | null) {
    const key = source ? JSON.stringify(address) : keyOfNew
    if (getters.getSentCaptures.includes(key)) return commit('holdSent', key)
    const held = getters.getCapturedDocument
    if (!source && held?.key === key) return
    if (source || held) await dispatch('resetGrvData')
    const { invoiceNumber, isSmartInvoice } = { ...address, ...source }
    commit('setCapturedDocument', { key, invoiceNumber, deliveryDate: '', isSmartInvoice })
    if (!source) return
    commit('setItemsToReceive', joinedRows(source.lines, options.decimals))
    await dispatch('setOtherExpenses', source.expenses)
  }

  function request(): GrvCaptureRequest {
    const { invoiceNumber, deliveryDate, isSmartInvoice } = getters.getCapturedDocument!
    return {
      invoiceNumber: invoiceNumber.trim(),
      deliveryDate,
      purchaseOrder: address.orderNumber || undefined,
      items: getters.getItemsToReceive,
      otherExpenses: getters.getOtherExpenses,
      isSmartInvoice,
      refund: Boolean(address.grvNumber),
      oldGrvNumber: address.savedGrv || address.grvNumber || undefined,
    }
  }

  return { address, supplier, request }
}
