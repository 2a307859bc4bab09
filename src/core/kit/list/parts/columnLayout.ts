import { cellText, isDate, isFigure, type ListColumn } from '../listColumns'

/** More rows than a page holds tell nothing new about a column, and would slow the search down. */
const sampleSize = 200
/** In digits' widths. Longer texts wrap. */
const widestText = 32
const widestHeading = 12
const widestOnCards = 12

/** How a table lays a column out, judged by the texts in it. */
export function columnLayout<Row>(column: ListColumn<Row>, rows: readonly Row[], totals: string[] = []) {
  const texts = [...sampleTexts(column, rows), ...totals]
  return {
    style: widthStyle(column, Math.min(Math.max(0, ...texts.map(widthOf)), widestText)),
    decimals: isFigure(column) ? Math.max(0, ...texts.map(decimalsOf)) : 0,
  }
}

/** Whether a column needs more than a third of a card. */
export function isWideOnCards<Row>(column: ListColumn<Row>, rows: readonly Row[]): boolean {
  return sampleTexts(column, rows).some((text) => widthOf(text) > widestOnCards)
}

function widthStyle<Row>(column: ListColumn<Row>, needed: number) {
  const { isName, label, width } = column
  const padded = (digits: number) => `${digits + 2}ch`
  // A table gives its spare width to the one column that states none.
  if (isName) return { minWidth: `min(${padded(needed + 1)}, 16vw)` }
  // Where room is short, texts may take two lines, which still fit into a row, and more beside it in a narrow table.
  const least = padded(Math.ceil(needed * 0.6))
  return {
    width: width ?? padded(Math.max(needed, Math.min(widthOf(label), widestHeading)) + 1),
    minWidth: width ?? (isDate(column) ? least : `min(${least}, 14cqi)`),
  }
}

/** What a figure lacks of its column's decimals. Drawn unseen after it, it puts all points below one another. */
export function missingDecimals(text: string, decimals: number): string {
  const own = decimalsOf(text)
  return own >= decimals ? '' : `${own ? '' : '.'}${'0'.repeat(decimals - own)}`
}

const sampleTexts = <Row>(column: ListColumn<Row>, rows: readonly Row[]) =>
  rows.slice(0, sampleSize).map((row) => cellText(column, row))
const decimalsOf = (text: string) => /\d\.(\d+)\D*$/.exec(text)?.[1]?.length ?? 0
const widthOf = (text: string) => Math.ceil(text.length + 0.25 * (text.match(/[A-Zmw]/g)?.length ?? 0))
