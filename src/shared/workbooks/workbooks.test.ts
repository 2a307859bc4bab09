import { readFileSync } from 'node:fs'
import { afterEach, expect, test, vi } from 'vitest'
import writeExcelFile from 'write-excel-file/node'
import { handOutTemplate } from './handOut'
import { missingHeaders, readFirstSheet } from './sheet'
import { workbookTemplates } from './templates'

// `handOutTemplate` picks its route by this global, so it must not leak into another test.
afterEach(() => void delete window.fileAPI)

async function sheetOf(...rows: (string | null)[][]) {
  const bytes = await writeExcelFile(rows.map((row) => row.map((value) => (value ? { value } : null)))).toBuffer()
  return readFirstSheet(new File([new Uint8Array(bytes)], 'filled.xlsx'))
}

// Fails when a template's headers were changed without writing its file anew.
test.each(Object.values(workbookTemplates))('the shipped $file holds its headers and no data', async (template) => {
  const shipped = new File([readFileSync(`public/files/${template.file}`)], template.file)
  expect(await readFirstSheet(shipped)).toEqual({ headers: template.headers, rows: [], rowCount: 0 })
})

test.each<[headers: string[], exactly: string[], leniently: string[]]>([
  [['Note', 'Qty *', 'PLU'], [], []],
  [['plu', 'Qty * '], ['PLU', 'Qty *'], []],
  [['PLU', 'Qty*'], ['Qty *'], ['Qty *']],
  [[], ['PLU', 'Qty *'], ['PLU', 'Qty *']],
])('the headers %j lack %j, or leniently %j', async (headers, exactly, leniently) => {
  const sheet = await sheetOf(headers)
  expect(missingHeaders(sheet, ['PLU', 'Qty *'])).toEqual(exactly)
  expect(missingHeaders(sheet, ['PLU', 'Qty *'], { isLenient: true })).toEqual(leniently)
})

test('empty rows are not counted, and a file of another kind is named', async () => {
  // Three rows stand below the header, and the one with no value is left out of the count.
  expect((await sheetOf(['PLU'], ['1'], [null], ['2'])).rowCount).toBe(2)
  await expect(readFirstSheet(new File(['PLU;Qty'], 'list.csv'))).rejects.toThrow("list.csv can't be read")
})

test.each([
  ['/home/recipes', { way: 'saved', path: '/home/recipes.xlsx' }],
  ['/home/recipes.XLSX', { way: 'saved', path: '/home/recipes.XLSX' }],
  ['', { way: 'cancelled' }],
])('the desktop shell, given the path "%s"', async (filePath, outcome) => {
  const saveFile = vi.fn().mockResolvedValue({ ok: true })
  const readFile = async () => ({ success: true, content: btoa('PK') })
  window.fileAPI = { readFile, showSaveDialog: async () => ({ filePath }), saveFile }
  expect(await handOutTemplate(workbookTemplates.recipes)).toEqual(outcome)
  // The bytes of "PK" are 80 and 75: the content arrives decoded from base64, and a cancelled
  // dialog writes nothing.
  expect(saveFile.mock.calls.map(([{ content }]) => [...content])).toEqual(filePath ? [[80, 75]] : [])
})
