import { cellText, isFigure, type ListColumn } from '../listColumns'

/** More rows than a page holds tell nothing new about a column, and would slow the search down. */
const sampleSize = 200
/** In digits' widths. Longer texts wrap. */
const widestText = 32
const widestHeading = 12

/** How a table lays a column out, judged by the texts in it. */
export function columnLayout<Row>(column: ListColumn<Row>, rows: readonly Row[], totals: string[] = []) {
  const texts = [...rows.slice(0, sampleSize).map((row) => cellText(column, row)), ...totals]
  const needed = Math.max(Math.min(widthOf(column.label), widestHeading), ...texts.map(widthOf))
  const width = `${Math.min(needed, widestText) + 3}ch`
  return {
    // A table gives its spare width to the one column that states none.
    style: column.isName
      ? { minWidth: `min(${width}, 20vw)` }
      : { width: column.width ?? width, minWidth: column.width },
    decimals: isFigure(column) ? Math.max(0, ...texts.map(decimalsOf)) : 0,
  }
}

/** What a figure lacks of its column's decimals. Drawn unseen after it, it puts all points below one another. */
export function missingDecimals(text: string, decimals: number): string {
  const own = decimalsOf(text)
  return own >= decimals ? '' : `${own ? '' : '.'}${'0'.repeat(decimals - own)}`
}

const decimalsOf = (text: string) => /\d\.(\d+)\D*$/.exec(text)?.[1]?.length ?? 0
const widthOf = (text: string) => Math.ceil(text.length + 0.25 * (text.match(/[A-Zmw]/g)?.length ?? 0))
