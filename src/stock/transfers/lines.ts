import type { ListColumn } from '@/core/kit/list/listColumns'
import { isSet } from '@/core/values/flags'
import { formatMoney, formatQTY, roundAmount, toPascalCase } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import type { BelowMinimumRow } from '@/shared/belowMinimum/pickBelowMinimum'
import { isLeaving } from '@/store/stockWork/stockTransfer'
import type {
  IncomingTransferLine,
  NewTransferLine,
  SharedItem,
  SharedItemRow,
  TransferInstruction,
} from '@/store/stockWork/transferRecords'

/** The least that can be sent. */
export const leastQty = 0.001

export function scannedLine(item: SharedItem, sendQty: number): NewTransferLine {
  const { PLU, Description, Description2, SellingIncl, InclCost, QTY, othersQty } = item
  return { Plu: PLU, Description, Description2, cost: InclCost, sendPrice: SellingIncl, sendQty, QTY, othersQty }
}

export function searchedLine(row: SharedItemRow, sendQty: number, hasCookingAvailable: boolean): NewTransferLine {
  const { Plu, Description, Description2, cost, fromPrice } = row
  return { Plu, Description, Description2, cost, sendPrice: fromPrice, sendQty, instructions: [], hasCookingAvailable }
}

/** What would fill the other store's shelf, as far as the stock here goes. Where that isn't known, all of it. */
export function belowMinimumLine(
  { PLU, Description, InclCost, SellingIncl, ideaQty }: BelowMinimumRow,
  inStock?: number,
): NewTransferLine {
  return {
    Plu: PLU,
    Description,
    Description2: '',
    cost: InclCost,
    sendPrice: SellingIncl,
    ideaQty,
    sendQty: Math.min(toNumber(ideaQty), Math.max(0, toNumber(inStock, Infinity))),
    instructions: [],
  }
}

export const optionsOf = ({ instructions }: NewTransferLine) =>
  (instructions ?? []).filter((option) => option?.CookingMsg)
export const hasOptions = (line: NewTransferLine) => optionsOf(line).length > 0 || isSet(line.hasCookingAvailable)

export const amountOf = (price: unknown, quantity: unknown) => toNumber(price) * toNumber(quantity)

/** The services charge an option by its portions. */
export const optionAmount = (option?: TransferInstruction) => amountOf(option?.Price, option?.count)

export function lineTotal(line: NewTransferLine): number {
  if (!isLeaving(line)) return 0
  return amountOf(line.sendPrice, line.sendQty) + sumOf(line.instructions ?? [], optionAmount)
}

/**
 * What a received transfer costs beyond its items: the services charge their options, but name none in a line. They also
 * round, at most by half a cent for each line and for the total, and that is no option.
 */
export function chargedForOptions(lines: readonly IncomingTransferLine[], total: number): number {
  const ofItems = roundAmount(sumOf(lines, ({ Selling, Qty }) => amountOf(Selling, Qty)))
  const beyondItems = roundAmount(total - ofItems)
  return beyondItems > roundAmount((lines.length + 1) * 0.005) ? beyondItems : 0
}

/** What a further line for an item comes on top of. */
export function noteOfListed(lines: readonly NewTransferLine[], plu: string): string | undefined {
  const listed = sumOf(lines, ({ Plu, sendQty }) => (String(Plu) === String(plu) ? sendQty : 0))
  return listed ? `Adds to the ${formatQTY(listed).trim()} listed` : undefined
}

export const transferTotal = (lines: readonly NewTransferLine[]) => roundAmount(sumOf(lines, lineTotal))

/** How a line begins, for its sender and its receiver alike. */
export function itemColumns<Line extends { Plu: string; Description: string; Description2?: string }>(
  figuresOf: (line: Line) => { price: number; quantity: number },
): ListColumn<Line>[] {
  return [
    { key: 'Plu', label: 'PLU', value: ({ Plu }: Line) => String(Plu || 'N/A').toUpperCase() },
    {
      key: 'Description',
      label: 'Description',
      isName: true,
      value: ({ Description }: Line) => toPascalCase(Description || 'No Description'),
      note: ({ Description2 }) => Description2,
    },
    {
      key: 'quantity',
      label: 'Price and Quantity',
      format: 'quantity',
      value: (line: Line) => figuresOf(line).quantity,
      text: (line) =>
        `${formatMoney(toNumber(figuresOf(line).price))} each X ${formatQTY(toNumber(figuresOf(line).quantity)).trim()}`,
    },
  ]
}
