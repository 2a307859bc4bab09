import { ref } from 'vue'
import { orFailureNotice } from '@/core/failures/errorHandler'
import { shownLoads } from '@/core/navigation/holding'
import { phrase } from '@/core/values/format'
import type { StockItemRecord } from './stockItem'

type Item = Pick<StockItemRecord, 'Description' | 'QTY'>

/**
 * What a question about an item's quantity says of it. After a lost answer the item is read again, since only its quantity
 * tells whether the change was booked. `forget` ends that together with the question.
 */
export function quantityOnHand(item: Item, read: () => Promise<Item>) {
  const onHand = ref(item.QTY)
  async function readAgain() {
    onHand.value = (await orFailureNotice(read(), 'Could not read the quantity again'))?.QTY ?? onHand.value
  }
  shownLoads.add(readAgain)
  return {
    get text() {
      return phrase`Description : ${item.Description}\nCurrent QTY : ${onHand.value}`
    },
    forget: () => void shownLoads.delete(readAgain),
  }
}
