import { displayDate, displayDay } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { formatCurrency, formatMoney, formatQTY } from '@/core/values/format'

type Format = 'text' | 'money' | 'quantity' | 'number' | 'percent' | 'date' | 'day' | 'flag'

/** One column of a record list. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- columns are often stated before their rows are typed
export interface ListColumn<Row extends object = any> {
  /** Field of the row; a slot `cell-<key>` draws the cell itself. */
  key: string
  label: string
  format?: Format | ((value: unknown, row: Row) => string)
  /** Symbol of the row's own currency, for money that isn't in the store's. */
  symbol?: (row: Row) => string | null | undefined
  /** Where the value isn't the field itself. */
  value?: (row: Row) => unknown
  sortable?: boolean
  /** Shows the sum of the rows found below the list. */
  total?: boolean
  width?: string
  /** Left out on cards, where room is short. */
  wideOnly?: boolean
  /** How a card shows it, where that differs from the table. */
  card?: {
    label?: string
    /** Beside the first column, or on a line of its own; both without a label. */
    place?: 'head' | 'line'
    /** Left out while it is empty or 0. */
    isOptional?: boolean
  }
  /** Colour that goes with the words. */
  tone?: (row: Row) => 'good' | 'bad' | 'muted' | '' | undefined
}

const figures = ['money', 'quantity', 'number', 'percent']

const formats: Record<Format, (value: unknown) => string> = {
  text: (value) => String(value ?? ''),
  money: (value) => formatMoney(value as number),
  quantity: (value) => formatQTY(value as number).trim(),
  number: (value) =>
    value === null || value === undefined || value === '' ? '' : toNumber(value).toLocaleString('en-GB'),
  percent: (value) => `${toNumber(value).toLocaleString('en-GB', { maximumFractionDigits: 2 })} %`,
  date: (value) => displayDate(value as string),
  day: (value) => displayDay(value as string),
  flag: (value) => (isSet(value) ? 'Yes' : 'No'),
}

export const isFigure = (column: ListColumn) => typeof column.format === 'string' && figures.includes(column.format)

export function cellValue<Row extends object>(column: ListColumn<Row>, row: Row): unknown {
  return column.value ? column.value(row) : (row as Record<string, unknown>)[column.key]
}

export function cellText<Row extends object>(column: ListColumn<Row>, row: Row): string {
  const value = cellValue(column, row)
  if (typeof column.format === 'function') return column.format(value, row)
  const symbol = column.symbol?.(row)
  return symbol ? formatCurrency(toNumber(value), 2, symbol) : formats[column.format ?? 'text'](value)
}

export function hasValue<Row extends object>(column: ListColumn<Row>, row: Row): boolean {
  const value = cellValue(column, row)
  return Boolean(isFigure(column) ? toNumber(value) : value)
}

/** What the search compares: figures as people type them, without symbol and commas. */
export function searchText<Row extends object>(column: ListColumn<Row>, row: Row): string {
  return isFigure(column) ? String(cellValue(column, row) ?? '') : cellText(column, row)
}

export function columnTotal<Row extends object>(column: ListColumn<Row>, rows: Row[]): string {
  const sum = rows.reduce((total, row) => total + toNumber(cellValue(column, row)), 0)
  return formats[typeof column.format === 'string' ? column.format : 'number'](sum)
}

const collator = new Intl.Collator('en', { numeric: true, sensitivity: 'base' })

/** Figures by size, texts as a person orders them. */
export function sortRows<Row extends object>(rows: Row[], column: ListColumn<Row>, descending: boolean): Row[] {
  const keyed = rows.map((row) => ({ row, key: cellValue(column, row) }))
  const compare = isFigure(column)
    ? (a: unknown, b: unknown) => toNumber(a) - toNumber(b)
    : (a: unknown, b: unknown) => collator.compare(String(a ?? ''), String(b ?? ''))
  keyed.sort((a, b) => (descending ? compare(b.key, a.key) : compare(a.key, b.key)))
  return keyed.map(({ row }) => row)
}

/** Every word must occur somewhere in the row. */
export function matcher(text: string): (searched: string) => boolean {
  const words = text.toLowerCase().split(/\s+/).filter(Boolean)
  return (searched) => words.every((word) => searched.includes(word))
}
