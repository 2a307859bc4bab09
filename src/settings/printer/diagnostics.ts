/** What the desktop shell reports about a printer. Any part may be missing. */
export interface PrinterDiagnosticsReport {
  name?: string
  port?: string
  isDefault?: boolean
  statusString?: string
  driver?: { name?: string; manufacturer?: string; type?: string }
  windows?: { printer?: { PortName?: string; DriverName?: string; Type?: string }; driver?: { Manufacturer?: string } }
  capabilities?: { supportsRaw?: boolean }
  /**
   * Typed unknown because a report may hold something other than a list here; joined checks it
   * before use.
   */
  issues?: unknown
  recommendations?: unknown
}

/** A report in words; nothing for one that names no printer. */
export function describePrinter(report: PrinterDiagnosticsReport) {
  const { name, driver, windows } = report
  // An empty name counts as none, too.
  if (!name) return null
  // The driver's own entry goes first, then what Windows reports. With || an empty string also
  // falls through to the next source.
  const driverName = driver?.name || windows?.printer?.DriverName
  const maker = driver?.manufacturer ? ` by ${driver.manufacturer}` : ''
  const status = report.statusString || 'Unknown status'
  return {
    summary: `${name} is using ${driverName || 'unknown driver'}${maker}. Current status: ${status}.`,
    details: filled({
      Port: report.port || windows?.printer?.PortName,
      Driver: driverName,
      Manufacturer: driver?.manufacturer || windows?.driver?.Manufacturer,
      Type: driver?.type || windows?.printer?.Type,
      Default: report.isDefault ? 'Yes' : 'No',
      'Raw Support': report.capabilities?.supportsRaw ? 'Yes' : 'No',
    }),
    findings: filled({ Issues: joined(report.issues), Recommendations: joined(report.recommendations) }),
  }
}

/**
 * Two entries 'a' and 'b' give 'a | b'. Anything but an array gives an empty text, which filled
 * then leaves out.
 */
const joined = (list: unknown) => (Array.isArray(list) ? list.join(' | ') : '')

/**
 * Turns each value into a line such as 'Port: USB001' and drops empty or missing ones. Default and
 * Raw Support stay in, since their 'No' is a text as well.
 */
function filled(values: Record<string, string | undefined>): string[] {
  return Object.entries(values).flatMap(([label, value]) => (value ? `${label}: ${value}` : []))
}
