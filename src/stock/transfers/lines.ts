/*
 * Works out what the lines of a transfer cost and how they are listed. Amounts of a line and its
 * options meet in `lineTotal`, and `transferTotal` adds up the lines. `itemColumns` leaves it to
 * its caller where price and quantity come from, so different kinds of records can share the
 * columns.
 */
import type { ListColumn } from '@/core/kit/list/listColumns'
import { isSet } from '@/core/values/flags'
import { formatMoney, formatQTY, roundAmount, toPascalCase } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { isLeaving } from '@/store/stockWork/stockTransfer'
import type { NewTransferLine, TransferInstruction } from '@/store/stockWork/transferRecords'

/** The least that can be sent. */
export const leastQty = 0.001

/**
 * Empty entries and those without a `CookingMsg` drop out. `inWords` in the draft builds on this
 * list, so it also decides which options count as an unsaved change.
 */
export const optionsOf = ({ instructions }: NewTransferLine) =>
  (instructions ?? []).filter((option) => option?.CookingMsg)
export const hasOptions = (line: NewTransferLine) => optionsOf(line).length > 0 || isSet(line.hasCookingAvailable)

export const amountOf = (price: unknown, quantity: unknown) => toNumber(price) * toNumber(quantity)

/** The services charge an option by its portions. */
export const optionAmount = (option?: TransferInstruction) => amountOf(option?.Price, option?.count)

/**
 * An option counts by its own `count`, not times `sendQty`: 2 at 3.50 with one option of 0.50
 * counted twice make 7 + 1 = 8.
 */
export function lineTotal(line: NewTransferLine): number {
  if (!isLeaving(line)) return 0
  return amountOf(line.sendPrice, line.sendQty) + sumOf(line.instructions ?? [], optionAmount)
}

/** What a further line for an item comes on top of. */
export function noteOfListed(lines: readonly NewTransferLine[], plu: string): string | undefined {
  // Codes are compared as text, and several lines of one item add up. A sum of 0 gives no note.
  const listed = sumOf(lines, ({ Plu, sendQty }) => (String(Plu) === String(plu) ? sendQty : 0))
  return listed ? `Adds to the ${formatQTY(listed).trim()} listed` : undefined
}

/**
 * Rounded once, after adding, so that fractions of the lines aren't lost one by one.
 */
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
      // The column's value is the bare quantity; the price appears only in `text`.
      value: (line: Line) => figuresOf(line).quantity,
      text: (line) =>
        `${formatMoney(toNumber(figuresOf(line).price))} each X ${formatQTY(toNumber(figuresOf(line).quantity)).trim()}`,
    },
  ]
}
