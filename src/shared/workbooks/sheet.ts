/** The first sheet of a workbook that is filled in for a service. */
export interface SheetOutline {
  headers: string[]
  /** What stands below the headers, empty rows included. */
  rows: unknown[][]
  /** Those that hold a value. */
  rowCount: number
}

/** The reader loads with the first file. Fails with a sentence for a file that is no .xlsx workbook. */
export async function readFirstSheet(file: File): Promise<SheetOutline> {
  const { readSheet } = await import('read-excel-file/universal')
  const rows = await readSheet(await file.arrayBuffer(), { trim: false }).catch((cause: unknown) => {
    throw new Error(`${file.name} can't be read as a workbook. Please save it as .xlsx and choose it again.`, { cause })
  })
  return outline(rows)
}

/** The same for the older .xls format, whose reader is large and loads only for such a file. */
export async function readOlderFirstSheet(file: File): Promise<SheetOutline> {
  const { read, utils } = await import('@e965/xlsx')
  const { SheetNames, Sheets } = read(await file.arrayBuffer())
  return outline(utils.sheet_to_json(Sheets[SheetNames[0]!]!, { header: 1, defval: null }))
}

function outline([headers = [], ...rows]: unknown[][]): SheetOutline {
  return {
    headers: headers.map((cell) => String(cell ?? '')),
    rows,
    rowCount: rows.filter((row) => row.some((cell) => (cell ?? '') !== '')).length,
  }
}

/** The required headers that the sheet lacks. They must match to the letter, unless case and outer blanks may differ. */
export function missingHeaders(
  { headers }: SheetOutline,
  required: readonly string[],
  { isLenient = false } = {},
): string[] {
  const spelling = isLenient ? plainHeader : String
  const present = new Set(headers.map(spelling))
  return required.filter((header) => !present.has(spelling(header)))
}

export const plainHeader = (header: string) => header.trim().toLowerCase()
