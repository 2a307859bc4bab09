import { confirmed } from '@/core/dialogs/questions'
import { stillOpen } from '@/core/requests/stillOpen'
import { formatQTY, phrase, roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { shortList } from '@/core/values/shortList'
import { readReturnable } from '@/shared/purchasing/vouchers/returns'
import { readUnfinished, receivedDeliveriesOf } from '@/shared/purchasing/vouchers/vouchers'
import { isOrderReceived } from '@/store/purchasing/stillToReceive'
import type { GrvCaptureRequest, GrvLine } from '@/store/purchasing/stockReceive'
import { dispatch } from '@/store/store'

/**
 * An order can come on two trucks, and be received with the first while the second one's delivery is only saved. The service
 * receives no order twice, so further goods go without it, once the user has seen what came before. Together they can't be
 * more than was ordered, less what went back: then somebody else has received the same goods. Answers null when the user
 * stays.
 */
export async function asRestOfOrder(delivery: GrvCaptureRequest): Promise<GrvCaptureRequest | null> {
  const { purchaseOrder, supplierNumber = '', oldGrvNumber, items } = delivery
  if (!purchaseOrder || !(await isOrderReceived({ dispatch }, delivery))) return delivery
  // It may have been received with this very voucher.
  if (oldGrvNumber) await readUnfinished(oldGrvNumber)
  const [earlier, ordered] = await Promise.all([
    receivedDeliveriesOf(supplierNumber, purchaseOrder),
    dispatch('getItemsInPurchaseOrder', purchaseOrder),
  ])
  const kept = await Promise.all(earlier.map((number) => readReturnable(supplierNumber, number)))
  const came = kept.flatMap(({ lines }) => lines)
  const orderedOf = (PLU: string) =>
    sumOf(
      ordered.filter(({ plu }) => String(plu) === PLU),
      ({ qty }) => qty,
    )
  const isTooMuch = ({ PLU }: GrvLine) => quantityOf(came, PLU) + quantityOf(items, PLU) > orderedOf(PLU)
  const words = `Purchase order ${purchaseOrder} has been received already`
  await stillOpen(Promise.resolve(came), () => {
    if (!earlier.length) return `${words}.`
    const twice = items.find((line) => quantityOf(came, line.PLU) > 0 && isTooMuch(line))
    return twice && phrase`${words}, with ${formatQTY(quantityOf(came, twice.PLU)).trim()} × ${twice.Description}.`
  })
  const further = { ...delivery, purchaseOrder: undefined }
  if (!came.length) return further
  const goods = came.map(({ receivedQty, Description }) => phrase`${formatQTY(receivedQty).trim()} × ${Description}`)
  const isMore = await confirmed({
    title: 'Received before?',
    text: [`${words}, with:`, ...shortList(goods), 'Is this the rest of it?'].join('\n'),
    icon: 'warning',
    confirm: 'Receive the Rest',
    cancel: "Don't Send",
  })
  return isMore ? further : null
}

const quantityOf = (lines: GrvLine[], PLU: string) =>
  roundAmount(
    sumOf(
      lines.filter((line) => line.PLU === PLU),
      ({ receivedQty }) => toNumber(receivedQty),
    ),
    5,
  )
