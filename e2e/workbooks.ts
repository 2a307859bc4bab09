/*
 * Turns downloaded workbooks into plain rows of cells, and such rows into an upload, so that a
 * browser test can compare and supply values without keeping a workbook on disk.
 */
import type { Download } from '@playwright/test'
import { readSheet } from 'read-excel-file/node'
import writeExcelFile from 'write-excel-file/node'
import type { Page } from './test.ts'

export type Cells = (string | number | null)[][]

export const cellsOf = async (download: Download) => (await readSheet(await download.path())) as Cells

/** Presses the button, and chooses a workbook with these cells. */
export async function uploadCells(page: Page, button: string, cells: Cells) {
  const rows = cells.map((row) => row.map((value) => (value === null ? null : { value })))
  // Listening starts before the click, since the chooser could open before a later wait began.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: button }).click()
  const mimeType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'
  await (await chooser).setFiles({ name: 'filled.xlsx', mimeType, buffer: await writeExcelFile(rows).toBuffer() })
}
