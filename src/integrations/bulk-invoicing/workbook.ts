import { ask, confirmed } from '@/core/dialogs/questions'
import { isUnconfirmed, tellFailure } from '@/core/failures/errorHandler'
import { showSuccess, showWarning, throwErr } from '@/core/messages/messages'
import { counted } from '@/core/values/format'
import { missingHeaders, readFirstSheet, readOlderFirstSheet } from '@/shared/workbooks/sheet'
import { workbookTemplates } from '@/shared/workbooks/templates'
import { uploadWorkbook } from './requests'
import type { ShownInvoices } from './shownInvoices'
import { oddTotals, unreadableRows } from './workbookRows'

/** More would push the button off a phone's screen. */
const rowsNamed = 10

/** Checks a filled template, sends it and shows its batch. Answers the number of that batch. */
export async function handleFileUpload(shown: ShownInvoices, file: File): Promise<number | null> {
  if (shown.batch !== null && shown.invoices.length > 0 && !(await confirmReplacing(shown.batch))) return null
  shown.dropBatch()
  shown.tell('Processing file...')

  const rowCount = await countSoundRows(shown, file)
  if (rowCount === 0) return null

  try {
    const batch = await uploadWorkbook(file)
    const isShown = batch !== null && (await shown.showBatch(batch))
    showSuccess('File uploaded successfully')
    if (batch === null) showWarning('The service named no batch. Choose the newest one to see its invoices.')
    // An invoice takes a row for each of its lines.
    shown.tell(`Processed ${isShown ? shown.invoices.length : rowCount} ${isShown ? 'invoices' : 'rows'}`, true)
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

/** The data rows of the first sheet; 0 for a file that must not go up, after saying why. */
async function countSoundRows(shown: ShownInvoices, file: File): Promise<number> {
  const read = /\.xls$/i.test(file.name) ? readOlderFirstSheet : readFirstSheet
  const sheet = await read(file).catch(() => null)
  if (!sheet) {
    shown.tell('Error processing file')
    return 0
  }
  if (sheet.rowCount === 0) {
    shown.statusLine = null
    await tellInvalid('The uploaded file contains no data')
    return 0
  }
  const missing = missingHeaders(sheet, workbookTemplates.bulkInvoices.headers, { isLenient: true })
  if (missing.length) {
    const problem = `Missing required fields: ${missing.join(', ')}`
    shown.tell(problem)
    await throwErr(problem)
    return 0
  }
  const unreadable = unreadableRows(sheet)
  const odd = oddTotals(sheet)
  if (unreadable.length === 0 && (odd.length === 0 || (await confirmTotals(odd)))) return sheet.rowCount
  shown.statusLine = null
  if (unreadable.length) {
    await tellInvalid(`Nothing was uploaded. Please correct these rows first:\n${firstOf(unreadable)}`)
  }
  return 0
}

function firstOf(rows: string[]): string {
  const further = rows.length - rowsNamed
  return [...rows.slice(0, rowsNamed), ...(further > 0 ? [`and ${counted(further, 'more row')}`] : [])].join('\n')
}

function confirmTotals(odd: string[]): Promise<boolean> {
  const text = `The revenue authority gets the totals as they stand:\n${firstOf(odd)}`
  return confirmed({
    title: 'Are these totals right?',
    text,
    icon: 'warning',
    confirm: 'Upload Anyway',
    cancel: 'Cancel',
  })
}

async function tellInvalid(text: string): Promise<void> {
  await ask({ title: 'Invalid file', text, icon: 'error', confirm: 'Okay', cancel: false })
}
