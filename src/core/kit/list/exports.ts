import { format } from 'date-fns'
import { isRecord } from '@/core/values/shapes'
import { openFile, plainName, type FileContent } from '@/core/hosts/files'
import { isPhoneWrapper } from '@/core/hosts/host'

export interface ExportColumn {
  /** Field of each row. */
  key: string
  label: string
  /** Where the value isn't the field itself. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- columns are often stated before their rows are typed
  value?: (row: any) => unknown
}

const csvType = 'text/csv;charset=utf-8'
const xlsxType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

/** The one CSV form of the client: byte-order mark, headings, CR LF between lines. */
export function toCsv(rows: object[], columns: ExportColumn[], { delimiter = ',' } = {}): string {
  const line = (values: unknown[]) => values.map((value) => csvField(value, delimiter)).join(delimiter)
  const lines = [
    line(columns.map(({ label }) => label)),
    ...rows.map((row) => line(columns.map((column) => valueOf(column, row)))),
  ]
  return `\uFEFF${lines.join('\r\n')}`
}

function csvField(value: unknown, delimiter: string): string {
  const text = String(value ?? '')
  const needsQuotes = text.includes(delimiter) || /["\r\n]/.test(text)
  return needsQuotes ? `"${text.replaceAll('"', '""')}"` : text
}

/** "stock_2026-05-09T14-03-07.csv", in local time. */
export function buildExportFileName(base: string, extension: string): string {
  return `${base}_${format(new Date(), "yyyy-MM-dd'T'HH-mm-ss")}.${extension}`
}

/** A workbook with one sheet, headings first; numbers stay numbers. */
export async function toXlsx(rows: object[], columns: ExportColumn[]): Promise<Blob> {
  const { default: writeExcelFile } = await import('write-excel-file/browser')
  const cells = rows.map((row) => columns.map((column) => cell(valueOf(column, row))))
  const headings = columns.map(({ key, label }) => ({ value: label || key, fontWeight: 'bold' as const }))
  return writeExcelFile([headings, ...cells], { sheet: 'Sheet1' }).toBlob()
}

function valueOf({ key, value }: ExportColumn, row: object): unknown {
  return value ? value(row) : (row as Record<string, unknown>)[key]
}

function cell(value: unknown) {
  if (value === null || value === undefined) return null
  return { value: typeof value === 'number' || typeof value === 'boolean' ? value : String(value) }
}

/** Writes the rows and hands the file to the host. Answers its name, or null when the user didn't get it and knows why. */
export async function exportRows(
  rows: object[],
  columns: ExportColumn[],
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

/** One column per field of the first row; records within records have no cell. */
export function columnsOf(rows: object[]): ExportColumn[] {
  return Object.entries(rows[0] ?? {})
    .filter(([, value]) => !isRecord(value))
    .map(([key]) => ({ key, label: key }))
}
