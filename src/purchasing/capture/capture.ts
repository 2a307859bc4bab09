import { computed, shallowRef } from 'vue'
import { quietly } from '@/core/failures/errorHandler'
import { useLoad } from '@/core/kit/load'
import { hold } from '@/core/navigation/waiting/holding'
import { joinedRows, lineOfInvoice, lineOfOrder } from '@/shared/capture/lines/lines'
import { atShelfPrices } from '@/shared/capture/lines/shelfPrices'
import { isCredit } from '@/shared/purchasing/vouchers/credits'
import type { Returnable } from '@/shared/purchasing/vouchers/returns'
import { leaveForSupplierChoice } from '@/shared/purchasing/choosing/supplierChoice'
import { requireRates } from '@/shared/tax/rates'
import type {
  CapturedDocument,
  GrvCaptureRequest,
  GrvLine,
  SupplierReceivingInfo,
} from '@/store/purchasing/stockReceive'
import { commit, dispatch, getters } from '@/store/store'
import { offerKeptCapture } from './keptCapture'
import { readSource, type CaptureAddress, type SourceOptions } from './sources'

export type Capture = ReturnType<typeof useCapture>

/**
 * The document that a capture screen works on. Its lines, other expenses and head live in the data store, so that they are
 * still there after a look at another screen.
 */
export function useCapture(address: CaptureAddress, options: SourceOptions) {
  const code = address.supplier || getters.getSelectedSupplierCode

  /**
   * The supplier, once everything has arrived that a line is priced with. The client waits for it: the document that
   * arrives takes the place of the one before.
   */
  const supplier = useLoad(() => hold(open), null, { immediate: Boolean(code) })
  if (!code) void leaveForSupplierChoice()
  /** The lines of the order, invoice or delivery that the goods come from. Until somebody counts them, its quantities stand. */
  const origin = shallowRef<GrvLine[]>([])
  /** What can still go back of the delivery whose goods are returned. */
  const returnable = shallowRef<Returnable>()

  async function open(): Promise<SupplierReceivingInfo> {
    if (!getters.isCaptureChanged || getters.getCapturedDocument.key !== address.key)
      await offerKeptCapture(address.key)
    const isHeld = getters.getCapturedDocument.key === address.key
    const isChanged = isHeld && getters.isCaptureChanged
    const details = dispatch('getSupplierInfo', code!)
    const delivery = address.grvNumber ? readDelivery() : undefined
    const left = delivery && quietly(delivery)
    const [info, source] = await Promise.all([
      details,
      isHeld ? null : readSource(address, { supplier: details, delivery }, options),
      requireRates(),
    ])
    const held = source ?? {
      document: getters.getCapturedDocument,
      itemsToReceive: getters.getItemsToReceive,
      otherExpenses: getters.getOtherExpenses,
    }
    const [itemsToReceive] = await Promise.all([atShelfPrices(held.itemsToReceive, info), priceLineInHand(info)])
    const opened = {
      supplierCode: code!,
      supplierName: info.supplierName,
      begunBy: getters.getCurrentUser.Username,
      isNewDelivery: address.isVoucher && !address.grvNumber && !address.savedGrv,
    }
    if (isChanged) commit('setItemsToReceive', itemsToReceive)
    else commit('beginCapture', { ...held, itemsToReceive, document: { ...held.document, ...opened } })
    commit('setSelectedSupplierCode', code)
    returnable.value = await (isSavedReturn() ? quietly(readSavedDelivery()) : left)
    origin.value = await linesOfOrigin(info)
    return { ...info, SuppCode: code! }
  }

  /** A page that is gone may have left it yesterday, before the item got another price. */
  async function priceLineInHand(info: SupplierReceivingInfo) {
    const left = getters.getLineInHand
    const [line] = await atShelfPrices(left ? [left.line] : [], info)
    if (left && line) commit('setLineInHand', { ...left, line })
  }

  /** A new document begins with all lines of its origin, a saved one only with those that were left on it. */
  async function linesOfOrigin({ tpin }: SupplierReceivingInfo): Promise<GrvLine[]> {
    const { document, itemsToReceive } = getters.getBegunCapture
    const { invoiceNumber, purchaseOrder, isSmartInvoice } = document
    if (!address.savedGrv) return itemsToReceive
    if (isSavedReturn()) return returnable.value?.lines ?? itemsToReceive
    if (purchaseOrder) {
      const ordered = await quietly(dispatch('getItemsInPurchaseOrder', purchaseOrder))
      return joinedRows((ordered ?? []).map((row) => lineOfOrder(row, options.decimals)))
    }
    if (!isSmartInvoice) return []
    const invoiced = await quietly(dispatch('getZRAItemsByInvoice', { invoiceNumber, tpin }))
    return joinedRows((invoiced ?? []).map((row) => lineOfInvoice(row, options.decimals)))
  }

  async function readDelivery(): Promise<Returnable> {
    const { readReturnable } = await import('@/shared/purchasing/vouchers/returns')
    return readReturnable(code!, address.grvNumber, options.decimals)
  }

  async function readSavedDelivery(): Promise<Returnable | undefined> {
    const { readReturnableOn } = await import('@/shared/purchasing/vouchers/returns')
    const credit = getters.getBegunCapture.document.invoiceNumber
    return readReturnableOn(code!, { savedGrv: address.savedGrv, credit })
  }

  /** Whether goods go back. A return that was saved tells by the number that it was saved under. */
  const isSavedReturn = () => Boolean(address.savedGrv) && isCredit(getters.getBegunCapture.document.invoiceNumber)
  const isReturn = () => Boolean(address.grvNumber) || isSavedReturn()

  function request(): GrvCaptureRequest {
    const { invoiceNumber, deliveryDate, isSmartInvoice, purchaseOrder } = getters.getCapturedDocument
    return {
      invoiceNumber: invoiceNumber.trim(),
      supplierNumber: code!,
      deliveryDate,
      purchaseOrder,
      items: getters.getItemsToReceive,
      otherExpenses: getters.getOtherExpenses,
      isSmartInvoice,
      eInvoice: address.isSmartInvoice ? address.invoiceNumber : undefined,
      refund: isReturn(),
      isSavedReturn: isSavedReturn(),
      oldGrvNumber: address.savedGrv || address.grvNumber || undefined,
    }
  }

  return { address, code, supplier, origin, returnable, isReturn, request }
}

/** For a field that outlives the screen, as the lines do. */
export function headField<Name extends keyof CapturedDocument>(name: Name) {
  return computed({
    get: () => getters.getCapturedDocument[name],
    set: (value: CapturedDocument[Name]) =>
      commit('setCapturedDocument', { ...getters.getCapturedDocument, [name]: value }),
  })
}
