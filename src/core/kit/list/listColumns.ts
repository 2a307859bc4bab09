import type { Tone } from './tones'
import { displayDate, displayDay } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { isEmpty } from '@/core/values/shapes'
import { currencySymbol, formatCurrency } from '@/core/values/format'

/** Name of a field; of any of the kinds, where a list mixes several kinds of row. */
export type FieldOf<Row> = Row extends unknown ? keyof Row & string : never

/** Where a column's value comes from: a field of the row, or a function under a key of your choice. */
export type ColumnSource<Row> = { key: FieldOf<Row>; value?: undefined } | { key: string; value: (row: Row) => unknown }

/**
 * One column of a record list.
 *
 *     const columns: ListColumn<Invoice>[] = [
 *       { key: 'number', label: 'Number' },
 *       { key: 'customer', label: 'Customer', isName: true },
 *       { key: 'owed', label: 'Owed', format: 'money', value: ({ amount, paid }) => amount - paid, total: true },
 *       { key: 'status', label: 'Status', isChip: true, tone: ({ status }) => (status === 'Paid' ? 'good' : 'warning') },
 *     ]
 */
export type ListColumn<Row> = ColumnSource<Row> & {
  label: string
  /** What kind of value it is, which decides how it is written, aligned and sorted. Text unless stated. */
  format?: 'text' | 'money' | 'quantity' | 'number' | 'percent' | 'date' | 'day' | 'flag'
  /** Most decimals of a figure, where they aren't the usual 2 (money, percent) or 3. */
  decimals?: number
  /** Symbol of the row's own currency, for money that isn't in the store's. */
  symbol?: (row: Row) => string | null | undefined
  /** What such money is sorted by: the amounts in one currency. */
  worth?: (row: Row) => number
  /** The words shown, where the format's won't do. */
  text?: (row: Row) => string
  /** A quiet addition after the words, such as an item's unit. */
  note?: (row: Row) => string | null | undefined
  /** What the row is known by: takes the spare width, heads the card, and names the row's buttons. */
  isName?: boolean
  /** Colour that goes with the words. */
  tone?: (row: Row) => Tone | undefined
  /** Draws the words as a status chip in their tone. */
  isChip?: boolean
  /** Shows the column only while this holds. */
  when?: () => boolean
  sortable?: boolean
  /** Shows the sum below the list, one for each currency. */
  total?: boolean
  /** For a column of fields, such as "120px"; others are as wide as their words. */
  width?: string
  /** Left out on cards, where room is short. */
  wideOnly?: boolean
  /** How a card shows it, where that differs from the table. */
  card?: {
    label?: string
    /** Beside the name, or on a line of its own; both without a label. */
    place?: 'head' | 'line'
    /** Left out while it is empty or 0. */
    isOptional?: boolean
  }
}

const usualDecimals: Partial<Record<string, number>> = { money: 2, percent: 2, quantity: 3, number: 3 }
const usualSymbol = ({ format }: { format?: string }) => (format === 'money' ? currencySymbol.value : '')

export const isFigure = ({ format = 'text' }: { format?: string }) => format in usualDecimals
export const isDate = ({ format }: { format?: string }) => format === 'date' || format === 'day'

export function cellValue<Row>({ key, value }: ColumnSource<Row>, row: Row): unknown {
  return value ? value(row) : (row as Record<string, unknown>)[key]
}

export function cellText<Row>(column: ListColumn<Row>, row: Row): string {
  // A code of digits may arrive as a number, and its column may hand it on as it came.
  if (column.text) return String(column.text(row))
  const value = cellValue(column, row)
  if (isFigure(column)) {
    const figure = toNumber(value, NaN)
    if (!Number.isNaN(figure)) return figureText(column, figure, column.symbol?.(row) || usualSymbol(column))
    // What the service didn't send is a dash, not a zero.
    return isEmpty(value) || Number.isNaN(value) ? '–' : String(value)
  }
  if (column.format === 'flag') return isSet(value) ? 'Yes' : 'No'
  const text = String(value ?? '')
  if (!isDate(column)) return text
  return (column.format === 'date' ? displayDate(text) : displayDay(text)) || '–'
}

export function hasValue<Row>(column: ListColumn<Row>, row: Row): boolean {
  const value = cellValue(column, row)
  return Boolean(isFigure(column) ? toNumber(value) : value)
}

/** One sum for each currency among the rows, since amounts of two currencies don't add up. */
export function columnTotals<Row>(column: ListColumn<Row>, rows: readonly Row[]): string[] {
  const sums = new Map<string, number>()
  const usual = usualSymbol(column)
  for (const row of rows) {
    const symbol = column.symbol?.(row) || usual
    sums.set(symbol, (sums.get(symbol) ?? 0) + toNumber(cellValue(column, row)))
  }
  return [...sums].map(([symbol, sum]) => figureText(column, sum, symbol))
}

function figureText<Row>({ format = 'number', decimals }: ListColumn<Row>, figure: number, symbol: string): string {
  const text = formatCurrency(figure, decimals ?? usualDecimals[format], symbol).trim()
  return format === 'percent' ? `${text} %` : text
}
