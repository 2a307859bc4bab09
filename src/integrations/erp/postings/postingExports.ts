/*
 * Turns rows of the posting monitor into CSV text and saves it as a file. A column list decides
 * the cells and their order: a column's key names the field of the row, and where a column has a
 * value function, the cell comes from that instead. exportCsv hands rows and columns to quotedCsv
 * and saves the result.
 */
import { csvText, saveExportFile, type ExportColumn } from '@/core/kit/list/exports'
import { cellValue } from '@/core/kit/list/listColumns'
import type { InvoicePostAttempt, InvoicePostBucket } from '@/store/integrations/invoicePostings'
import { erps, type ErpId } from '../erps'
import { toTheMinute, toTheSecond } from '../times'
import { documentNumber, prettyMessage } from './postings'

export const bucketColumns: ExportColumn<InvoicePostBucket>[] = [
  { key: 'bucketStart', label: 'Bucket', value: ({ bucketStart }) => toTheMinute(bucketStart) },
  { key: 'total', label: 'Total' },
  { key: 'success', label: 'Success' },
  { key: 'failed', label: 'Failed' },
  { key: 'pending', label: 'Pending' },
  { key: 'duplicate', label: 'Duplicate' },
]

/**
 * A function, since the label of the document column carries the system's name. Under sage, an
 * attempt with only sapDocumentNumber '55' still shows 55, because documentNumber falls back to
 * the fields of the earlier systems.
 */
export const attemptColumns = (system: ErpId): ExportColumn<InvoicePostAttempt>[] => [
  { key: 'invoiceNumber', label: 'Invoice' },
  { key: 'attemptNumber', label: 'Attempt#' },
  { key: 'attemptType', label: 'Type' },
  { key: 'status', label: 'Status' },
  { key: 'document', label: `${erps[system].name} Doc`, value: (attempt) => documentNumber(system, attempt) },
  { key: 'firstPostedAt', label: 'First posted', value: ({ firstPostedAt }) => toTheSecond(firstPostedAt) },
  { key: 'lastUpdatedAt', label: 'Last updated', value: ({ lastUpdatedAt }) => toTheSecond(lastUpdatedAt) },
  { key: 'message', label: 'Message', value: ({ messagePreview }) => prettyMessage(messagePreview) },
]

export function exportCsv<Row>(system: ErpId, name: string, rows: Row[], columns: ExportColumn<Row>[]) {
  return saveExportFile(quotedCsv(rows, columns), 'text/csv;charset=utf-8;', `${system}-invoices-${name}.csv`)
}

/** Unlike the client's other files: every cell is quoted, and each attempt stays on one line whatever its message holds. */
export function quotedCsv<Row>(rows: Row[], columns: ExportColumn<Row>[]): string {
  // The quotes are doubled before the outer pair is added, so only those inside the value are
  // escaped: No "VAT" becomes "No ""VAT""". prettyMessage turns {EOL} into line breaks, which
  // become blanks here.
  const cell = (value: unknown) => `"${csvText(value).replace(/\r?\n/g, ' ').replaceAll('"', '""')}"`
  const head = columns.map(({ label }) => cell(label)).join(',')
  const lines = rows.map((row) => columns.map((column) => cell(cellValue(column, row))).join(','))
  // The byte order mark lets spreadsheet programs recognise UTF-8. Without rows the text is the
  // head and its line break; with rows, none follows the last.
  return `\uFEFF${head}\r\n${lines.join('\r\n')}`
}
