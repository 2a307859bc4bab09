import { ask, confirmed } from '@/core/dialogs/questions'
import { isUnconfirmed, tellFailure } from '@/core/failures/errorHandler'
import { showSuccess, showWarning, throwErr } from '@/core/messages/messages'
import { isSameCode, plainCode } from '@/core/values/codes'
import { shortList } from '@/core/values/shortList'
import {
  missingHeaders,
  plainHeader,
  readFirstSheet,
  readOlderFirstSheet,
  type SheetOutline,
} from '@/shared/workbooks/sheet'
import { workbookTemplates } from '@/shared/workbooks/templates'
import { uploadWorkbook } from './requests'
import type { ShownInvoices } from './shownInvoices'

/** Sends a filled template and shows the batch that the service made of it. Answers the number of that batch. */
export async function handleFileUpload(shown: ShownInvoices, file: File): Promise<number | null> {
  if (shown.batch !== null && shown.invoices.length > 0 && !(await confirmReplacing(shown.batch))) return null
  shown.dropBatch()
  shown.tell('Processing file...')

  const sheet = await readTemplate(shown, file)
  if (!sheet) return null

  try {
    const batch = await uploadWorkbook(file)
    const isShown = batch !== null && (await shown.showBatch(batch))
    showSuccess('File uploaded successfully')
    if (batch === null) showWarning('The service named no batch. Choose the newest one to see its invoices.')
    // An invoice takes a row for each of its lines.
    shown.tell(`Processed ${isShown ? shown.invoices.length : sheet.rowCount} ${isShown ? 'invoices' : 'rows'}`, true)
    const odd = rowsToCheck(sheet)
    if (odd.length) void throwErr(shortList(odd).join('\n'), 'Please check these rows')
    return batch
  } catch (error) {
    shown.tell(isUnconfirmed(error) ? 'Look for the batch before you try again' : 'Upload failed - please try again')
    tellFailure(error)
    return null
  }
}

function confirmReplacing(batch: number): Promise<boolean> {
  const text = `Are you sure you want to upload a new file? Batch ${batch} stays as it is, and the table shows the new one.`
  return confirmed({ title: 'Confirm', text, icon: 'warning', confirm: 'Yes, Upload', cancel: 'No, Cancel' })
}

/** The first sheet of a filled template. Of any other file it says why it can't be used, and answers null. */
async function readTemplate(shown: ShownInvoices, file: File): Promise<SheetOutline | null> {
  const read = /\.xls$/i.test(file.name) ? readOlderFirstSheet : readFirstSheet
  const sheet = await read(file).catch(() => null)
  if (!sheet) {
    shown.tell('Error processing file')
    return null
  }
  if (sheet.rowCount === 0) {
    shown.statusLine = null
    const text = 'The uploaded file contains no data'
    await ask({ title: 'Invalid file', text, icon: 'error', confirm: 'Okay', cancel: false })
    return null
  }
  const missing = missingHeaders(sheet, workbookTemplates.bulkInvoices.headers, { isLenient: true })
  if (missing.length === 0) return sheet
  const problem = `Missing required fields: ${missing.join(', ')}`
  shown.tell(problem)
  await throwErr(problem)
  return null
}

/**
 * What the rows say and their invoices don't show: two customers under one number get one invoice, and an empty price becomes
 * 0. Whatever else looks odd stands with the invoices.
 */
export function rowsToCheck({ headers, rows }: SheetOutline): string[] {
  const names = headers.map(plainHeader)
  const firsts = new Map<string, string>()
  return rows.flatMap((row, index) => {
    const cell = (header: string) => String(row[names.indexOf(plainHeader(header))] ?? '').trim()
    const number = cell('Invoice Number For Tally*')
    const differs = (what: string, value: string) => {
      const key = `${what} of ${plainCode(number)}`
      const first = firsts.get(key) || value
      firsts.set(key, first)
      return number && value && !isSameCode(first, value) && `the ${what} is "${value}", but "${first}" further up`
    }
    const problems = [
      differs('customer', cell('Customer Name as per Tally*')),
      differs('currency', cell('Transaction Currency *')),
      cell('PLU*') && !cell('Price per unit ( Without VAT) *') && 'the price is missing',
    ].filter(Boolean)
    return problems.length ? [`Row ${index + 2} (${number}): ${problems.join(', ')}`] : []
  })
}
