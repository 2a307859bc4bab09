import { goTo, router } from '@/core/navigation/router'
import { isSet } from '@/core/values/flags'
import { joinedRows, lineOfVoucher } from '@/shared/capture/lines'
import { commit, dispatch, getters } from '@/store/store'
import { offerToPayVoucher } from './payments'
import { offerToPrintVoucher, type PrintOptions } from './voucherPrinting'

/** The ways into the capture screens, and the way out. `supplier` is the supplier's code. */

type DocumentNumber = number | string

export const startVoucher = (supplier: string) => start({ isGRV: 'true', supplier })
export const startOrder = (supplier: string) => start({ isGRV: 'false', supplier })

/** Receives an approved order as it stands, in a store without a gate. */
export const receiveOrder = (supplier: string, orderNumber: DocumentNumber) =>
  start({ isGRV: 'true', supplier, orderNumber, isConvert: 'true' })

export const receiveSmartInvoice = (supplier: string, invoiceNumber: string) =>
  start({ isGRV: 'true', supplier, invoiceNumber, smartInv: 'true' })

/** Sends goods of a finalised voucher back. */
export const returnVoucher = (supplier: string, grvNumber: DocumentNumber) =>
  start({ isGRV: 'true', isRefund: 'true', supplier, grvNumber })

/** Goes on with a saved voucher. When that can't be read this fails, and nothing has changed. */
export async function resumeVoucher(supplier: string, grvNumber: DocumentNumber): Promise<void> {
  await captureSavedVoucher(grvNumber)
  await goTo({ name: 'resume-saved-grv', query: { isGRV: 'true', supplier, savedGrv: grvNumber } })
}

export const savedVoucherKey = (grvNumber: DocumentNumber) => `saved ${grvNumber}`

/** Makes a saved voucher, with its lines and extra costs, the document being captured. */
export async function captureSavedVoucher(grvNumber: DocumentNumber): Promise<void> {
  const key = savedVoucherKey(grvNumber)
  if (getters.getSentCaptures.includes(key)) return commit('holdSent', key)
  const voucher = await dispatch('readGrv', grvNumber)
  if (isSet(voucher.processed)) throw new Error(`GRV ${grvNumber} has been finalised already.`)
  await dispatch('resetGrvData')
  const rows = (voucher.items ?? []).map((row) => lineOfVoucher(row, 2))
  commit('setItemsToReceive', joinedRows(rows, 2))
  await dispatch('setOtherExpenses', voucher.otherExpenses ?? [])
  commit('setCapturedDocument', {
    key,
    invoiceNumber: String(voucher.invoiceNumber ?? ''),
    deliveryDate: '',
    isSmartInvoice: isSet(voucher.isSmartInvoice),
  })
}

/** What follows a finalised voucher. The dashboard takes the screen's place, so that "back" can't receive it again. */
export async function printAndPay(grvNumber: DocumentNumber, options?: PrintOptions): Promise<void> {
  const screen = router.currentRoute.value
  await offerToPrintVoucher(grvNumber, options)
  if (router.currentRoute.value === screen) await payAndLeave(grvNumber)
}

export async function payAndLeave(grvNumber: DocumentNumber): Promise<void> {
  if (!grvNumber || (await offerToPayVoucher(grvNumber)) !== 'gone') await goTo({ name: 'stock' }, { replace: true })
}

async function start(query: Record<string, DocumentNumber>): Promise<void> {
  await dispatch('resetGrvData')
  await goTo({ name: 'stock-receive-items', query })
}
