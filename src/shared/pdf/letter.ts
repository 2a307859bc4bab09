import type { jsPDF } from 'jspdf'
import type { UserOptions } from 'jspdf-autotable'
import { messageOf } from '@/core/failures/messageOf'
import { canSaveInShell, openFile, plainName, saveInShell } from '@/core/hosts/files'
import { storeDB } from '@/core/storage/currentSession'
import { isRecord } from '@/core/values/shapes'
import { registrationDetails, type StoreRegistrationDetails } from '@/store/session/root'
import { dispatch } from '@/store/store'
import { foreignCells, isForeign, paintLine } from './foreignText'

/** Measures are in points. */
export const margin = 40
const logoSize = 60
const logoTop = 30

export interface Letterhead {
  /** The lines of the store's registration that stand below its name. */
  lines: (keyof StoreRegistrationDetails)[]
  logoLeft: number
  /** Asks for the logo, where another service than the store's settings holds it. */
  readLogo?: () => Promise<unknown>
}

export interface TextStyle {
  size?: number
  isBold?: boolean
  align?: 'left' | 'center' | 'right'
  spaceBelow?: number
}

export type Letter = Awaited<ReturnType<typeof startLetter>>

/**
 * An A4 document under the store's logo, name and address, written from top to bottom. The PDF library loads with the
 * first one. A head that can't be read stays empty: it is no reason to withhold the document.
 *
 *     const letter = await startLetter({ lines: ['Addr1', 'Addr2', 'Cell'], logoLeft: 30 })
 *     letter.write('Specials', { size: 12, isBold: true, spaceBelow: 20 })
 *     letter.table({ head: [['NAME']], body: names.map((name) => [name]) })
 *     await savePdf(letter.file(), 'specials.pdf')
 */
export async function startLetter({ lines, logoLeft, readLogo = () => dispatch('getStoreLogo') }: Letterhead) {
  const [{ jsPDF }, { autoTable }, registration, logo] = await Promise.all([
    import('jspdf'),
    import('jspdf-autotable'),
    registrationDetails(await storeDB()).catch(doWithout),
    readLogo().catch(doWithout),
  ])
  const pdf = new jsPDF({ unit: 'pt', format: 'a4' })
  const width = pdf.internal.pageSize.getWidth()
  const store: Partial<StoreRegistrationDetails> = registration || {}
  let top = margin

  /** One line, centred unless stated. */
  function write(text: string | undefined, { size = 10, isBold, align = 'center', spaceBelow = 0 }: TextStyle = {}) {
    pdf.setFont('helvetica', isBold ? 'bold' : 'normal').setFontSize(size)
    const left = { left: margin, center: width / 2, right: width - margin }[align]
    const line = String(text ?? '')
    if (isForeign(line)) paintLine(pdf, line, { left: margin, top, width: width - 2 * margin, align })
    else pdf.text(line, left, top, { align, baseline: 'top' })
    top += size * 1.3 + spaceBelow
  }

  /** Goes on over as many pages as it needs, with its headings on each. */
  function table(options: UserOptions, spaceBelow = 0) {
    autoTable(pdf, {
      theme: 'plain',
      startY: top,
      margin,
      rowPageBreak: 'avoid',
      didDrawPage: ({ cursor }) => void (top = cursor?.y ?? top),
      ...options,
      ...foreignCells(pdf, options),
    })
    top += spaceBelow
  }

  drawLogo(pdf, logo, logoLeft)
  write(store.CustomerName, { size: 16, isBold: true })
  for (const line of lines) write(store[line])
  return { pdf, store, write, table, file: () => pdf.output('blob') }
}

/** False when the user got no file, such as after leaving the desktop shell's dialog. */
export function savePdf(file: Blob, name: string): Promise<boolean> {
  if (!canSaveInShell()) return openFile({ data: file, headers: { 'content-type': 'application/pdf' } }, name)
  const filters = [{ name: 'PDF', extensions: ['pdf'] }]
  return saveInShell(file, { title: 'Save PDF', defaultPath: plainName(name), filters })
}

function doWithout(failure: unknown): null {
  console.warn('A part of the letterhead is left out:', messageOf(failure))
  return null
}

/** Services send the logo bare or as `logo`, with or without a data prefix. */
function drawLogo(pdf: jsPDF, reply: unknown, left: number): void {
  const picture = isRecord(reply) ? reply.logo : reply
  if (typeof picture !== 'string' || !picture) return drawDefaultLogo(pdf, left)
  try {
    const address = picture.startsWith('data:') ? picture : `data:image/png;base64,${picture}`
    const { width, height, fileType } = pdf.getImageProperties(address)
    const scale = logoSize / Math.max(width, height)
    pdf.addImage(address, fileType, left, logoTop, width * scale, height * scale)
  } catch (failure) {
    doWithout(failure)
    drawDefaultLogo(pdf, left)
  }
}

/** Four tiles of a mosaic. */
function drawDefaultLogo(pdf: jsPDF, left: number): void {
  const step = logoSize / 2
  for (const [tile, grey] of ['#475569', '#94a3b8', '#cbd5e1', '#475569'].entries()) {
    const [x, y] = [left + (tile % 2) * step, logoTop + Math.floor(tile / 2) * step]
    pdf.setFillColor(grey).roundedRect(x + 1, y + 1, step - 2, step - 2, 4, 4, 'F')
  }
}
