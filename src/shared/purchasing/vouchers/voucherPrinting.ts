import { storeDB } from '@/core/storage/currentSession'
import { orFailureNotice } from '@/core/failures/errorHandler'
import { showWarning } from '@/core/messages/messages'
import { ask, confirmed } from '@/core/dialogs/questions'
import { dispatch } from '@/store/store'

export interface PrintOptions {
  /** The store that the voucher belongs to; the current one unless given. */
  storeDB?: string
  /**
   * "a4" asks for no style. "station" is the way of the older screens: in the desktop shell the print service drives the
   * printer itself, and whoever dismisses the choice of style gets the A4 document. "service" does the same in every host.
   */
  way?: 'usual' | 'a4' | 'station' | 'service'
}

/**
 * Offers to print a voucher, and answers whether that was wanted. Ends when the printing has; never fails. One that was
 * just booked has the number 0 where the service named none.
 */
export async function offerToPrintVoucher(
  grvNumber: number | string,
  { storeDB: given, way = 'usual' }: PrintOptions = {},
): Promise<boolean> {
  if (!grvNumber) {
    showWarning(
      'The voucher was saved, but the service named no number for it. Print or pay it from the list of vouchers.',
    )
    return false
  }
  if (!(await confirmed({ title: 'Do you want to Print GRV?', text: `GRV Number : ${grvNumber}` }))) return false
  const style = way === 'a4' ? 'a4' : await chooseStyle(way)
  const database = given || (await storeDB())
  if (style === 'a4') await orFailureNotice(dispatch('printGRVDB', { storeDB: database, grvNumber }))
  if (style === 'receipt')
    await orFailureNotice(
      import('./receiptPrinting').then(({ printReceipt }) => printReceipt(grvNumber, database, way)),
    )
  return true
}

const styleQuestion = { title: 'Please Choose a Print Style', icon: 'info', closeButton: true } as const
const styleNames = { a4: 'A4 Document', receipt: 'Receipt (For POS Computers)' }

async function chooseStyle(way: PrintOptions['way']): Promise<'a4' | 'receipt' | undefined> {
  const { a4, receipt } = styleNames
  if (way === 'station' || way === 'service') {
    return (await confirmed({ ...styleQuestion, confirm: receipt, cancel: a4, closable: true })) ? 'receipt' : 'a4'
  }
  const { by } = await ask({ ...styleQuestion, confirm: a4, deny: receipt, cancel: false, closable: false })
  return by === 'confirm' ? 'a4' : by === 'deny' ? 'receipt' : undefined
}
