import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { isRecord } from '@/core/values/shapes'
import { returnedOf, type Returned } from '@/shared/refunds/returned'

/** A line or an instruction as the tills wrote it, each version under names of its own. */
export type SoldLine = Record<string, unknown>

/** How an item was to be prepared, and what that costs. */
export interface Instruction extends SoldLine {
  CookingMsg: string
  CookingNum: unknown
  /** Of one. */
  Price: number
  count: number
  originalCount: number
}

/** One row of the refund. It keeps whatever else the invoice's line held, since that travels back. */
export interface RefundLine extends SoldLine {
  uniqueKey: string
  Plu: string
  Description: string
  /** How much is refunded. */
  Qty: number
  originalQty: number
  /** How much of it earlier credit notes have taken back. */
  returnedQty: number
  Unit: number
  Discount: number
  originalDiscount: number
  VAT: number
  originalVAT: number
  instructions: Instruction[]
  /** Ticked, so it is refunded. */
  active: boolean
}

/** Some tills write an item's instructions into its line, some as lines behind it, some both. */
export function groupRefundLines(items: SoldLine[]): RefundLine[] {
  const lines: RefundLine[] = []
  for (const [position, item] of items.entries()) {
    const last = lines.at(-1)
    if (!isInstructionLine(item)) lines.push(itemRow(item, position))
    else if (!last) lines.push(instructionRow(item, position))
    else last.instructions = dedupeInstructions([...last.instructions, instructionFromLine(item)])
  }
  return lines
}

/** With what earlier credit notes have taken back of each line, which then begins with the rest. */
export function withReturned(lines: RefundLine[], returned: Returned): RefundLine[] {
  const quantities = returnedOf(lines, returned)
  return lines.map((line, index) => {
    const returnedQty = quantities[index]!
    return returnedQty ? { ...line, returnedQty, Qty: roundAmount(line.originalQty - returnedQty, 3) } : line
  })
}

export const isRefundable = ({ originalQty }: RefundLine) => originalQty >= 0
export const isLeft = ({ originalQty, returnedQty }: RefundLine) => !returnedQty || returnedQty < originalQty

function itemRow(item: SoldLine, position: number): RefundLine {
  const Plu = pluOf(item)
  const Qty = toNumber(item.Qty)
  const Discount = toNumber(item.Discount)
  const VAT = toNumber(item.vat ?? item.VAT)
  return {
    ...item,
    Plu,
    Description: textOf(item.Description),
    Qty,
    originalQty: Qty,
    returnedQty: 0,
    Unit: toNumber(item.Unit),
    Discount,
    originalDiscount: Discount,
    VAT,
    originalVAT: VAT,
    instructions: normalizeInstructions(item.instructions),
    active: false,
    uniqueKey: `${Plu || 'nop'}-${textOf(item.saleline ?? item.SaleLine ?? item.saleLine) || 's'}-${position}`,
  }
}

/** An instruction with no item before it is refunded by itself. */
function instructionRow(item: SoldLine, position: number): RefundLine {
  const { CookingMsg, Price } = instructionFromLine(item)
  const line = { ...item, Description: CookingMsg || 'Instruction', Qty: toNumber(item.Qty) || 1, Unit: Price }
  return { ...itemRow(line, position), instructions: [], uniqueKey: `orphan-inst-${position}` }
}

function isInstructionLine(line: SoldLine): boolean {
  const isNamed = textOf(line.CookingMsg, line.cookingMsg) || textOf(line.CookingNum ?? line.cookingNum)
  return !pluOf(line) && (Boolean(isNamed) || normalizeInstructions(line.instructions).length === 0)
}

function instructionFromLine(line: SoldLine): Instruction {
  const count = countOf(line)
  const share = count > 0 ? toNumber(line.Line, NaN) / count : NaN
  return normalized({
    CookingMsg: wordsOf(line),
    CookingNum: line.CookingNum ?? line.cookingNum,
    Price: toNumber(line.Unit) || toNumber(share, toNumber(line.Price)),
    count,
    StockCode: line.StockCode || line.stockCode || line.Plu || line.PLU,
  })
}

function dedupeInstructions(instructions: Instruction[]): Instruction[] {
  const keys = instructions.map(({ CookingNum, CookingMsg, Price }) =>
    textOf(CookingNum) ? `n:${textOf(CookingNum)}` : `m:${CookingMsg.toLowerCase()}|${Price}`,
  )
  return instructions.filter((_, index) => keys.indexOf(keys[index]!) === index)
}

function normalizeInstructions(entries: unknown): Instruction[] {
  return Array.isArray(entries) ? entries.filter(isRecord).map(normalized) : []
}

function normalized(entry: SoldLine): Instruction {
  const count = countOf(entry)
  return {
    ...entry,
    CookingMsg: wordsOf(entry),
    CookingNum: entry.CookingNum ?? entry.cookingNum,
    Price: toNumber(entry.Price),
    count,
    originalCount: toNumber(entry.originalCount ?? count) || 1,
  }
}

const pluOf = ({ Plu, PLU, plu }: SoldLine) => textOf(Plu, PLU, plu)
const countOf = ({ count, Count, Qty }: SoldLine) => toNumber(count ?? Count ?? Qty) || 1
const wordsOf = (entry: SoldLine) =>
  textOf(entry.CookingMsg, entry.cookingMsg, entry.Message, entry.message, entry.Description, entry.description)

/** The first of the values that isn't blank. */
function textOf(...values: unknown[]): string {
  return values.map((value) => String(value ?? '').trim()).find(Boolean) ?? ''
}
