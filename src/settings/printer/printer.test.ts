/*
 * Checks what is read from a printer's name, how a profile is summed up and how a sparse report is
 * described. All the functions under test are plain, so no demo store is needed.
 */
import { expect, it } from 'vitest'
import { describePrinter } from './diagnostics'
import { getDefaultLabelPrinterProfile, printerProfileSummary, startProfile } from './printerProfile'

// POS-80 58mm holds both widths, and 58 is tried first. POS-5890 fails because the digits run on,
// and POS58MM because no word ends or starts around its 58.
it.each([
  ['GP-POS80 Series', 80, 'fit-paper'],
  ['pos_58', 58, 'fit-paper'],
  ['Printer 80mm', 80, 'fit-paper'],
  ['POS-80 58mm', 58, 'fit-paper'],
  ['XP-58', 38, 'exact-label'],
  ['POS-5890', 38, 'exact-label'],
  ['Label 58 mm', 38, 'exact-label'],
  ['POS58MM', 38, 'exact-label'],
])('takes %s for %i mm paper', (printer, paperWidthMm, fitMode) => {
  expect(getDefaultLabelPrinterProfile(printer)).toMatchObject({ paperWidthMm, fitMode })
})

it('sums a profile up with the width of the name in auto mode, and its own in custom mode', () => {
  // The width of 100 differs from the 80 in the name, so the two summaries show which one was
  // used.
  const profile = { ...startProfile, paperWidthMm: 100, transport: 'thermal-raw', cutAfterPrint: true }
  expect(printerProfileSummary('POS-80', profile)).toBe(
    'Auto mode is on for POS-80. The app will fit to 80mm paper when the printer name is recognized and use thermal raw (ESC/POS) transport. Auto cut is enabled for thermal label jobs.',
  )
  expect(printerProfileSummary('POS-80', { ...profile, mode: 'custom', cutAfterPrint: false })).toBe(
    'Custom mode is saved for POS-80. The app will fit to 100mm paper using thermal raw (ESC/POS) transport. Auto cut is off.',
  )
})

it('describes a printer of which little is known', () => {
  expect(describePrinter({ port: 'USB001' })).toBeNull()
  expect(describePrinter({ name: 'XP-58', issues: 'none' })).toEqual({
    summary: 'XP-58 is using unknown driver. Current status: Unknown status.',
    details: ['Default: No', 'Raw Support: No'],
    findings: [],
  })
})
