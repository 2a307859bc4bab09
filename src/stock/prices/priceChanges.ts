import { shallowReactive, toRaw } from 'vue'
import { toNumber } from '@/core/values/numbers'
import { massPriceFigures, massRepriced, type MassPriceField, type MassPriceFigures } from '@/store/catalogue/prices'
import type { MassPriceChange, MassPriceRow } from '@/store/stockWork/stockMassUpdates'
import type { StockBrowseItem } from '@/store/catalogue/stock'
import type { ItemCode } from '@/store/catalogue/stockItem'
import { priceRow, type PriceRow } from './priceRows'
import type { UploadedPrice } from './requests'

export type PriceChanges = ReturnType<typeof priceChanges>

/**
 * What was typed or uploaded and differs from what is stored. It is kept by item code, apart from the rows, so that it
 * outlives pages and searches, and so that a keystroke concerns only whatever shows that item.
 */
export function priceChanges() {
  const changedItemsMap = shallowReactive(new Map<string, Change>())
  /** What went out since these were loaded: their stored figures may be outdated, so typing them back is a change too. */
  const sentCodes = new Set<string>()
  const figuresOf = (row: PriceRow) => changedItemsMap.get(row.PLU)?.figures ?? row.stored

  function track({ PLU, stored, rate, exchange }: PriceRow, figures: MassPriceFigures, loadedCost = stored.cost): void {
    const { oldCost = loadedCost, oldPrice = stored.price } = toRaw(changedItemsMap).get(PLU) ?? {}
    if (isSame(figures, stored) && !sentCodes.has(PLU)) changedItemsMap.delete(PLU)
    else if (PLU) changedItemsMap.set(PLU, { figures, oldPrice, oldCost, rate, exchange })
  }

  /** A figure that leads to no price changes nothing. */
  function type(row: PriceRow, field: MassPriceField, value: number): void {
    const figures = massRepriced(figuresOf(row), field, value, row)
    if (isAmount(figures.price)) track(row, figures)
  }

  /** The workbook doesn't tell the old figures, so they count as 0. An empty cell is not a price of 0. */
  function takeUpload(uploaded: UploadedPrice[]): { rows: PriceRow[]; leftOut: string[] } {
    const rows = new Map<string, PriceRow>()
    const leftOut: string[] = []
    for (const { PLU, Description, Description2, TaxLabels, ...given } of uploaded) {
      const row = priceRow({ PLU, Description, Description2, TaxLabels })
      const [cost, price] = [toNumber(given.cost, NaN), toNumber(given.price, NaN)]
      if (isAmount(cost) && isAmount(price)) {
        rows.set(row.PLU, row)
        changedItemsMap.delete(row.PLU)
        track(row, massPriceFigures(cost, price, row), NaN)
      } else if (row.PLU) leftOut.push(row.PLU)
    }
    return { rows: [...rows.values()], leftOut }
  }

  /** The changes as a chunk holds them: all of them, or those of some codes. */
  function pending(codes: Iterable<string> = changedItemsMap.keys()): MassPriceChange[] {
    return [...codes].flatMap((plu) => {
      const change = changedItemsMap.get(plu)
      return change
        ? { plu, newCost: change.figures.cost, newPrice: change.figures.price, oldPrice: change.oldPrice }
        : []
    })
  }

  /** The changed ones among the rows, as the all-at-once request holds them. */
  function changedRows(rows: readonly PriceRow[]): MassPriceRow[] {
    return rows.flatMap(({ PLU, Description, Description2, TaxLabels, stored }, originalIndex) => {
      const figures = changedItemsMap.get(PLU)?.figures
      const old = { oldCost: stored.cost, oldPrice: stored.price }
      return figures ? { PLU, Description, Description2, TaxLabels, ...old, ...figures, originalIndex } : []
    })
  }

  /** The items whose stored prices are known, as they were loaded and as they stand now. A workbook doesn't tell the old ones. */
  function comparable(): Record<'before' | 'edited', ItemPrices[]> {
    const known = [...changedItemsMap].filter(([, { oldCost }]) => Number.isFinite(oldCost))
    return {
      before: known.map(([plu, { oldCost, oldPrice }]) => ({ plu, cost: oldCost, price: oldPrice })),
      edited: known.map(([plu, { figures }]) => ({ plu, cost: figures.cost, price: figures.price })),
    }
  }

  /** The prices of an item as it is stored, worked out as the loaded ones were; without one, as they were loaded. */
  function storedPrices(plu: string, item?: Partial<StockBrowseItem> | null): ItemPrices {
    const change = changedItemsMap.get(plu)!
    const [cost, price] = [toNumber(item?.InclCost, change.oldCost), toNumber(item?.SellingIncl, change.oldPrice)]
    const figures = massPriceFigures(cost, price, change)
    return { plu, cost: figures.cost, price: figures.price }
  }

  /** What is stored by now, with the typed prices on top. Answers how many items have got others than were loaded. */
  function renew(current: readonly ItemPrices[], stored: readonly ItemPrices[]): number {
    return current.filter(({ plu, cost, price }, index) => {
      const change = changedItemsMap.get(plu)!
      const now = stored[index]!
      if (isSame(now, { cost: change.oldCost, price: change.oldPrice })) return false
      const figures = massPriceFigures(cost, price, change)
      changedItemsMap.set(plu, { ...change, figures, oldCost: now.cost, oldPrice: now.price })
      return true
    }).length
  }

  function noteSent(codes: Iterable<ItemCode>): void {
    for (const code of codes) sentCodes.add(String(code))
  }

  /** These are stored now, and go on counting as changed. */
  function noteStored(codes: Iterable<ItemCode>): void {
    for (const code of codes) {
      const change = changedItemsMap.get(String(code))!
      const { cost, price } = change.figures
      changedItemsMap.set(String(code), { ...change, oldCost: cost, oldPrice: price })
    }
  }

  /** All that went out is answered, and this was taken: it is stored now. What was typed over it since is still to be sent. */
  function settle(taken: ReadonlyMap<string, MassPriceChange>, rows: readonly PriceRow[]): void {
    sentCodes.clear()
    for (const row of rows) {
      const change = taken.get(row.PLU)
      if (change) row.stored = massPriceFigures(change.newCost, change.newPrice, row)
    }
    for (const [code, { newCost, newPrice }] of taken) {
      const change = changedItemsMap.get(code)
      if (!change) continue
      if (isSame(change.figures, { cost: newCost, price: newPrice })) changedItemsMap.delete(code)
      else changedItemsMap.set(code, { ...change, oldPrice: newPrice, oldCost: newCost })
    }
  }

  /** A row as the services hold it now. Where that is what was typed, it is no change any more. */
  function loaded(row: PriceRow): PriceRow {
    const figures = toRaw(changedItemsMap).get(row.PLU)?.figures
    if (!figures || !isSame(figures, row.stored)) return row
    changedItemsMap.delete(row.PLU)
    sentCodes.delete(row.PLU)
    return row
  }

  return {
    count: () => changedItemsMap.size,
    codes: () => [...changedItemsMap.keys()],
    has: ({ PLU }: PriceRow) => changedItemsMap.has(PLU),
    clear: () => (changedItemsMap.clear(), sentCodes.clear()),
    figuresOf,
    /** For whatever must not follow each keystroke, such as the order of the rows. */
    peek: (row: PriceRow) => toRaw(changedItemsMap).get(row.PLU)?.figures ?? row.stored,
    track,
    type,
    takeUpload,
    pending,
    comparable,
    storedPrices,
    renew,
    changedRows,
    noteSent,
    noteStored,
    settle,
    loaded,
  }
}

/** What two people can change of an item here. */
export interface ItemPrices extends Stored {
  plu: string
}

interface Change {
  figures: MassPriceFigures
  oldPrice: number
  /** As it was loaded, and no figure at all where a workbook gave the cost. */
  oldCost: number
  rate: number
  exchange: number
}

const isSame = (one: Stored, other: Stored) => one.cost === other.cost && one.price === other.price
type Stored = Pick<MassPriceFigures, 'cost' | 'price'>
const isAmount = (figure: number) => Number.isFinite(figure) && figure >= 0
