/*
 * Draws an invoice as an A4 PDF from the lines that the service returns. The letterhead and title
 * come first, then the parties, the table of lines and the closing totals. The order matters,
 * since each part is drawn on the same letter and the closing must land on the last page that the
 * lines reach. The first line doubles as the head and supplies the number, date, user and
 * currency.
 */
import type { jsPDF } from 'jspdf'
import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { margin, startLetter, type Letter } from '@/shared/pdf/letter'
import { readPrintData, type PrintedLine } from './requests'

const frame = { lineWidth: 1, lineColor: '#999999' }
const closingWidth = 230

/** Draws an invoice on A4, as its original or as a copy. */
export async function drawTaxInvoice(invoice: string, isCopy: boolean): Promise<{ file: Blob; name: string }> {
  // A null reply and missing fields both fall back to empty values, so the missing head below is
  // the one test for nothing to print.
  const { complted: lines = [], otherPrint = '' } = (await readPrintData(invoice, isCopy)) ?? {}
  const [head] = lines
  if (!head) throw new Error(`The service has nothing to print for invoice ${invoice}.`)
  const title = isCopy ? 'COPY OF TAX INVOICE' : 'TAX INVOICE'

  const letter = await startLetter({ lines: ['Addr1', 'Addr2', 'Addr3', 'Cell'], logoLeft: 45 })
  letter.write(title, { isBold: true })
  letter.write(letter.store.Addr3, { isBold: true, align: 'right', spaceBelow: 10 })
  drawParties(letter, head)
  drawLines(letter, head, lines)
  drawClosing(letter, head, lines, otherPrint)
  // The number in the file name is the service's own, or the one asked for when the head has none.
  // A copy of 77 becomes COPY_OF_TAX_INVOICE_77.pdf.
  return { file: letter.file(), name: `${title.replaceAll(' ', '_')}_${head.InvNum || invoice}.pdf` }
}

function drawParties({ pdf, table }: Letter, { InvNum, date, User, Reference }: PrintedLine): void {
  const day = date ? `${date.date.year}-${date.date.month}-${date.date.day}` : ''
  // Only the minutes are padded, so five past nine reads 9:05. Without a date, both parts stay
  // empty.
  const time = date ? `${date.time.hour}:${String(date.time.minute).padStart(2, '0')}` : ''
  const facts = [
    `Invoice #:${InvNum ?? ''}`,
    'Quote / Delivery note #:',
    `Date: ${day}  ${time}`,
    `USER: ${User ?? ''}`,
    `Reference: ${Reference ?? ''}`,
  ]
  // Leaves out the border on the inner side, so that the 'Deliver To' cell and the facts beside it
  // look like one box.
  const boxSide = (side: 'left' | 'right') => ({ lineWidth: { top: 1, bottom: 1, [side]: 1 } })
  table(
    {
      body: [['Customer Details', '', 'Deliver To:', facts.join('\n')]],
      styles: { ...frame, cellPadding: 5, minCellHeight: 52 },
      columnStyles: {
        0: { cellWidth: 252 },
        1: { cellWidth: 11, lineWidth: 0 },
        2: { cellWidth: 80, ...boxSide('left') },
        3: { fontSize: 7, halign: 'right', ...boxSide('right') },
      },
      // Runs for each cell of the table, but only the first gets the figure. It starts 45 points
      // from the right edge and is 40 wide, which leaves a gap of 5.
      didDrawCell: ({ column, cell }) => {
        if (column.index === 0) drawPerson(pdf, cell.x + cell.width - 45, cell.y + 5)
      },
    },
    12,
  )
}

/** Head and shoulders, 40 points square. */
function drawPerson(pdf: jsPDF, left: number, top: number): void {
  pdf.setFillColor('#cbd5e1').circle(left + 20, top + 11, 9, 'F')
  pdf.roundedRect(left + 4, top + 23, 32, 16, 7, 7, 'F')
}

function drawLines({ pdf, table }: Letter, head: PrintedLine, lines: PrintedLine[]): void {
  const amounts = ['Excl Unit', 'Incl Unit', 'Excl Total', 'Disc', 'Vat', 'Incl Total']
  const description = 2
  table({
    head: [['Item No', 'Code', 'Description', 'Qty', ...amounts.map((label) => `${label}\n${inCurrency('', head)}`)]],
    body: lines.map(({ Plu, Description, Qty, ExclUnit, Unit, discount, VAT, Line }, index) => {
      // The total without VAT is worked out here, as the lines don't carry it: 116 with 16 VAT
      // gives 100. The other columns show the service's values unchanged.
      const withoutVat = roundAmount(toNumber(Line) - toNumber(VAT))
      return [index + 1, Plu, Description, Qty, ExclUnit, Unit, withoutVat, discount, VAT, Line]
    }),
    styles: { cellPadding: 3, lineWidth: { bottom: 0.5 }, lineColor: '#cccccc' },
    didParseCell: ({ column, cell }) => {
      // All columns but the description keep to the width of their content, so long descriptions
      // take the remaining room and wrap there.
      if (column.index !== description) Object.assign(cell.styles, { cellWidth: 'wrap', overflow: 'visible' })
      // Everything to the right of the description is a figure and is aligned right, headings
      // included.
      if (column.index > description) cell.styles.halign = 'right'
    },
    // The closing row stands at the foot of the last page, which must leave room for it.
    margin: {
      top: margin,
      left: margin,
      right: margin,
      bottom: pdf.internal.pageSize.getHeight() - closingTop(pdf) + 10,
    },
  })
}

/**
 * Shared by the lines and the closing, which must agree on it. The closing starts 125 points above
 * the foot of the page, and the lines keep a bottom margin of 125 + 10 = 135, so the two can't
 * overlap.
 */
const closingTop = (pdf: jsPDF) => pdf.internal.pageSize.getHeight() - 125

function drawClosing({ pdf, table }: Letter, head: PrintedLine, lines: PrintedLine[], order: string | null): void {
  const sum = (field: 'Line' | 'VAT') => sumOf(lines, (line) => line[field])
  // The sum is rounded once at the end, not line by line.
  const amount = (figure: number) => inCurrency(roundAmount(figure), head)
  // The totals take up 230 points at the right margin. The order box starts at the same height and
  // ends 10 points before them.
  const left = pdf.internal.pageSize.getWidth() - margin - closingWidth
  table({ startY: closingTop(pdf), tableWidth: left - margin - 10, body: [[`PO ${order ?? ''}`]] })
  table({
    startY: closingTop(pdf),
    margin: { left, right: margin },
    tableLineWidth: frame.lineWidth,
    tableLineColor: frame.lineColor,
    styles: { cellPadding: { horizontal: 5, vertical: 3 } },
    columnStyles: { 0: { fontStyle: 'bold' }, 1: { halign: 'right' } },
    body: [
      ['(Ex Vat) Total:', amount(sum('Line') - sum('VAT'))],
      ['Payment:', head.PaymentType ?? ''],
      ['Vat @ 16.0% : ', amount(sum('VAT'))],
      ['Invoice Total:', amount(sum('Line'))],
    ],
  })
}

/**
 * An empty text gives just the symbol in brackets, which the column headings use as their second
 * line. Without a currency the brackets stay empty.
 */
const inCurrency = (text: string | number, { Currency }: PrintedLine) => `${text} ( ${Currency?.Symbol ?? ''} )`
