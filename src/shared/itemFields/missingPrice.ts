import { confirmed } from '@/core/dialogs/questions'
import { toNumber } from '@/core/values/numbers'
import type { StockItemRecord } from '@/store/catalogue/stockItem'

/**
 * Asks about a new item that has a cost but no selling price. Enter in the field of the cost is enough to save it, and the
 * tills would give it away.
 */
export async function maySellAtItsPrice(item: StockItemRecord): Promise<boolean> {
  if (!toNumber(item.InclCost) || toNumber(item.SellingIncl) || item.StockSetting.AskForPrice) return true
  return confirmed({
    title: 'Save it without a selling price?',
    text: `Until it has one, the tills sell ${item.Description} for nothing.`,
    icon: 'warning',
    confirm: 'Save Without Price',
    cancel: 'Back',
  })
}
