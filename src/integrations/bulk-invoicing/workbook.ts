import { ask, confirmed } from '@/core/dialogs/questions'
import { isUnconfirmed, tellFailure } from '@/core/failures/errorHandler'
import { showSuccess, showWarning, throwErr } from '@/core/messages/messages'
import { missingHeaders, readFirstSheet, readOlderFirstSheet } from '@/shared/workbooks/sheet'
import { workbookTemplates } from '@/shared/workbooks/templates'
import { uploadWorkbook } from './requests'
import type { ShownInvoices } from './shownInvoices'

/** Sends a filled template and shows the batch that the service made of it. Answers the number of that batch. */
export async function handleFileUpload(shown: ShownInvoices, file: File): Promise<number | null> {
  if (shown.batch !== null && shown.invoices.length > 0 && !(await confirmReplacing(shown.batch))) return null
  shown.dropBatch()
  shown.tell('Processing file...')

  const rowCount = await countRows(shown, file)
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

/**
 * The data rows of the first sheet; 0 for a file that is no filled template, after saying why. What the rows say is for the
 * service to read: nothing goes to the revenue authority before its invoices were looked over.
 */
async function countRows(shown: ShownInvoices, file: File): Promise<number> {
  const read = /\.xls$/i.test(file.name) ? readOlderFirstSheet : readFirstSheet
  const sheet = await read(file).catch(() => null)
  if (!sheet) {
    shown.tell('Error processing file')
    return 0
  }
  if (sheet.rowCount === 0) {
    shown.statusLine = null
    const text = 'The uploaded file contains no data'
    await ask({ title: 'Invalid file', text, icon: 'error', confirm: 'Okay', cancel: false })
    return 0
  }
  const missing = missingHeaders(sheet, workbookTemplates.bulkInvoices.headers, { isLenient: true })
  if (missing.length === 0) return sheet.rowCount
  const problem = `Missing required fields: ${missing.join(', ')}`
  shown.tell(problem)
  await throwErr(problem)
  return 0
}
