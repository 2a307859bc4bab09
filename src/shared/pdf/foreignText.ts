import type { jsPDF } from 'jspdf'
import type { CellHookData, UserOptions } from 'jspdf-autotable'

/*
 * The fonts that every PDF reader has know only the letters of Western Europe, and one for all scripts would weigh many
 * megabytes. So a text with other letters is drawn in the device's own fonts, and stands in the document as a picture.
 */

export const isForeign = (text: string) => /[^\n\r\t -~\u00a0-ÿ€‚ƒ„…†‡ˆ‰Š‹ŒŽ‘’“”•–—˜™š›œžŸ]/.test(text)

interface Place {
  left: number
  top: number
  /** A longer line is drawn narrower. */
  width: number
  align: string
}

const pixelsPerPoint = 4
/** Room above and below for the marks of tall scripts, in parts of the type's size. */
const overhang = 0.3

/** One line, in the size and weight that the document is set to. */
export function paintLine(pdf: jsPDF, text: string, { left, top, width, align }: Place): void {
  const size = pdf.getFontSize()
  const height = size * (1 + 2 * overhang)
  const canvas = Object.assign(document.createElement('canvas'), {
    width: Math.ceil(width * pixelsPerPoint),
    height: Math.ceil(height * pixelsPerPoint),
  })
  const pen = canvas.getContext('2d')!
  pen.scale(pixelsPerPoint, pixelsPerPoint)
  pen.font = `${pdf.getFont().fontStyle} ${size}px Helvetica, Arial, sans-serif`
  pen.textBaseline = 'top'
  const spare = Math.max(0, width - pen.measureText(text).width)
  pen.fillText(text, { center: spare / 2, right: spare }[align] ?? 0, size * overhang, width)
  pdf.addImage(canvas, 'PNG', left, top - size * overhang, width, height, undefined, 'FAST')
}

/** A table's hooks that paint its foreign cells, around its own `didDrawCell`. */
export function foreignCells(pdf: jsPDF, { didDrawCell }: UserOptions): UserOptions {
  let withheld: string[] = []
  return {
    willDrawCell({ cell }) {
      withheld = cell.text.some(isForeign) ? cell.text : []
      if (withheld.length) cell.text = []
    },
    didDrawCell(drawn) {
      if (withheld.length) paintCell(pdf, drawn, withheld)
      didDrawCell?.(drawn)
    },
  }
}

function paintCell(pdf: jsPDF, { cell }: CellHookData, lines: string[]): void {
  const left = cell.x + cell.padding('left')
  const place = { left, width: cell.width - cell.padding('horizontal'), align: cell.styles.halign }
  for (const [index, line] of lines.entries())
    paintLine(pdf, line, { ...place, top: cell.y + cell.padding('top') + index * pdf.getLineHeight() })
  // A heading is drawn again on each page.
  cell.text = lines
}
