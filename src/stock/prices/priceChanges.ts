import { shallowReactive, toRaw } from 'vue'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import {
  massPriceFigures,
  massRepriced,
  withVat,
  type MassPriceField,
  type MassPriceFigures,
} from '@/store/catalogue/prices'
import { catalogueRow } from '@/shared/catalogueGrid/cataloguePages'
import type { NewPrice } from '@/shared/itemFields/priceSlips'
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
  const sent = new Map<string, Stored[]>()
  const figuresOf = (row: PriceRow) => changedItemsMap.get(row.PLU)?.figures ?? row.stored

  function track(row: PriceRow, figures: MassPriceFigures, uploaded?: Stored): void {
    const { PLU, Description, stored, isUnlisted, rate, exchange, symbol } = row
    const loaded = { oldCost: isUnlisted ? NaN : stored.cost, oldPrice: stored.price, uploaded }
    const earlier = toRaw(changedItemsMap).get(PLU) ?? loaded
    if (isSame(figures, stored) && !sent.has(PLU)) changedItemsMap.delete(PLU)
    else if (PLU) changedItemsMap.set(PLU, { ...earlier, name: Description || PLU, figures, rate, exchange, symbol })
  }

  /** A figure that leads to no price changes nothing. */
  function type(row: PriceRow, field: MassPriceField, value: number): void {
    const figures = massRepriced(figuresOf(row), field, value, row)
    if (isAmount(figures.price)) track(row, figures)
  }

  /**
   * The workbook doesn't tell the old figures: they are those of the `listed` items. An empty cell is not a price of 0.
   * Whoever raises a column by 5 % there gets prices such as 39.1125, which no till can take.
   * A figure typed here stays where the list only has the stored one, as any exported list does, and so do those of an earlier
   * list that are `kept`.
   */
  function takeUpload(
    uploaded: UploadedPrice[],
    listed: PriceRow[],
    kept: ReadonlySet<string> = new Set(),
  ): { rows: PriceRow[]; leftOut: string[]; disagreeing: string[] } {
    const known = new Map(listed.map((row) => [row.PLU, row]))
    const rows = new Map<string, PriceRow>()
    const leftOut: string[] = []
    const given = new Map<string, string>()
    const disagreeing = new Set<string>()
    for (const { PLU, Description, Description2, TaxLabels, ...figures } of uploaded) {
      const unlisted = { ...priceRow({ PLU, Description, Description2, TaxLabels }), isUnlisted: true }
      const row = known.get(unlisted.PLU) ?? unlisted
      const [cost, price] = [toNumber(figures.cost, NaN), roundAmount(toNumber(figures.price, NaN))]
      if (isAmount(cost) && isAmount(price)) {
        const both = `${cost} ${price}`
        if ((given.get(row.PLU) ?? both) !== both) disagreeing.add(row.PLU)
        given.set(row.PLU, both)
        rows.set(row.PLU, row)
        const change = changedItemsMap.get(row.PLU)
        const held = isTyped(change) || kept.has(row.PLU) ? change!.figures : row.stored
        const next = {
          cost: cost === row.stored.cost ? held.cost : cost,
          price: price === row.stored.price ? held.price : price,
        }
        if (held !== row.stored && isSame(next, held)) continue
        changedItemsMap.delete(row.PLU)
        track(row, massPriceFigures(next.cost, next.price, row), next.cost === cost ? { cost, price } : undefined)
      } else if (row.PLU) leftOut.push(row.PLU)
    }
    return { rows: [...rows.values()], leftOut, disagreeing: [...disagreeing] }
  }

  /** The items that only an earlier list changes: this one has them as they are stored. */
  function changedBefore(uploaded: UploadedPrice[], listed: PriceRow[]): PriceRow[] {
    const given = new Map(uploaded.map((item) => [catalogueRow(item).PLU, item]))
    return listed.filter(({ PLU, stored }) => {
      const item = given.get(PLU)
      const change = changedItemsMap.get(PLU)
      if (!item || !change || isTyped(change)) return false
      const [cost, price] = [item.cost, item.price].map((figure) => roundAmount(toNumber(figure, NaN)))
      return cost === roundAmount(stored.cost) && price === stored.price
    })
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

  /** For the question about those that look mistyped. */
  const newPrices = (): NewPrice[] =>
    [...changedItemsMap].map(([PLU, { name, figures, oldPrice, oldCost, rate, exchange, symbol }]) => {
      const [cost, costBefore] = [figures.cost, toNumber(oldCost)].map(
        (netCost) => withVat(netCost, rate) / exchange,
      ) as [number, number]
      return { name, price: figures.price, oldPrice, cost, oldCost: costBefore, symbol, PLU }
    })

  /** The same for costs, with VAT. Those of a workbook are asked about when it is read. */
  const newCosts = () =>
    [...changedItemsMap.values()]
      .filter(({ figures, uploaded }) => figures.cost !== uploaded?.cost)
      .map(({ name, figures, oldCost, rate, exchange }) => ({
        Description: name,
        unitCost: figures.costIncl,
        oldUnitCost: withVat(oldCost, rate),
        selling: figures.price * exchange,
      }))

  /** The changed ones among the rows, as the all-at-once request holds them. */
  function changedRows(rows: readonly PriceRow[]): MassPriceRow[] {
    return rows.flatMap(({ PLU, Description, Description2, TaxLabels, stored }, originalIndex) => {
      const change = changedItemsMap.get(PLU)
      if (!change) return []
      const { priceFrom: _, ...figures } = change.figures
      const old = { oldCost: stored.cost, oldPrice: stored.price }
      return { PLU, Description, Description2, TaxLabels, ...old, ...figures, originalIndex }
    })
  }

  /** The changed items as they were loaded and as they stand now, without those that only a workbook names. */
  function comparable(): Record<'before' | 'edited', ItemPrices[]> {
    const known = [...changedItemsMap].filter(([, { oldCost }]) => Number.isFinite(oldCost))
    return {
      before: known.map(([plu, { name, oldCost, oldPrice }]) => ({ plu, name, cost: oldCost, price: oldPrice })),
      edited: known.map(([plu, { name, figures }]) => ({ plu, name, cost: figures.cost, price: figures.price })),
    }
  }

  /** An item's prices as they are stored. What went out from here is nobody else's change: it counts as what was loaded. */
  function storedPrices(loaded: ItemPrices, item?: Partial<StockBrowseItem> | null): ItemPrices {
    const [cost, price] = [toNumber(item?.InclCost, loaded.cost), toNumber(item?.SellingIncl, loaded.price)]
    const own = sent.get(loaded.plu) ?? []
    return {
      ...loaded,
      cost: own.some((one) => one.cost === cost) ? loaded.cost : cost,
      price: own.some((one) => one.price === price) ? loaded.price : price,
    }
  }

  /** Takes over what is stored by now, with the typed prices on top. Answers for how many items that is another figure. */
  function renew(current: readonly ItemPrices[], stored: readonly ItemPrices[]): number {
    const renewed = current.filter(({ plu, cost, price }, index) => {
      const change = changedItemsMap.get(plu)!
      const isOther = !isSame(change.figures, { cost, price })
      const figures = isOther ? massPriceFigures(cost, price, change) : change.figures
      changedItemsMap.set(plu, { ...change, figures, oldCost: stored[index]!.cost, oldPrice: stored[index]!.price })
      return isOther
    })
    return renewed.length
  }

  function noteSent(codes: Iterable<ItemCode>): void {
    for (const code of codes) {
      const plu = String(code)
      sent.set(plu, [...(sent.get(plu) ?? []), changedItemsMap.get(plu)!.figures])
    }
  }

  /** What went out at once was taken. It goes on counting as changed until the list is loaded again. */
  function noteTaken(codes: Iterable<ItemCode>): void {
    for (const code of codes) {
      const change = changedItemsMap.get(String(code))!
      changedItemsMap.set(String(code), { ...change, oldCost: change.figures.cost, oldPrice: change.figures.price })
    }
  }

  /** All that went out is answered, and this was taken: it is stored now. What was typed over it since is still to be sent. */
  function settle(taken: ReadonlyMap<string, MassPriceChange>, rows: readonly PriceRow[]): void {
    sent.clear()
    for (const row of rows) {
      const change = taken.get(row.PLU)
      if (change)
        Object.assign(row, { stored: massPriceFigures(change.newCost, change.newPrice, row), isUnlisted: false })
    }
    for (const [code, { newCost, newPrice }] of taken) {
      const change = changedItemsMap.get(code)
      if (!change) continue
      if (isSame(change.figures, { cost: newCost, price: newPrice })) changedItemsMap.delete(code)
      else changedItemsMap.set(code, { ...change, oldPrice: newPrice, oldCost: newCost })
    }
  }

  /** What was typed, to outlive its page. A workbook can be uploaded again, but not what was put right in it here. */
  const typed = () =>
    [...changedItemsMap].filter(([, { figures, uploaded }]) => !uploaded || !isSame(figures, uploaded))

  function takeBack(earlier: ReturnType<typeof typed>): void {
    for (const [code, change] of earlier) changedItemsMap.set(code, change)
  }

  /** A row as the services hold it now. Where that is what was typed, it is no change any more. */
  function loaded(row: PriceRow): PriceRow {
    const figures = toRaw(changedItemsMap).get(row.PLU)?.figures
    if (!figures || !isSame(figures, row.stored)) return row
    changedItemsMap.delete(row.PLU)
    sent.delete(row.PLU)
    return row
  }

  return {
    count: () => changedItemsMap.size,
    codes: () => [...changedItemsMap.keys()],
    has: ({ PLU }: Pick<PriceRow, 'PLU'>) => changedItemsMap.has(PLU),
    clear: () => (changedItemsMap.clear(), sent.clear()),
    figuresOf,
    /** For whatever must not follow each keystroke, such as the order of the rows. */
    peek: (row: PriceRow) => toRaw(changedItemsMap).get(row.PLU)?.figures ?? row.stored,
    track,
    type,
    takeUpload,
    changedBefore,
    typed,
    takeBack,
    pending,
    newPrices,
    newCosts,
    comparable,
    storedPrices,
    renew,
    changedRows,
    noteSent,
    noteTaken,
    settle,
    loaded,
  }
}

/** What two people can change of an item here. */
export interface ItemPrices extends Stored {
  plu: string
  name: string
}

interface Change {
  name: string
  figures: MassPriceFigures
  oldPrice: number
  /** As it was loaded, and no figure at all for an item that only a workbook names. */
  oldCost: number
  /** Those that a workbook gave. */
  uploaded?: Stored
  rate: number
  exchange: number
  symbol?: string
}

const isTyped = (change?: Change) => change !== undefined && change.uploaded === undefined
const isSame = (one: Stored, other: Stored) => one.cost === other.cost && one.price === other.price
type Stored = Pick<MassPriceFigures, 'cost' | 'price'>
const isAmount = (figure: number) => Number.isFinite(figure) && figure >= 0
