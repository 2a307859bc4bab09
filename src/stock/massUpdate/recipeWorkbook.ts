/*
 * Hands out the recipe template and takes a filled-in workbook back. Both ways use one template
 * entry, so an upload is held against the headers of the same template that is handed out. An
 * upload is checked here first, then confirmed, then posted, and it ends in a success message or
 * in a dialog with the codes that were refused.
 */
import { openDialog } from '@/core/dialogs/dialogs'
import { ask } from '@/core/dialogs/questions'
import { messageOf } from '@/core/failures/messageOf'
import { showError, showInfo, showSuccess, throwErr } from '@/core/messages/messages'
import { handOutTemplate, type HandOut } from '@/shared/workbooks/handOut'
import { missingHeaders, readFirstSheet } from '@/shared/workbooks/sheet'
import { workbookTemplates } from '@/shared/workbooks/templates'
import { postRecipeWorkbook } from './requests'
import UploadIssues from './UploadIssues.vue'

const template = workbookTemplates.recipes

export async function downloadTemplate(): Promise<void> {
  try {
    tell(await handOutTemplate(template))
  } catch (error) {
    showError(`Failed to download template: ${messageOf(error)}`)
  }
}

export async function uploadRecipeTemplate(workbook: File): Promise<void> {
  const sheet = await readFirstSheet(workbook)
  const missing = missingHeaders(sheet, template.headers)
  // Names all the missing headers at once, and nothing is asked or posted while one is missing.
  if (missing.length) return void throwErr(`Missing headers: ${missing.join(', ')}`)
  // The service would answer that it took every row of it.
  if (!sheet.rowCount) return void throwErr(`There are no recipes on the first sheet of ${workbook.name}.`)
  const answer = await ask({
    title: 'Are you sure you want to upload this file?',
    text: `File: ${workbook.name}`,
    icon: 'warning',
    confirm: 'Yes, upload it!',
    cancel: 'No, cancel!',
    // The question runs the post once it is confirmed, and the refused codes come back as the
    // result of its answer.
    work: () => postRecipeWorkbook(workbook),
  })
  if (!answer.confirmed) return
  if (answer.result.length) void openDialog(UploadIssues, { codes: answer.result })
  else showSuccess('File uploaded successfully')
}

/**
 * The ways differ in what the user must be told: only a saved template has a path to show. An
 * outcome of another way passes without a message.
 */
function tell(outcome: HandOut): void {
  const message = { icon: 'success', confirm: 'OK', cancel: false } as const
  if (outcome.way === 'saved')
    void ask({ ...message, title: 'Template Downloaded!', text: `Recipe template has been saved to:\n${outcome.path}` })
  else if (outcome.way === 'downloaded') {
    const text = `Check your Downloads folder for ${template.file}`
    void ask({ ...message, title: 'Template Download Started', text, closeAfter: 2000 })
  } else if (outcome.way === 'shared') showSuccess('Template ready to share.')
  else if (outcome.way === 'kept') showInfo('File saved in Documents folder.')
}
