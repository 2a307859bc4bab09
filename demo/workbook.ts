import type { Cell } from './printout.ts'
import { refuse } from './serviceRoutes.ts'

const xlsxType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

/** A template that comes back filled in, so it must be a real workbook. */
export async function workbook(name: string, columns: string[], rows: Cell[][]): Promise<Response> {
  const { default: writeExcelFile } = await import('write-excel-file/node')
  const cells = [columns, ...rows].map((row) => row.map((value) => ((value ?? '') === '' ? null : { value: value! })))
  const file = await writeExcelFile(cells, { sheet: 'Sheet1' }).toBuffer()
  return new Response(new Uint8Array(file), {
    headers: { 'content-type': xlsxType, 'content-disposition': `attachment; filename="${name}.xlsx"` },
  })
}

/** The rows of an uploaded workbook's first sheet, each by the headings. Empty ones between them don't count. */
export async function readWorkbook(file: unknown): Promise<Record<string, unknown>[]> {
  const { readSheet } = await import('read-excel-file/node')
  try {
    const [headings = [], ...rows] = await readSheet(Buffer.from(await (file as Blob).arrayBuffer()))
    return rows
      .filter((row) => row.some((cell) => cell !== null))
      .map((row) => Object.fromEntries(headings.map((heading, index) => [heading, row[index]])))
  } catch {
    throw refuse(400, 'The file is not an .xlsx workbook')
  }
}
