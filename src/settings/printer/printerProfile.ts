/*
 * Works out how labels fit the paper of a printer and puts a profile into words. The default
 * profile comes from the printer's name alone: a roll width found there sets both fit mode and
 * paper width over the start values. The summary goes back to the name in auto mode and takes the
 * stored width in custom mode. Nothing is saved or printed here.
 */
import type { LabelPrinterProfile } from '@/store/catalogue/stockLabels'

export type Profile = Required<LabelPrinterProfile>

export const profileChoices = {
  mode: [
    { value: 'auto', title: 'Auto' },
    { value: 'custom', title: 'Custom' },
  ],
  fitMode: [
    { value: 'exact-label', title: 'Use exact label width (stock size)' },
    { value: 'fit-paper', title: 'Fit to paper width (scale whole label)' },
  ],
  paperWidthMm: [38, 58, 80, 100].map((value) => ({ value, title: `${value} mm` })),
  transport: [
    { value: 'auto', title: 'Auto (desktop app prints an image)' },
    { value: 'windows-image', title: 'Windows image (desktop app)' },
    { value: 'thermal-raw', title: 'Thermal raw (ESC/POS)' },
    { value: 'legacy-mspaint', title: 'Legacy mspaint (not recommended)' },
  ],
}

/** What the form shows while no printer is chosen. */
export const startProfile: Profile = {
  mode: 'auto',
  fitMode: 'fit-paper',
  paperWidthMm: 80,
  transport: 'auto',
  cutAfterPrint: false,
}

export function getDefaultLabelPrinterProfile(printer: string): Profile {
  const fitMode = rollWidthOf(printer) ? 'fit-paper' : 'exact-label'
  return { ...startProfile, fitMode, paperWidthMm: inferPaperWidthFromPrinter(printer) }
}

/**
 * A name that tells no roll counts as 38 mm, the narrowest width the form offers.
 */
export const inferPaperWidthFromPrinter = (printer: string) => rollWidthOf(printer) ?? 38

/** Receipt printers tell their roll in their name: "POS-58", "Printer 80mm". */
function rollWidthOf(printer: string): number | undefined {
  // The word boundaries keep longer numbers out, so POS-580 is no 58. After POS one hyphen, space
  // or underscore may stand, while MM has to follow its number directly.
  return [58, 80].find((width) => new RegExp(`\\bPOS[-\\s_]?${width}\\b|\\b${width}MM\\b`, 'i').test(printer))
}

export function printerProfileSummary(printer: string | null, profile: Profile): string {
  if (!printer) return 'Select a printer to configure its saved label-print profile.'
  const isAuto = profile.mode === 'auto'
  // In auto mode a stored width is ignored: with 100 in the profile, POS-80 still reads 80mm. The
  // text is used only when the profile fits to paper.
  const paper = isAuto
    ? `${inferPaperWidthFromPrinter(printer)}mm paper when the printer name is recognized`
    : `${profile.paperWidthMm}mm paper`
  const fit = profile.fitMode === 'exact-label' ? 'keep the exact label width' : `fit to ${paper}`
  const transport = describeLabelTransport(profile.transport, isAuto)
  const cut = profile.cutAfterPrint ? 'Auto cut is enabled for thermal label jobs.' : 'Auto cut is off.'
  return isAuto
    ? `Auto mode is on for ${printer}. The app will ${fit} and ${transport}. ${cut}`
    : `Custom mode is saved for ${printer}. The app will ${fit} ${transport}. ${cut}`
}

const transportNames: Record<string, string> = {
  'thermal-raw': 'thermal raw (ESC/POS) transport',
  'windows-image': 'the desktop app’s Windows image transport',
  'legacy-mspaint': 'legacy mspaint (may not feed label printers)',
}

function describeLabelTransport(transport: string | null, isAuto: boolean): string {
  // Null and 'auto' have no entry, so both end in the automatic wording below.
  const name = transportNames[transport?.toLowerCase() ?? '']
  // The verb follows the sentence around it: 'and use' in auto mode, 'using' in custom mode.
  if (name) return `${isAuto ? 'use' : 'using'} ${name}`
  const automatic = isAuto ? 'choose transport automatically' : 'with automatic transport'
  return `${automatic} (the desktop app prints an image for dedicated labels)`
}
