export interface PrintLogRecord {
  ts: string
  step: string
  data: unknown
}

const limit = 300
const records: PrintLogRecord[] = []

/** Notes a step of a print job; support staff read the last 300 when a receipt doesn't come out. */
export function printDebug(step = '', data: unknown = null): PrintLogRecord {
  const record = { ts: new Date().toISOString(), step: String(step), data }
  records.push(record)
  if (records.length > limit) records.splice(0, records.length - limit)
  console.log('[PRINT]', record.ts, '-', record.step, data ?? '')
  return record
}

export const getPrintLogs = (): PrintLogRecord[] => [...records]
