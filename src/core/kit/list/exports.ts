import { lightFormat } from 'date-fns'
import { cellValue, isFigure, type ColumnSource, type FieldOf, type ListColumn } from './listColumns'
import { isServerDateTime, serverDateTimeText } from '@/core/values/dates'
import { currencySymbol } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { isRecord } from '@/core/values/shapes'
import { openFile, plainName, type FileContent } from '@/core/hosts/files'
import { isPhoneWrapper } from '@/core/hosts/host'

/** One column of a file: a field of each row, or a `value` worked out from it. */
export type ExportColumn<Row> = ColumnSource<Row> & { label: string } & Pick<ListColumn<Row>, 'format' | 'symbol'>

const csvType = 'text/csv;charset=utf-8'
const xlsxType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

/** The one CSV form of the client: byte-order mark, headings, CR LF between lines. */
export function toCsv<Row>(rows: readonly Row[], given: ExportColumn<Row>[], { delimiter = ',' } = {}): string {
  const columns = withCurrencies(rows, given)
  const line = (values: unknown[]) => values.map((value) => csvField(value, delimiter)).join(delimiter)
  const lines = [
    line(columns.map(({ label }) => label)),
    ...rows.map((row) => line(columns.map((column) => cellValue(column, row)))),
  ]
  return `\uFEFF${lines.join('\r\n')}`
}

function csvField(value: unknown, delimiter: string): string {
  const text = csvText(value)
  const needsQuotes = text.includes(delimiter) || /["\r\n]/.test(text)
  return needsQuotes ? `"${text.replaceAll('"', '""')}"` : text
}

/** A spreadsheet runs a cell that begins like a formula, so such a text gets an apostrophe. Figures stay figures. */
export function csvText(value: unknown): string {
  const text = String(value ?? '')
  const isPlainFigure = typeof value === 'number' || /^-?[\d.,]*%?$/.test(text)
  return /^[=+\-@\t\r]/.test(text) && !isPlainFigure ? `'${text}` : text
}

/** "stock_2026-05-09T14-03-07.csv", in local time. */
export function buildExportFileName(base: string, extension: string): string {
  return `${base}_${lightFormat(new Date(), "yyyy-MM-dd'T'HH-mm-ss")}.${extension}`
}

/** A workbook with one sheet, headings first; numbers stay numbers. */
async function toXlsx<Row>(rows: readonly Row[], given: ExportColumn<Row>[]): Promise<Blob> {
  const columns = withCurrencies(rows, given)
  const { default: writeExcelFile } = await import('write-excel-file/browser')
  const cells = rows.map((row) => columns.map((column) => cell(figureOr(cellValue(column, row), column))))
  const headings = columns.map(({ key, label }) => ({ value: label || key, fontWeight: 'bold' as const }))
  return writeExcelFile([headings, ...cells], { sheet: 'Sheet1' }).toBlob()
}

/** An amount that arrived as text: a spreadsheet adds up numbers alone. */
function figureOr(value: unknown, column: { format?: string }): unknown {
  const figure = isFigure(column) ? toNumber(value, NaN) : NaN
  return Number.isNaN(figure) ? value : figure
}

function cell(value: unknown) {
  if (value === null || value === undefined) return null
  return { value: typeof value === 'number' || typeof value === 'boolean' ? value : String(value) }
}

/** Writes the rows and hands the file to the host. Returns its name, or null when the user didn't get it and knows why. */
export async function exportRows<Row>(
  rows: readonly Row[],
  columns: ExportColumn<Row>[],
  base: string,
  type: 'csv' | 'xlsx' = 'csv',
  delimiter = ',',
): Promise<string | null> {
  if (columns.length === 0) throw new Error('No columns to export')
  const name = buildExportFileName(base, type)
  const isHandedOver =
    type === 'xlsx'
      ? await openLocalXlsx(await toXlsx(rows, columns), name)
      : await openFile({ data: toCsv(rows, columns, { delimiter }), headers: { 'content-type': csvType } }, name)
  return isHandedOver ? name : null
}

/** Amounts in other currencies than the store's get a column that names each one's: nobody shall add dollars to kwacha. */
function withCurrencies<Row>(rows: readonly Row[], columns: ExportColumn<Row>[]): ExportColumn<Row>[] {
  return columns.flatMap((column) => {
    const currencyOf = (row: Row) => column.symbol?.(row) || currencySymbol.value
    const isMixed = rows.some((row) => currencyOf(row) !== currencySymbol.value)
    return isMixed ? [column, { key: `${column.key}Currency`, label: 'Currency', value: currencyOf }] : [column]
  })
}

/** Hands over a file that a screen built itself; a phone offers it to its other apps. False when the user didn't get it and knows why. */
export async function saveExportFile(content: FileContent, type: string, name: string): Promise<boolean> {
  if (isPhoneWrapper()) {
    try {
      await (await import('@/core/hosts/phoneFiles')).shareFile(content, plainName(name))
      return true
    } catch (error) {
      console.warn('The phone could not offer the file:', error)
    }
  }
  return openFile({ data: content, headers: { 'content-type': type } }, name)
}

/** On Android a workbook opens from the app's own cache, like a page one looks at, and is saved from there. */
export async function openLocalXlsx(workbook: Blob | ArrayBuffer, name = 'report.xlsx'): Promise<boolean> {
  return openFile({ data: workbook, headers: { 'content-type': xlsxType } }, name, { saveDirect: false })
}

/** One column per field of the first row. Records within records have no cell, unless they are dates. */
export function columnsOf<Row extends object>(rows: readonly Row[]): ExportColumn<Row>[] {
  return Object.entries(rows[0] ?? {}).flatMap(([key, first]): ExportColumn<Row>[] => {
    const field = { key: key as FieldOf<Row>, label: key }
    if (rows.some((row) => isServerDateTime(cellValue(field, row))))
      return [{ ...field, value: (row: Row) => serverDateTimeText(cellValue(field, row)) }]
    return isRecord(first) ? [] : [field]
  })
}
