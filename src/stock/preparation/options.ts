import { isSet } from '@/core/values/flags'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { ChosenItem } from '@/shared/itemSearch/ItemChoice.vue'
import type { CookingMessage } from '@/store/catalogue/cookingInstructions'
import { rateOf } from '@/store/finance/currencies'
import { dispatch, getters } from '@/store/store'

/** An option while it is typed. */
export interface OptionDraft {
  name: string
  price: number | null
  quantity: number | null
  waits: boolean
  /** The item whose stock is deducted when the option is picked. */
  item: LinkedItem | null
}

type LinkedItem = ChosenItem & { currency?: number }

export function draftOf(option?: CookingMessage): OptionDraft {
  return {
    name: option?.CookingMsg ?? '',
    price: toNumber(option?.Price),
    quantity: toNumber(option?.Qty, 1),
    waits: isSet(option?.Wait),
    item: option?.StockCode ? { PLU: option.StockCode, Description: option.StockCode } : null,
  }
}

export function optionOf({ name, price, quantity, waits, item }: OptionDraft): Omit<CookingMessage, 'CookingNum'> {
  return { CookingMsg: name, Price: price ?? 0, Qty: quantity ?? 1, Wait: waits, StockCode: String(item?.PLU ?? '') }
}

/** What the item sells for, in the store's currency as every option's price is. Fails rather than answer 0. */
export async function productPrice(linked: LinkedItem): Promise<number> {
  const item = linked.SellingIncl === undefined ? await dispatch('getItemByPLU', linked.PLU) : linked
  const price = toNumber(item?.SellingIncl, NaN)
  if (!item || Number.isNaN(price)) throw new Error(`No price was found for the item ${linked.PLU}.`)
  await dispatch('requireCurrencies')
  return roundAmount(price * rateOf(getters.getCurrencyById(item.currency)))
}
