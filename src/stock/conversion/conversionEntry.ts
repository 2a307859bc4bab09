import { isMeant, type Doubt } from '@/core/dialogs/doubts'
import { mayBeBooked } from '@/core/requests/repeats'
import { currencySymbol } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { costDoubt } from '@/shared/capture/lines/costSlips'
import { worthOf } from '@/shared/currencies/worth'
import type { ChosenItem } from '@/shared/itemSearch/ItemChoice.vue'
import { removesTooMuch } from '@/store/catalogue/quantityQuestions'
import type { StockConversion } from '@/store/stockWork/stockAdjustments'

/** An item with the quantity that is used up or produced of it, as far as they are entered. */
export interface ConversionLine<Item extends ChosenItem = ChosenItem> {
  item: Item | null
  quantity: number | null
}

/** An item of the quick search, with its figures as numbers. */
export interface ItemDetails extends ChosenItem {
  SellingIncl: number
  InclCost: number
  QTY: number
}

let lastKey = 0
export const newLine = <Item extends ChosenItem>() => ({
  key: (lastKey += 1),
  item: null as Item | null,
  quantity: null as number | null,
})

export function conversionOf(
  source: ConversionLine,
  produced: ConversionLine[],
  updatesCost: boolean,
): StockConversion {
  return {
    fromPlu: source.item?.PLU,
    fromQty: source.quantity ?? 0,
    updateReceiverCost: updatesCost,
    receivers: produced.map(({ item, quantity }) => ({ PLU: item?.PLU, toQty: quantity ?? 0 })),
  }
}

/** The value used up is shared equally between the produced lines, whatever their quantities. Costs are without VAT. */
export function previewOf(
  source: ConversionLine<ItemDetails>,
  produced: ConversionLine<ItemDetails>[],
  updatesCost: boolean,
) {
  const valid = produced.flatMap(({ item, quantity }) => (item && quantity && quantity > 0 ? { item, quantity } : []))
  const consumedValue = (source.item?.InclCost ?? 0) * (source.quantity ?? 0)
  const valuePerReceiver = valid.length ? consumedValue / valid.length : 0
  const rows = valid.map(({ item, quantity }) => {
    const formulaCost = valuePerReceiver / quantity
    const appliedCost = updatesCost ? formulaCost : item.InclCost
    return {
      ...item,
      quantity,
      newQty: item.QTY + quantity,
      formulaCost,
      appliedCost,
      delta: appliedCost - item.InclCost,
    }
  })
  return {
    rows,
    consumedValue,
    valuePerReceiver,
    sourceQtyAfter: (source.item?.QTY ?? 0) - (source.quantity ?? 0),
    totalProduced: sumOf(rows, ({ quantity }) => quantity),
    projectedValue: sumOf(rows, ({ appliedCost, quantity }) => appliedCost * quantity),
  }
}

export type PreviewRow = ReturnType<typeof previewOf>['rows'][number]

/** A slip in a quantity, or the wrong item, takes more than there is, or changes what a whole shelf is worth. */
export async function isConversionMeant(
  { item, quantity }: ConversionLine<ItemDetails>,
  rows: PreviewRow[],
): Promise<boolean> {
  // After a lost answer the user is asked anyway, and what was used up may be gone from the stock already.
  if (!item || (await mayBeBooked(`Conversion of ${item.PLU}`))) return true
  const confirm = 'Convert All the Same'
  return isMeant(removesTooMuch(item, quantity ?? 0, confirm), costSlips(rows, confirm))
}

function costSlips(rows: PreviewRow[], confirm: string): Doubt | undefined {
  const costs = rows.map(({ Description, appliedCost, InclCost, SellingIncl, symbol }) => ({
    Description,
    unitCost: appliedCost,
    oldUnitCost: InclCost,
    selling: worthOf(SellingIncl, symbol),
  }))
  return costDoubt(costs, currencySymbol.value, confirm)
}

/** Older and newer services spell the fields in two ways. Items without a code are left out. */
export function detailsOf(items: object[]): ItemDetails[] {
  return (items as Record<string, unknown>[]).flatMap((item) => {
    const PLU = String(item.PLU ?? '').trim()
    const figure = (...names: string[]) =>
      toNumber(names.map((name) => item[name]).find((value) => (value ?? '') !== ''))
    if (!PLU) return []
    return {
      PLU,
      Description: String(item.Description || item.description || PLU),
      SellingIncl: figure('SellingIncl', 'sellingIncl'),
      InclCost: figure('inclCost', 'InclCost'),
      QTY: figure('qty', 'QTY'),
      symbol: item.symbol as string | undefined,
    }
  })
}
