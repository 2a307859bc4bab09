/*
 * Turns a list of specials into a PDF letter with the store's head, a title and one table, and
 * gives the name for its file.
 */
import { margin, startLetter } from '@/shared/pdf/letter'
import type { SpecialRecord } from '@/store/stockWork/specials'
import { fetchLogo } from './requests'

export async function generatePDF(tableTitle: string, specials: SpecialRecord[]): Promise<Blob> {
  // Awaited first, since the page width and `Addr3` are read from the letter it returns.
  const letter = await startLetter({ lines: ['Addr1', 'Addr2', 'Cell'], logoLeft: 30, readLogo: fetchLogo })
  // The width between both margins. `cellWidth` gives each column a quarter, so a fifth column
  // needs another divisor.
  const tableWidth = letter.pdf.internal.pageSize.getWidth() - 2 * margin
  letter.write(letter.store.Addr3, { size: 11, isBold: true, spaceBelow: 10 })
  letter.write(tableTitle, { size: 12, isBold: true, spaceBelow: 20 })
  letter.table({
    head: [['NAME', 'TYPE', 'START DATE', 'END DATE']],
    body: specials.map(({ Name, Type, StartDate, EndDate }) => [Name, Type, StartDate, EndDate]),
    styles: { fontSize: 10, cellPadding: 5, cellWidth: tableWidth / 4, lineWidth: 1, lineColor: '#808080' },
    headStyles: { fontStyle: 'bold', fillColor: '#eeeeee' },
  })
  return letter.file()
}

/** Without its ending; the time is UTC. */
export const pdfName = (now: Date) => `specials_${now.toISOString().slice(0, 19).replace(/[T:]/g, '-')}`
