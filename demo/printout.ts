/*
 * Turns plain values into finished responses: an HTML sheet for printing, a CSV download or a PDF
 * of one page. Each format has its own way of escaping, so callers hand over raw text and numbers.
 * Nothing is kept between calls; the number format is the only thing shared.
 */
import type { StoreInfo } from './world/world.ts'

/**
 * Null and undefined come out as an empty cell. A number is formatted on the sheet but stays as it
 * is in the CSV.
 */
export type Cell = string | number | null | undefined

/** What the print services render: a sheet with the store's head, some facts and a table. */
export function printout(
  store: StoreInfo,
  title: string,
  facts: [label: string, value: Cell][],
  columns: string[] = [],
  rows: Cell[][] = [],
): Response {
  // One number in a column makes it a column of figures, so its heading and its blank cells are
  // aligned to the right as well. Digits in a string don't count.
  const areFigures = columns.map((_, index) => rows.some((row) => typeof row[index] === 'number'))
  const cells = (tag: 'td' | 'th', values: Cell[]) =>
    `<tr>${values.map((value, index) => `<${tag}${areFigures[index] ? ' class="figure"' : ''}>${text(value)}</${tag}>`).join('')}</tr>`
  // Values enter the page through `text` only, which keeps names with "<" or "&" from breaking the
  // markup. Without columns there is no table.
  const page = `<!doctype html><html lang="en"><meta charset="utf-8"><title>${text(title)}</title><style>
    body { font: 14px/1.5 system-ui, sans-serif; max-width: 800px; margin: 32px auto; padding: 0 16px; color: #1c2430 }
    h1 { font-size: 20px } dl { display: grid; grid-template-columns: max-content 1fr; gap: 2px 16px } dt { color: #5b6675 } dd { margin: 0 }
    table { width: 100%; border-collapse: collapse; margin-top: 16px } th, td { text-align: left; padding: 6px 8px; border-bottom: 1px solid #dde2e8 } th.figure, td.figure { text-align: right; font-variant-numeric: tabular-nums }
    </style><p>${text(store.registeredName ?? store.StoreName)}, ${text(store.address)}, ${text(store.town)}<br>TPIN: ${text(store.tpin)}</p><h1>${text(title)}</h1>
    <dl>${facts.map(([label, value]) => `<dt>${text(label)}</dt><dd>${text(value)}</dd>`).join('')}</dl>
    ${columns.length ? `<table>${cells('th', columns)}${rows.map((row) => cells('td', row)).join('')}</table>` : ''}</html>`
  return new Response(page, { headers: { 'content-type': 'text/html; charset=utf-8' } })
}

/** What the export services deliver. */
export function spreadsheet(name: string, columns: string[], rows: Cell[][]): Response {
  // Every field is quoted and inner quotes are doubled, so commas and line breaks stay inside
  // their field: 5" pipe becomes "5"" pipe".
  const field = (value: Cell) => `"${String(value ?? '').replaceAll('"', '""')}"`
  const lines = [columns, ...rows].map((row) => row.map(field).join(','))
  // The mark at the start tells Excel that the text is UTF-8; without it accented letters can come
  // out garbled.
  return new Response(`\uFEFF${lines.join('\r\n')}`, {
    headers: { 'content-type': 'text/csv; charset=utf-8', 'content-disposition': `attachment; filename="${name}.csv"` },
  })
}

const figure = new Intl.NumberFormat('en', { maximumFractionDigits: 3 })

/**
 * The ampersand has to go first, or the "&" of a fresh "&lt;" would be escaped again. Quotes are
 * left alone, so the result belongs between tags and not in an attribute.
 */
function text(value: Cell): string {
  const shown = typeof value === 'number' ? figure.format(value) : String(value ?? '')
  return shown.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')
}

/** A document with a line for each text, small enough to be written by hand. */
export function pdf(lines: string[]): Response {
  return new Response(pdfText(lines), { headers: { 'content-type': 'application/pdf' } })
}

/**
 * Characters outside printable ASCII become "?", so each character is one byte and string lengths
 * can serve as the byte offsets that a PDF needs.
 */
export function pdfText(lines: string[]): string {
  // Brackets delimit text in a PDF, so they and the backslash are escaped: "Fee (5)" becomes "Fee
  // \(5\)".
  const shown = lines
    .map((line) => `(${line.replace(/[^\x20-\x7e]/g, '?').replace(/[\\()]/g, '\\$&')}) Tj T*`)
    .join('\n')
  // The first line stands at height 790 and each next one 16 lower, so the fiftieth is at 6 and
  // later ones fall off the page.
  const content = `BT /F1 11 Tf 50 790 Td 16 TL\n${shown}\nET`
  // Objects refer to each other by number, which is their position plus 1, so their order can't
  // change alone.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ]
  let file = '%PDF-1.4\n'
  // The offset is taken before the object is appended. The first is 9, the length of the header,
  // padded to ten digits because table entries have a fixed width.
  const offsets = objects.map((object, index) => {
    const offset = file.length
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
    return String(offset).padStart(10, '0')
  })
  // The 6 counts the five objects and the free entry 0, so another object changes it in both
  // places. The table's own position is the length of the file before it is added.
  const table = `xref\n0 6\n0000000000 65535 f \n${offsets.map((offset) => `${offset} 00000 n \n`).join('')}trailer << /Size 6 /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF`
  return file + table
}
